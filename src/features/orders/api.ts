import type { Id } from '../../base/types'
import { caseId } from '../../domain/order/cases'
import { deadline, goodsLine, lineFields, refundState, soldByFields } from '../../domain/order/order'
import { read, readByPost } from '../../platform/calls'
import { change } from '../../platform/change'
import { amount, id, list, num, record, text, type Clean, type Shape } from '../../platform/clean'
import type { PageFields } from '../../platform/usePagedList'

export type OrderKind = 'all' | 'pay' | 'shipping' | 'delivery' | 'is_use'

const orderRow = record({
  id,
  ...soldByFields,
  order_status: num,
  distribution_type: num,
  goods_count: num,
  order_amount: amount,
  order_countdown: deadline,
  aftersale_status: refundState('', 'running', 'done'),
  aftersale_count: num,
  aftersale_id: caseId,
  order_goods: list(
    record({
      ...lineFields,
      after_status: refundState('', 'running', 'done'),
      after_id: caseId,
      is_comment: num,
      refund_status: refundState('', 'running', 'running', 'done'),
    }),
  ),
})
export type OrderRow = Clean<typeof orderRow>

export const getOrders = (type: OrderKind, page: PageFields) =>
  read('order/lists', { type, ...page }, record({ list: list(orderRow), count: num }))

export const cancelOrder = (id: Id) => change('order/cancel', { id })
export const confirmReceipt = (id: Id) => change('order/confirm', { id })
export const urgeOrder = (order_id: Id) => change('order/urge', { order_id })

const trace: Shape<{ time: string; content: string }> = (value) => {
  const [time, content] = Array.isArray(value) ? value : []
  return { time: text(time), content: text(content) }
}

const parcel = record({ sendgoods: list(goodsLine), shipping_name: text, invoice_no: text, traces: list(trace) })
export type Parcel = Clean<typeof parcel>

export const getParcels = (id?: Id) =>
  readByPost('order/orderTraces', { id }, record({ delivery: record({ title: text, shipping: list(parcel) }) }))

export const getReturnTraces = (id?: Id) => readByPost('after_sale/getExpress', { id }, record({ traces: list(trace) }))
