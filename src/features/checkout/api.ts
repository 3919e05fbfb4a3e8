import { settlement, shopCoupons, submittedOrder } from '../../domain/settlement/settlement'
import { myRequest } from '../../platform/request'

export type Fields = Record<string, unknown>

export const settleOrder = (data: Fields, loading: boolean) =>
  myRequest({ url: 'order/settlement', method: 'POST', data, as: settlement, loading })

export const getOrderCoupons = (data: Fields) =>
  myRequest({ url: 'order/orderCouponlist', method: 'POST', data, as: shopCoupons, loading: false })

export const submitOrder = (data: Fields) =>
  myRequest({ url: 'order/submit_order', method: 'POST', data, as: submittedOrder })
