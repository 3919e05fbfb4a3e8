import type { Order } from '../../domain/order/detail'
import type { OrderRow } from './api'
import { caseOf, isInAfterSale } from './detail/refunds'

/** An order's row as the order itself tells it by now; the very same where nothing has changed. */
export function rowNow(row: OrderRow, order: Order): OrderRow {
  const parts = [...order.order_goods, ...order.officcode_list]
  const cases = new Set([order, ...parts].map(caseOf).filter(Boolean))
  const isRefunding = isInAfterSale(order) || parts.some((one) => one.refund_status === 'running')
  const now: OrderRow = {
    ...row,
    order_status: order.order_status,
    aftersale_status: isRefunding ? 'running' : cases.size ? 'done' : '',
    aftersale_count: cases.size,
    aftersale_id: cases.has(row.aftersale_id) ? row.aftersale_id : ([...cases][0] ?? ''),
    order_goods: row.order_goods.map((line, at) => {
      const seen = order.order_goods[at]
      if (!seen) return line
      const { refund_status, is_comment = line.is_comment } = seen
      return { ...line, after_status: refund_status, after_id: caseOf(seen), refund_status, is_comment }
    }),
  }
  return JSON.stringify(now) === JSON.stringify(row) ? row : now
}
