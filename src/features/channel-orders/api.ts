import { payState } from '../../domain/pay/payment'
import { read, readByPost } from '../../platform/calls'
import { change } from '../../platform/change'
import { id, list, num, record, text, type Clean } from '../../platform/clean'
import { mealOrder, mealRefund } from './meal/mealOrder'
import { rowsOf } from './rows'

const orderChannel = record({
  channel_id: id,
  channel_code: text,
  channel_name: text,
  channel_icon: text,
  bg_color: text,
  /** 1 a rebate platform, 2 meals, 3 phone bills, 4 memberships, 5 traffic. */
  channel_type: num,
  order_desc: text,
  /** Its tabs. */
  status: list(record({ name: text, type: text })),
})
export type OrderChannel = Clean<typeof orderChannel>

export const getOrderChannels = () => read('out/orderschannels', {}, list(orderChannel))

export interface OrderSearch {
  type: string
  start_time: string
  end_time: string
  /** An order's number. */
  keyword: string
}

export function getChannelOrders(channel: OrderChannel, page: number, { type, keyword, ...span }: OrderSearch) {
  const code = channel.channel_code
  const data = { code, page, limit: 10, ...span, ...(keyword && { search_key: 'order_sn', keyword }) }
  const as = (answer: unknown) => {
    const { lists } = record({ lists: list(record({})) })(answer)
    const rows = rowsOf(lists, channel)
    // A page of nine can still have a next one.
    return { lists: rows, isLast: lists.length < 9 || !rows.length }
  }
  return code === 'onlineMeal'
    ? readByPost('jfshouot/orderLists', { ...data, status: type }, as)
    : read('out/orders', { ...data, type }, as)
}

export const cancelMeal = (order_id: string) => change('jfshouot/cancleOrder', { order_id })
export const deleteMeal = (order_id: string) => change('jfshouot/orderDelete', { order_id })

export type TopUpKind = 'electricityBill' | 'telephoneBill'

export const cancelTopUp = (kind: TopUpKind, id: string) =>
  change(kind === 'electricityBill' ? 'wikeyun/cancel' : 'chengyang/cancel', { id })

/** Whether a top-up can't be paid any more. */
export const isClosed = async (kind: TopUpKind, key: string) =>
  (await payState({ kind, key }, { quiet: true })).is === 'closed'

export const getMealOrder = (order_id: string) =>
  readByPost('jfshouot/orderDetail', { order_id }, record({ order: mealOrder, after: mealRefund }))
