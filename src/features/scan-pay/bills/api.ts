import type { Id } from '../../../base/types'
import { readByPost } from '../../../platform/calls'
import { amount, flag, id, keyed, list, num, orZero, record, text, type Clean } from '../../../platform/clean'

/** "2026-03"; such texts sort as the months do. */
export type Month = string
export const monthOf = (year: number | string, month: number | string): Month =>
  `${year}-${String(month).padStart(2, '0')}`

const monthIndex = record({ list: keyed(list(num)) })

/** The months that hold bills, the oldest first. */
export const getMonths = () =>
  readByPost('codedetail/own', {}, (data): Month[] =>
    Object.entries(monthIndex(data).list)
      .flatMap(([year, months]) => months.map((month) => monthOf(year, month)))
      .sort(),
  )

const billFields = {
  id,
  logo: text,
  name: text,
  create_time: text,
  order_amount: amount,
  /** The member card's part. */
  card: orZero(amount),
  /** The store has to write it off; and has done so. */
  confirm_flag: flag,
  confirm_status: flag,
  /** Its refund: 0 none, 1 running, 2 done, 3 failed. */
  bill_type: num,
  pay_no: text,
  shop_name: text,
}
const bill = record(billFields)
export type Bill = Clean<typeof bill>

export const pageSize = 15

export function getBills(of: Month, page: number) {
  const [year, month] = of.split('-')
  return readByPost(
    'codedetail/lists',
    { page, limit: pageSize, year, month },
    record({ list: list(bill), count: num, fee: orZero(amount), card_fee: orZero(amount) }),
  )
}

const billDetail = record({
  ...billFields,
  /** 0 unpaid, 1 paid; any other is cancelled. */
  status: num,
  shop_code: text,
  point_money: orZero(amount),
  card_shop_name: text,
  ewallet_amount: orZero(amount),
  coupon: orZero(amount),
  plat_coupon_money: orZero(amount),
  money: amount,
  give_point: num,
})
export type BillDetail = Clean<typeof billDetail>

export const getBill = (billId: Id) => readByPost('codedetail/info', { id: billId }, billDetail)
