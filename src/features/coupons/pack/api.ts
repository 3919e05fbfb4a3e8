import { couponOfferFields } from '../../../domain/coupon/coupons'
import { readByPost } from '../../../platform/calls'
import { amount, id, list, maybe, num, record, text, type Clean } from '../../../platform/clean'

const packCoupon = record({ ...couponOfferFields, is_receive_num: num, shop: record({ id, shoptype: num }) })
export type PackCoupon = Clean<typeof packCoupon>

/** `id`, `name` and `coupon_code` are those of the coupon that the gift is picked up with. */
const couponPack = record({
  id,
  name: text,
  coupon_code: text,
  /** 0 the gift can be received, 1 it waits in the shop, 2 closed, 3 picked up. */
  status: num,
  send_time_end: num,
  goods: record({ image: text, name: text, min_price: maybe(amount) }),
  coupon_lists: record({ lists: list(packCoupon) }),
})
export type CouponPack = Clean<typeof couponPack>

export const getScanCodeCoupon = (key: string) => readByPost('coupon/scanCodeCoupon', { key }, couponPack)
