import type { Id } from '../../base/types'
import { navigateTo } from '../../engine/stack'
import { read } from '../../platform/calls'
import { amount, flag, id, list, maybe, num, record, text, type Clean, type Shape } from '../../platform/clean'
import type { PageFields } from '../../platform/usePagedList'
import { nowInSeconds } from '../../ui/format'

export const Status = { unpaid: 0, paid: 1, sent: 2, done: 3, closed: 4, partlySent: 5 } as const
export const Delivery = { express: 0, pickUp: 1, sameCity: 2, inStore: 3 } as const

/** Seconds left, as the Unix time at which they end; 0 where there are none. */
export const deadline: Shape<number> = (value) => (num(value) > 0 ? nowInSeconds() + num(value) : 0)

/** How a refund stands, on its button; '' is none, and "other" a state that we don't know. */
export const refundTexts = { '': '', running: '退款中', done: '退款成功', other: '' }
type RefundState = keyof typeof refundTexts

/** Each record numbers the states in its own way: `states` are those of 0, 1, 2… */
export const refundState =
  (...states: RefundState[]): Shape<RefundState> =>
  (value) =>
    states[num(value)] ?? 'other'

export const lineFields = {
  id,
  goods_id: id,
  image: text,
  goods_name: text,
  spec_value: text,
  goods_price: maybe(amount),
  goods_num: num,
}
export const goodsLine = record(lineFields)
export type GoodsLine = Clean<typeof goodsLine>

/** As an order's own `goods_count`, for lists whose rows have none. */
export const countOf = (lines: readonly { goods_num: number }[]): number =>
  lines.reduce((sum, { goods_num }) => sum + goods_num, 0)

/** `shoptype` 1 is a local merchant. */
export const shopFields = { id, name: text, shoptype: num }
export const soldByFields = { shop: record(shopFields), is_recuperate: flag }

/** What an order takes in cash, named by how that stands. A cancelled one has taken nothing. */
export function cashRow(cash: string, state: 'due' | 'paid' | 'cancelled'): { label: string; value: string } {
  if (state === 'due') return { label: '需付款', value: `￥${cash}` }
  return { label: '实付现金', value: `￥${state === 'paid' ? cash : '0.00'}` }
}

/** Whatever was bought at a shop. */
export interface SoldBy {
  shop: { id: string; name: string; shoptype: number }
  is_recuperate: boolean
}

const orderToReview = record({
  id,
  ...soldByFields,
  delivery_type: num,
  order_goods: list(goodsLine),
  order_amount: amount,
})
export type OrderToReview = Clean<typeof orderToReview>

export const getOrdersToReview = (page: PageFields) =>
  read('goods_comment/getUnCommentOrder', page, record({ lists: list(orderToReview), count: num }))

export const openOffer = (id: Id, shopId: Id) =>
  navigateTo('packagePageA/pages/index/card/card_detail', { shopData: { id, shopType: 1, shopId } })
