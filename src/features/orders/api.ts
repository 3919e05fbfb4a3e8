import type { Id } from '../../base/types'
import { caseId } from '../../domain/order/cases'
import { deadline, goodsLine, lineFields, soldByFields } from '../../domain/order/order'
import { amount, id, list, num, record, text, type Clean, type Shape } from '../../platform/clean'
import { myRequest } from '../../platform/request'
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
  /** Here 0 is none, 1 under way, 2 refunded. */
  aftersale_status: num,
  aftersale_count: num,
  aftersale_id: caseId,
  order_goods: list(
    record({ ...lineFields, after_status: num, after_id: caseId, is_comment: num, refund_status: num }),
  ),
})
export type OrderRow = Clean<typeof orderRow>

export const getOrders = (type: OrderKind, page: PageFields) =>
  myRequest({
    url: 'order/lists',
    data: { type, ...page },
    loading: false,
    as: record({ list: list(orderRow), count: num }),
  })

export const cancelOrder = (id: Id) => myRequest({ url: 'order/cancel', method: 'POST', data: { id } })
export const confirmReceipt = (id: Id) => myRequest({ url: 'order/confirm', method: 'POST', data: { id } })
export const urgeOrder = (order_id: Id) => myRequest({ url: 'order/urge', method: 'POST', data: { order_id } })

const trace: Shape<{ time: string; content: string }> = (value) => {
  const [time, content] = Array.isArray(value) ? value : []
  return { time: text(time), content: text(content) }
}
export type Trace = Clean<typeof trace>

const parcel = record({ sendgoods: list(goodsLine), shipping_name: text, invoice_no: text, traces: list(trace) })
export type Parcel = Clean<typeof parcel>

export const getParcels = (id?: Id) =>
  myRequest({
    url: 'order/orderTraces',
    method: 'POST',
    data: { id },
    loading: false,
    as: record({ delivery: record({ title: text, shipping: list(parcel) }) }),
  })

export const getReturnTraces = (id?: Id) =>
  myRequest({
    url: 'after_sale/getExpress',
    method: 'POST',
    data: { id },
    loading: false,
    as: record({ traces: list(trace) }),
  })
