import { defineArea, fail, ok } from '../kit'
import { appliesAt, couponOf, couponRow, coupons, giveCoupon, shopCoupons } from '../records/coupons'
import { hasEnded, pack } from '../records/couponPack'
import { isBare } from '../records/menus'
import { rush } from '../records/rush'
import { shopOf } from '../records/shops'

export default defineArea({
  title: '优惠券',

  api: {
    'coupon/getCouponList': ({ world, data, person }) =>
      ok({ lists: shopCoupons(world, data.shop_id).map((coupon) => couponRow(world, coupon, person)) }),
    'coupon/platformCouponList'({ world, data, person }) {
      if (data.addcode !== undefined) return ok(rush(world, person))
      const shop = shopOf(world, data.shop_id)
      const found = coupons(world).filter(
        (coupon) => !coupon.shop_id && !coupon.givenBy && appliesAt(world, coupon, data.shop_id),
      )
      return ok({ lists: shop && isBare(shop) ? [] : found.map((coupon) => couponRow(world, coupon, person)) })
    },
  },

  signedInApi: {
    'coupon/getCoupon'({ world, data, person }) {
      const coupon = couponOf(world, data.coupon_id)
      if (!coupon || coupon.data_type) return fail('优惠券不存在或已下架')
      if (!couponRow(world, coupon, person).is_receive) return fail('您已领取过该优惠券')
      if (coupon.givenBy === 'pack' && (data.coupon_code !== pack(world).code || hasEnded(world)))
        return fail('活动已结束')
      if (coupon.remaining === 0) return fail('优惠券已抢光')
      if (coupon.remaining) coupon.remaining--
      return ok({ id: giveCoupon(world, person!, coupon).id }, '领取成功')
    },
  },
})
