/*
 * Asks what an order, one goods line of it or some of its codes would bring back, files the refund
 * and then follows the case. Each answer runs through a shape that turns the server's field names
 * into typed ones. The two requests for an order's goods or codes yield an `after_sale_id`, which
 * `getCase` takes to read the case. Vouchers go by the order's `order_sn` instead, and their
 * refund yields no such id here.
 */
import type { Id } from '../../base/types'
import { deadline } from '../../domain/order/order'
import { post, read, readByPost } from '../../platform/calls'
import { change } from '../../platform/change'
import {
  amount,
  flag,
  id,
  list,
  maybe,
  num,
  orZero,
  pointsOrZero,
  record,
  text,
  type Clean,
  type Shape,
} from '../../platform/clean'

/** Where the money of a refund goes back to. */
export interface Parts {
  cartPrice: string
  payPrice: string
  smartCardPrice: string
}

/**
 * Both `askGoodsRefund` and `askCodesRefund` read their answer with this, so `useFiling` can open
 * the new case whichever way it was asked for.
 */
const filed = record({ after_sale_id: id })

/* Goods */

/** An order, or its goods line of `item_id`. */
export interface Subject {
  order_id: Id
  item_id?: Id
}

const paidFor = record({
  total_pay_price: amount,
  card_amount: orZero(amount),
  real_price: orZero(amount),
  smart_card_amount: orZero(amount),
})

/**
 * Takes the prices of the block asked for, else those of the order, else those of the goods. Asked
 * for a goods line when only `order` came, it gives the order's prices. With neither there,
 * `paidFor` still runs, so it decides what a missing record means before any price is read.
 */
const refundable = (of: 'order' | 'goods') => (value: unknown) => {
  const { reason, ...told } = record({ order: maybe(paidFor), goods: maybe(paidFor), reason: list(text) })(value)
  const paid = told[of] ?? told.order ?? paidFor(told.goods)
  const parts = { cartPrice: paid.card_amount, payPrice: paid.real_price, smartCardPrice: paid.smart_card_amount }
  return { backPrice: paid.total_pay_price, parts, reasons: reason }
}

/**
 * An empty `item_id` counts as none and selects the order's prices.
 */
export const getRefundable = (subject: Subject) =>
  read('after_sale/goodsInfo', subject, refundable(subject.item_id ? 'goods' : 'order'))

/**
 * The card part is `return_card_price` here but `card_amount` in `paidFor`; both end up as
 * `cartPrice`, so callers handle one `Parts`.
 */
const repriced: Shape<Parts> = (value) => {
  const split = record({
    return_card_price: orZero(amount),
    real_price: orZero(amount),
    smart_card_amount: orZero(amount),
  })(value)
  return { cartPrice: split.return_card_price, payPrice: split.real_price, smartCardPrice: split.smart_card_amount }
}

export const getParts = (subject: Subject, price: string) =>
  post('after_sale/getpriceInfo', { price, ...subject }, repriced)

/** The photos of a request: addresses joined by commas. */
export interface Proof {
  /**
   * Left out when there are no photos; `useFiling` joins two addresses as "a,b".
   */
  img?: string
}

interface GoodsRequest extends Subject {
  reason: string
  /** 0 money only, 1 the goods go back. */
  refund_type: number
  remark: string
  refund_price: string
  /**
   * The type lets no actual code in; codes are filed through `askCodesRefund`.
   */
  officcode?: ''
}

export const askGoodsRefund = (request: GoodsRequest, proof: Proof) =>
  change('after_sale/add', { ...request, ...proof }, filed)

/* Codes */

const refundableCodes = record({
  is_kaquan: flag,
  offcode_list: list(record({ id, officcode: text, selected: flag })),
  reason: list(text),
  refund_price: amount,
  refund_real_price: orZero(amount),
  refund_credit: pointsOrZero,
  refund_card_price: orZero(amount),
  refund_smart_card_amount: orZero(amount),
})

/**
 * ['A1', 'B2'] becomes "A1,B2". An empty list would become an empty string, so
 * `getRefundableCodes` leaves the field out in that case.
 */
const joined = (codes: readonly string[]) => codes.join(',')

/** An order's unused codes, with what these of them would bring. */
export const getRefundableCodes = (subject: Subject, codes: readonly string[]) =>
  readByPost(
    'after_sale/aftertypeGoods',
    { ...subject, ...(codes.length > 0 && { officcode: joined(codes) }) },
    refundableCodes,
  )

interface CodesRequest extends Subject {
  reason: string
  remark?: string
  codes: string[]
}

/**
 * `codes` is taken out of the request so that the array itself isn't sent, only its joined form as
 * `officcode`.
 */
export const askCodesRefund = ({ codes, ...request }: CodesRequest, proof: Proof) =>
  change('after_sale/addafter', { ...request, ...proof, officcode: joined(codes) }, filed)

export const getVoucherReasons = () => read('Coupon/refundReason', {}, list(record({ id, reason: text })))

/**
 * The count comes from the same list as the codes, so the two agree: two codes send 2 and "A1,B2".
 * A code listed twice is counted twice.
 */
export const refundVouchers = (order_sn: string, reason_id: Id, codes: string[]) =>
  change('Coupon/voucherRefund', { reason_id, order_sn, voucher_num: codes.length, coupon_code: joined(codes) })

/** 0 unused, 1 used, 2 expired, and above that returned. */
export const getVoucherCodes = (order_sn: string) =>
  read('Coupon/voucherUseInfo', { order_sn }, record({ code_data: list(record({ coupon_code: text, status: num })) }))

/* A case */

const afterSale = record({
  id,
  status: num,
  /** The goods go back. */
  refund_type: flag,
  last_time: deadline,
  is_kaquan: flag,
  shop_id: id,
  order_id: id,
  /** The newest first. */
  logs: list(record({ content: text, create_time: text })),
  express_name: text,
  invoice_no: text,
  shopremark: text,
  shop: record({ address: text, contact: text, mobile: text }),
  admin_remark: text,
  refund_reason: text,
  refund_remark: text,
  refund_image: list(text),
  after_price: amount,
  return_card_price: orZero(amount),
  refund_price: amount,
  return_smart_card_amount: orZero(amount),
  return_credit: num,
  create_time: text,
})
export type AfterSale = Clean<typeof afterSale>

/**
 * Besides showing a case, this lets `openedCase` and `isCancelled` find out what became of a
 * change whose answer was lost.
 */
export const getCase = (id: Id) => read('after_sale/detail', { id }, afterSale)

export const cancelCase = (id: Id) => change('after_sale/cancel', { id })

export const getCouriers = () => read('after_sale/expresslist', {}, list(record({ id, icon: text, name: text })))

export const saveReturnParcel = (parcel: { id?: Id; express_name: string; invoice_no: string }) =>
  change('after_sale/express', parcel)
