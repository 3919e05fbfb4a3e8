/*
 * Turns a bill's write-off flags, type and payment status into the words for the list and the
 * detail.
 */
import type { Bill, BillDetail } from './api'

export const isWaiting = (bill: Bill): boolean => bill.confirm_flag && !bill.confirm_status && !bill.bill_type

const refunds = ['', '退款中', '已退款', '退款失败']

/** In the list; an ordinary payment has none. */
export function stateLabel({ confirm_flag, confirm_status, bill_type }: Bill): string {
  if (!confirm_flag) return refunds[bill_type] ?? ''
  // Type 0 waits, 1 is being refunded and any other counts as refunded, unlike in `refunds`.
  return confirm_status ? '已核销' : (['待核销', '退款中'][bill_type] ?? '已退款')
}

export function stateText(bill: BillDetail): string {
  if (bill.confirm_flag) return bill.confirm_status ? '核销成功' : stateLabel(bill)
  if (bill.status === 1) return bill.bill_type ? stateLabel(bill) || '取消支付' : '支付成功'
  return bill.status ? '取消支付' : '待支付'
}
