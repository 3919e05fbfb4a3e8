import type { Id } from '../../base/types'
import { navigateTo } from '../../engine/stack'
import { amount, flag, id, list, num, record, text, type Shape } from '../../platform/clean'
import { myRequest } from '../../platform/request'
import type { PageFields } from '../../platform/usePagedList'
import { lineFields, shopFields, type GoodsLine, type SoldBy } from './order'

export const CaseStatus = {
  asked: 0,
  refused: 1,
  toReturn: 2,
  returning: 3,
  parcelRefused: 4,
  toRefund: 5,
  refunded: 6,
} as const

/** All after-sale cases, those under way, and those that have ended. */
export type CaseKind = 'normal' | 'apply' | 'finish'

interface CaseRow extends SoldBy {
  id: string
  status: number
  order_goods: GoodsLine[]
  order_amount: string
}

const caseLine: Shape<GoodsLine> = (value) => {
  const line = record({ ...lineFields, spec_value_str: text })(value)
  return { ...line, spec_value: line.spec_value_str }
}
const caseFields = { shop: record(shopFields), is_recuperate: flag, order_goods: list(caseLine) }

// The two lists tell the same under different names.
const rowOfAll: Shape<CaseRow> = (value) => {
  const row = record({ ...caseFields, id, status: num, shop_id: id, order: record({ order_amount: amount }) })(value)
  return { ...row, shop: { ...row.shop, id: row.shop_id }, order_amount: row.order.order_amount }
}
const rowOfKind: Shape<CaseRow> = (value) => {
  const after_sale = record({ after_sale_id: id, status: num })
  const row = record({ ...caseFields, sid: id, shop_name: text, order_amount: amount, after_sale })(value)
  const shop = { ...row.shop, id: row.sid, name: row.shop_name }
  return { ...row, shop, id: row.after_sale.after_sale_id, status: row.after_sale.status }
}

const casePage: Shape<{ list: CaseRow[]; count: number }> = (value) => {
  const page = record({ lists: list(rowOfAll), list: list(rowOfKind), count: num })(value)
  // Here only a local merchant counts as a travel shop.
  const rows = [...page.lists, ...page.list].map((row) => ({
    ...row,
    is_recuperate: row.is_recuperate && row.shop.shoptype === 1,
  }))
  return { list: rows, count: page.count }
}

export const getCases = (type: CaseKind, page: PageFields) =>
  myRequest({
    ...(type === 'normal'
      ? { url: 'after_sale/listsall', data: page }
      : { url: 'after_sale/lists', data: { ...page, type } }),
    loading: false,
    as: casePage,
  })

/** The server writes "no case" as 0. */
export const caseId: Shape<string> = (value) => (num(value) > 0 ? text(value) : '')

/** `reFresh` hears that the case was changed there, `seen` which status it is first shown with. */
export function goAfterSale(id: Id, reFresh?: () => unknown, seen?: (status: number) => unknown): void {
  if (id)
    navigateTo('onlinePages/pages/order/order-afterSale/detail', { data: { id, from: 'list' } }, { reFresh, seen })
}
