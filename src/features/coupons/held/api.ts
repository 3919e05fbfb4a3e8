import type { Id } from '../../../base/types'
import { couponFields } from '../../../domain/coupon/coupons'
import { read } from '../../../platform/calls'
import { amount, flag, id, list, maybe, num, record, text, type Clean } from '../../../platform/clean'
import { couponCode, termsFields } from '../terms'

/** `id` is the user's own copy. */
const heldCoupon = record({
  ...couponFields,
  coupon_id: id,
  shoptype: num,
  /** Seconds left. */
  expiring_time: maybe(num),
  is_hotel: flag,
  coupon_shop_type: num,
  offline_scenes: num,
  online_scenes: num,
  /** Of a voucher: its purchase's order number, the codes left of it, and those used or run out. */
  from_order_id: text,
  voucher_count: num,
  coupon_num: num,
  buy_money: amount,
})
export type HeldCoupon = Clean<typeof heldCoupon>

const couponGroup = record({
  shop_id: num,
  shop_logo: text,
  shop_name: text,
  shoptype: num,
  coupon_list: list(heldCoupon),
})
export type CouponGroup = Clean<typeof couponGroup>

export type HeldState = 'valid' | 'used' | 'expired'

export const getHeld = (vouchers: boolean, type: HeldState) =>
  read('Coupon/myCouponList', { data_type: Number(vouchers), type }, record({ lists: list(couponGroup) }))

export const getCouponDetails = (coupon_id: Id) =>
  read('coupon/couponDetails', { coupon_id }, record({ ...termsFields, is_hotel: flag }))

export const getCouponUseInfo = (coupon_id: Id, coupon_use_id: Id) =>
  read('Coupon/couponUseInfo', { coupon_id, coupon_use_id }, record({ ...termsFields, code_data: maybe(couponCode) }))

/** None where the coupon isn't limited in this way. */
const limit = maybe(record({ title: text, num }))

export const getCouponScope = (coupon_id: Id) =>
  read(
    'coupon/useScope',
    { coupon_id, page: '1', limit: 4 },
    record({
      shop: limit,
      goods: limit,
      shop_type: text,
      offline_scenes: num,
      online_scenes: num,
      other: record({ shop: text, goods: text }),
    }),
  )
