import { post, readByPost } from '../../platform/calls'
import { myRequest } from '../../platform/request'
import { settlement, shopCoupons, submittedOrder } from './settlement'

/* Some orders carry the buyer's identity papers: nothing of them is logged or stored. */

export type Fields = Record<string, unknown>

export const settleOrder = (data: Fields, loading: boolean) =>
  myRequest({ url: 'order/settlement', method: 'POST', data, as: settlement, loading })

export const getOrderCoupons = (data: Fields) => readByPost('order/orderCouponlist', data, shopCoupons)

export const submitOrder = (data: Fields) => post('order/submit_order', data, submittedOrder)
