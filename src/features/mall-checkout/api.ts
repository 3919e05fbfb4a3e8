import { settlement, shopCoupons, submittedOrder } from '../../domain/settlement/settlement'
import { amount, id, list, record, text, type Clean, type Shape } from '../../platform/clean'
import { myRequest } from '../../platform/request'

/* Some of these carry the buyer's identity papers: nothing of them is logged or stored. */

export type Fields = Record<string, unknown>

const post = <T>(url: string, data: Fields, as: Shape<T>, loading: boolean) =>
  myRequest({ url, method: 'POST', data, as, loading })

const feeList = list(
  record({ shop: record({ shop_name: text, shipping_price: amount }), goods: list(record({ image: text })) }),
)
export type FeeList = Clean<typeof feeList>

export const getTaxList = (ids: Fields) => post('order/taxlist', ids, feeList, false)
export const getShippingFees = (data: Fields) => post('order/getshippingfee', data, feeList, false)
export const getOrderCoupons = (data: Fields) => post('order/orderCouponlist', data, shopCoupons, false)
export const settleOrder = (data: Fields, loading: boolean) => post('order/settlement', data, settlement, loading)
export const submitOrder = (data: Fields) => post('order/submit_order', data, submittedOrder, true)

const rechargeOffer = record({ id, logo: text, name: text, activityLists: list(record({ explain_one: text })) })

/** The member card whose top-up is worth it for this order. */
export const getRechargeOffer = (data: { shop_id: string; order_amount: string; integral_amount: string }) =>
  myRequest({ url: 'card/newCanUseCardList', data, as: record({ card_recharge: rechargeOffer }), loading: false })

export const saveCertificationOther = (data: {
  id_name: string
  id_num: string
  face_url?: string
  back_url?: string
}) => myRequest({ url: 'user/saveCertificationOther', method: 'POST', data })
