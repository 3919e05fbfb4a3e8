import type { Fields } from '../../domain/settlement/api'
import { read, readByPost } from '../../platform/calls'
import { change } from '../../platform/change'
import { amount, id, list, orZero, record, text, type Clean } from '../../platform/clean'

/* Some of these carry the buyer's identity papers: nothing of them is logged or stored. */

const feeList = list(
  record({ shop: record({ shop_name: text, shipping_price: orZero(amount) }), goods: list(record({ image: text })) }),
)
export type FeeList = Clean<typeof feeList>

export const getTaxList = (ids: Fields) => readByPost('order/taxlist', ids, feeList)
export const getShippingFees = (data: Fields) => readByPost('order/getshippingfee', data, feeList)

const rechargeOffer = record({ id, logo: text, name: text, activityLists: list(record({ explain_one: text })) })

/** The member card whose top-up is worth it for this order. */
export const getRechargeOffer = (data: { shop_id: string; order_amount: string; integral_amount: string }) =>
  read('card/newCanUseCardList', data, record({ card_recharge: rechargeOffer }))

export const saveCertificationOther = (data: {
  id_name: string
  id_num: string
  face_url?: string
  back_url?: string
}) => change('user/saveCertificationOther', data)
