import type { Id } from '../../base/types'
import { change, done, quietly } from '../../platform/change'
import { amount, flag, id, list, maybe, num, orZero, record, text, type Clean } from '../../platform/clean'
import { aboutTheApp, myRequest, withoutAnswer, type ApiResult } from '../../platform/request'
import { caseId } from './cases'
import { deadline, lineFields, refundState, shopFields } from './order'

const codeFields = { officcode: text, officcode_qrcode: text, officcode_barcode: text }

const writeOffCode = record({
  ...codeFields,
  offcode_id: id,
  /** 0 unused, 1 used, -1 void. */
  status: num,
  refund_status: refundState('', 'running', 'done'),
  AfterSaleinfo_id: caseId,
  /** Until when a card voucher can be exchanged. */
  lasttime: num,
  api_order_sn: text,
  type: id,
})
export type WriteOffCode = Clean<typeof writeOffCode>

const afterSaleFields = { aftersale_id: caseId, AfterSaleinfo_id: caseId }

const order = record({
  id,
  order_sn: text,
  order_status: num,
  delivery_type: num,
  distribution_type: num,
  is_recuperate: flag,
  is_kaquan: flag,
  cancelTime_order: deadline,
  consignee: text,
  mobile: text,
  delivery_address: text,
  delivery_time: text,
  shop_id: id,
  shop: record({ ...shopFields, logo: text, address: text, latitude: num, longitude: num, mobile: text }),
  order_goods: list(
    record({
      ...lineFields,
      ...afterSaleFields,
      item_id: id,
      refund_btn: flag,
      refund_status: refundState('', 'running', 'running', 'done'),
      is_comment: maybe(num),
    }),
  ),
  // The pick-up code, or the one code for all of `officcode_list`.
  ...codeFields,
  officcode_list: list(writeOffCode),
  ...afterSaleFields,
  /** Here 0 is under way and 1 refunded, given an `aftersale_id`. */
  aftersale_status: num,
  goods_price: amount,
  packaging_fee: orZero(amount),
  shipping_price: orZero(amount),
  member_amount: orZero(amount),
  discount_amount: orZero(amount),
  platform_coupon_price: orZero(amount),
  credit_discount_amount: orZero(amount),
  card_name: text,
  card_amount: orZero(amount),
  smart_card_amount: orZero(amount),
  total_amount: amount,
  give_credit: num,
  user_remark: text,
  pay_way: text,
  create_time: text,
  pay_time: text,
  shipping_time: text,
  confirm_take_time: text,
})
export type Order = Clean<typeof order>

export const getOrder = (id?: Id, { loading = false, redirect = true } = {}) =>
  myRequest({ url: 'order/getOrderDetail', method: 'POST', data: { id }, loading, redirect, as: order })

/** An order that nothing is told of is none, either. */
const isGone = ({ code, data, none }: ApiResult<Order>) =>
  code === 1 ? none || (!data.order_goods.length && !data.order_status) : !aboutTheApp.includes(code)

/** Whether an order is in this state by now; without one, whether it is gone. */
export async function hasBecome(id: Id, status?: number): Promise<boolean> {
  const answer = await getOrder(id)
  if (isGone(answer)) return status === undefined
  return answer.code === 1 && answer.data.order_status === status
}

/**
 * Deletes an order; answers with nothing where it stays. It isn't sure to be gone after a refusal or a lost answer: a busy
 * server refuses the look, too, and then only a list can tell.
 */
export async function removeOrder(id: Id, inDoubt?: () => unknown): Promise<{ isSure: boolean } | undefined> {
  let isSure = true
  const find = () => {
    isSure = false
    return hasBecome(id)
  }
  return (await done(change('order/del', { id }), { find, inDoubt })) ? { isSure } : undefined
}

/** How an order stands, where nobody has asked for the look: it says nothing, and an expired sign-in leads nowhere. */
export async function lookAtOrder(id: Id): Promise<Order | 'gone' | undefined> {
  const answer = await quietly(() => getOrder(id, { redirect: false })).catch(withoutAnswer)
  if (!answer) return undefined
  if (isGone(answer)) return 'gone'
  return answer.code === 1 ? answer.data : undefined
}
