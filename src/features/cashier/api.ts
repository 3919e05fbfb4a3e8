import type { Id } from '../../base/types'
import { device } from '../../device'
import { wechatFields } from '../../domain/pay/payApps'
import { read, readByPost } from '../../platform/calls'
import { amount, flag, id, keyed, maybe, num, orZero, record, text, type Clean } from '../../platform/clean'
import { postToPayService } from '../../platform/payService'
import { encodeForm, myRequest, notTheApi, readAnswer } from '../../platform/request'
import type { OrderRequest } from './pages'

const payWayInfo = record({
  shop_type: (kind) => text(kind) || 'offline',
  /** In Unix seconds. */
  cancel_time: num,
  total_amount: amount,
  /** What is left for WeChat or Alipay. */
  order_amount: amount,
  card_amount: amount,
  /** All that member cards pay; it means something only with `is_card`. */
  card_amount_all: amount,
  is_card: flag,
  /** 0 when no points are spent. */
  is_integral: maybe(num),
  user_info: record({ protocol_status: flag }),
  /** 3 a bonded shop. */
  shoptype: num,
})
export type PayWayInfo = Clean<typeof payWayInfo>

export const getPayWay = (from: string, order_id: Id) => read('order/getPayWay', { from, order_id }, payWayInfo)

const ticket = record({
  order_type: text,
  order_id: id,
  shop_id: id,
  lianlian_total_amount: amount,
  credit_discount_amount: orZero(amount),
  card_amount: amount,
  platform_coupon_price: orZero(amount),
  discount_amount: orZero(amount),
  order_amount: amount,
})
export type Ticket = Clean<typeof ticket>

export const getPayInfo = (out_trade_no: string) => readByPost('pay/getPayInfo', { out_trade_no, client: 2 }, ticket)

export const getUserCenter = () => myRequest({ url: 'user/center', as: record({ mobile: text }) })

/** WeChat's fields, which some services send as JSON text. */
function payload(value: unknown) {
  try {
    return wechatFields(typeof value === 'string' ? JSON.parse(value) : value)
  } catch {
    return wechatFields({})
  }
}

export const payScannedOrder = (body: Record<string, unknown>) =>
  postToPayService({ path: 'pay/api/pay/app-pay', body, as: record({ payload }) })

const createdOrder = record({ code: num, order_id: id, total_amount: text, data: (fields: unknown) => fields })
const purchaseActions = new Map([
  ['purchase', 'supply/submit_order'],
  ['purchase-unpaid', 'supply/get_pay_way'],
])

/** Goes to another app's ordering service with that app's headers and none of ours. Nothing when no answer came. */
export async function createOrder(request: OrderRequest, openid: string, mobile: string) {
  const purchase = purchaseActions.get(request.api_type ?? '')
  const fields = { ...record({})(request.body), openid, ...(purchase && { mobile }) }
  const headers = keyed(text)(request.header)
  const type = Object.entries(headers).find(([name]) => name.toLowerCase() === 'content-type')?.[1]
  const outcome = await device.http({
    url: request.url + (purchase ?? 'shopOrder/create_order'),
    method: 'POST',
    headers: type ? headers : { ...headers, 'content-type': 'application/json' },
    body: type?.includes('urlencoded') ? encodeForm(fields) : JSON.stringify(fields),
    timeout: 60_000,
  })
  if (!outcome.ok) return undefined
  const { code, msg, data } = readAnswer(outcome.value.text)
  const order = createdOrder(data)
  // Some services put WeChat's fields into a record of their own, others beside the order's.
  const found = [order.data, data].map((place) => (purchase ? payload(place) : record({ payload })(place).payload))
  return { ...order, msg, isCertain: code !== notTheApi, payInfo: found.find(({ paySign }) => paySign) }
}
