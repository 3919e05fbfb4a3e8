/*
 * Holds the calls for invoices: the titles they are made out to, the orders that can still be
 * invoiced, and the invoices already asked for. Lookups pass their answer through a cleaner built
 * with `record` and `list`, and the exported types are derived from these cleaners, so a field
 * added there appears in both. Changes go through `change` instead. Orders come under several
 * names for the same thing, and `order` brings them to one shape for both lists that contain them.
 */
import { post, readByPost } from '../../platform/calls'
import { change } from '../../platform/change'
import { amount, flag, id, list, maybe, num, record, text, type Clean } from '../../platform/clean'
import type { PageFields } from '../../platform/usePagedList'
import { isKnown } from '../../ui/format'

type Fields = Record<string, unknown>

/**
 * Serves the list of titles and also the title that `getInvoiceable` may bring along.
 */
const title = record({
  id,
  header: text,
  /** 0 a person or an institution, 1 an enterprise. */
  headertype: num,
  header_type_text: text,
  taxid: text,
  bankname: text,
  banknumber: text,
  address: text,
  phone: text,
  is_default: num,
})
export type Title = Clean<typeof title>

export const getTitles = (page: PageFields) => readByPost('userinvoice/lists', page, record({ lists: list(title) }))
export const addTitle = (fields: Fields) => change('userinvoice/add', fields)
/**
 * The fields are spread last, so an `id` among them would win over the argument.
 */
export const editTitle = (id: string, fields: Fields) => change('userinvoice/edit', { id, ...fields })
export const deleteTitle = (id: string) => change('userinvoice/del', { id })

const company = record({ companyid: id, entname: text })
export type Company = Clean<typeof company>

export const findCompanies = (companyname: string) =>
  readByPost('userinvoice/get_company_list', { companyname }, list(company))
export const getTaxRecord = (companyid: string) =>
  post('userinvoice/get_conpany_invoice_taxid', { companyid }, record({ ENTNAME: text, TAXNUMBER: text, OPLOC: text }))

/** What only a hotel order's row has. Dates are like "2026-03-14". */
const stay = { check_in_date: text, check_out_date: text, nights: num, room_name: text }
/**
 * `stay` is a plain object, so that it can be spread into the order's cleaner; the type therefore
 * has to be worked out key by key.
 */
export type Stay = { [Key in keyof typeof stay]: Clean<(typeof stay)[Key]> }

const orderFields = record({
  id,
  shop: record({ logo: text, name: text }),
  order_sn: text,
  pay_no: text,
  order_an: text,
  order_amount: amount,
  total_amount: amount,
  invoice_amount: amount,
  invoce_amount: amount,
  ...stay,
})

/** Nothing left to invoice is an amount, too. */
const either = (one: string, other: string) => (Number(one) || !isKnown(other) ? one : other)

/** Each kind of order has its own names for its number and its amounts. */
function order(value: unknown) {
  // The four spare names are taken out here, so `row` doesn't pass them on. The first number that
  // isn't empty wins. For the amounts, "0" with a known "12.50" under the other name gives
  // "12.50", but with nothing known there it stays "0".
  const { pay_no, order_an, total_amount, invoce_amount, ...row } = orderFields(value)
  return {
    ...row,
    order_sn: row.order_sn || pay_no || order_an,
    order_amount: either(row.order_amount, total_amount),
    invoice_amount: either(row.invoice_amount, invoce_amount),
  }
}
export type InvoiceOrder = Clean<typeof order>

/**
 * `invoice` is a title that may be missing, so a caller has to be ready for none.
 */
const invoiceable = record({ amount, order: list(order), invoice: maybe(title) })
export type Invoiceable = Clean<typeof invoiceable>

/** Like "2026-03-14"; an empty one leaves that end open. */
export type DateRange = { start_time: string; end_time: string }

/**
 * The range is spread into the request, so its keys are the very names that are sent.
 */
export const getInvoiceable = (type: number, range: DateRange) =>
  readByPost('order/get_invoice_amount', { type, ...range }, invoiceable)

export const createInvoice = (fields: Fields) => change('order/createInvoice', fields)

const recordRow = record({ id, create_time: text, type_text: text, status_text: text, amount })
export type InvoiceRecord = Clean<typeof recordRow>

export const getRecords = (type: number, page: PageFields) =>
  readByPost('userinvoice/getOrderInvoiceLists', { type, ...page }, record({ lists: list(recordRow) }))

const recordDetail = record({
  /** 1 issued; anything else is still with the merchant. */
  status: num,
  email: text,
  invoiceheader: text,
  subject_type: num,
  tax_number: text,
  amount: maybe(amount),
  /** The items are listed on the invoice. */
  invtype: flag,
  create_time: text,
  order_count: num,
  remark: text,
  shop_id: id,
})

export const getRecord = (id: string) => readByPost('userinvoice/info', { id }, recordDetail)

/**
 * Uses the same `order` as the invoiceable list, so one row component can show both.
 */
export const getCoveredOrders = (invoice_id: string, page: PageFields) =>
  readByPost('UserInvoice/userInvoiceOrderLists', { invoice_id, ...page }, record({ lists: list(order) }))
