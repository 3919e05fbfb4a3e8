import { openCoupon } from '../../../domain/coupon/coupons'
import { navigateTo } from '../../../engine/stack'
import { toHotel, toIssuer, toReach } from '../places'
import type { CouponGroup, HeldCoupon } from './api'

export const toDetail = (held: HeldCoupon) => openCoupon({ ...held, id: held.coupon_id }, true, { useId: held.id })

/** To where a coupon is spent; its own page has the code for a counter, and the shops of a narrowed one. */
export function toUse(held: HeldCoupon, group: CouponGroup): void {
  const shopId = group.shop_id && group.shoptype !== 1 ? group.shop_id : held.shop_id
  if (held.is_hotel) toHotel(shopId)
  else if (!group.shop_id) {
    if (!toReach({ ...held, shop_type: held.coupon_shop_type })) toDetail(held)
  } else if (held.shoptype !== 1 || held.how_to_use === 1) toIssuer({ id: shopId, shoptype: held.shoptype })
  else if (held.how_to_use === 2) toDetail(held)
}

export const toVoucher = ({ coupon_id, from_order_id }: HeldCoupon) =>
  navigateTo('packagePageA/pages/my/voucher/voucher-detail', { voucherId: coupon_id, orderId: from_order_id })
