import { id, list, num, record, text, type Clean } from '../../platform/clean'
import { myRequest } from '../../platform/request'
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

export const getOrderChannels = () => myRequest({ url: 'out/orderschannels', as: list(orderChannel), loading: false })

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
    ? myRequest({ url: 'jfshouot/orderLists', method: 'POST', data: { ...data, status: type }, as, loading: false })
    : myRequest({ url: 'out/orders', data: { ...data, type }, as, loading: false })
}

const post = (url: string, data: Record<string, string>) => myRequest({ url, method: 'POST', data })

export const cancelMeal = (order_id: string) => post('jfshouot/cancleOrder', { order_id })
export const deleteMeal = (order_id: string) => post('jfshouot/orderDelete', { order_id })

export type TopUpKind = 'electricityBill' | 'telephoneBill'

export const cancelTopUp = (kind: TopUpKind, id: string) =>
  post(kind === 'electricityBill' ? 'wikeyun/cancel' : 'chengyang/cancel', { id })

export const getMealOrder = (order_id: string) =>
  myRequest({
    url: 'jfshouot/orderDetail',
    method: 'POST',
    data: { order_id },
    as: record({ order: mealOrder, after: mealRefund }),
    loading: false,
  })
