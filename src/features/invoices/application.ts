import { emailReg } from '../../ui/patterns'
import type { DateRange, Invoiceable } from './api'
import { hotelKind } from './kinds'
import { enterprise, type TitleEntries } from './titles'

/** The orders of one kind and range as the server listed them; of hotel orders, the one with `orderId`. */
export interface OrderChoice extends DateRange {
  data: Invoiceable
  shopType: number
  orderId?: string
}

/** All that the form hands to the confirmation. */
export interface Application extends TitleEntries, Omit<OrderChoice, 'data'> {
  invoicetypeId: string
  kpMoney: string
  spEmail: string
  /** The invoice lists its items or, for a stay, names the hotel and the dates. */
  billStatus: boolean
}

export const stayOf = ({ data, shopType, orderId }: OrderChoice) =>
  shopType === hotelKind ? data.order.find(({ id }) => id === orderId) : undefined

/** The list's own amount adds up all hotel orders, but only one of them is invoiced. */
export const amountOf = (choice: OrderChoice): string =>
  choice.shopType === hotelKind ? (stayOf(choice)?.invoice_amount ?? '0') : choice.data.amount

/** "03.14" of "2026-03-14". */
export const monthDay = (date: string, between: string): string => date.slice(5, 10).replace(/\D/, between)

/** The first thing that the user has yet to put right. */
export function faultOf({ title, ttType, taxNum }: TitleEntries, email: string): string | undefined {
  if (!title.trim()) return '请输入发票抬头'
  if (!email) return '请输入收票邮箱'
  if (!emailReg.test(email)) return '请输入正确的收票邮箱'
  return ttType === enterprise && !taxNum.trim() ? '请输入税号' : undefined
}

/** What is invoiced. */
export const ordersOf = (form: Application) => ({
  type: form.shopType,
  order_id: form.orderId,
  ...(form.shopType !== hotelKind && { start_time: form.start_time, end_time: form.end_time }),
})

/** What the invoice says, and where it goes. */
export const detailsOf = (form: Application) => ({
  invtype: form.billStatus ? 1 : 0,
  email: form.spEmail,
  invoicetype: form.invoicetypeId,
  subject_type: form.ttType,
  invoiceheader: form.title,
  tax_number: form.taxNum,
  bank_name: form.bankType,
  bank_number: form.bankNum,
  address: form.enterpriseAdd,
  phone: form.enterprisePhone,
})
