import { couponOfferFields } from '../../domain/coupon/coupons'
import { id, maybe, num, record, text, type Clean } from '../../platform/clean'

/** What the page of any coupon or voucher is told about it. */
export const termsFields = {
  ...couponOfferFields,
  shop: maybe(record({ id, name: text, logo: text, shoptype: num })),
  weeks_use: text,
  use_goods_desc: text,
  /** How long it lasts: in short for its face, and in full. */
  user_time_desc_one: text,
  user_time_desc_two: text,
  /** "0-0" at any hour. */
  shop_use_time: text,
  explain: text,
}
const terms = record(termsFields)
export type Terms = Clean<typeof terms>

/** `status` 0 unused, 1 used, 2 expired, any other refunded. */
export const couponCode = record({ coupon_code: text, qrcode: text, barcode: text, status: num })

/** A shop's name as a page's title. */
export const shopTitle = (name: string): string => (name.length > 9 ? `${name.slice(0, 9)}...` : name)
