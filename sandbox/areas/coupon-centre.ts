import { defineArea, fail, ok, records, type World } from '../kit'
import { couponOf, couponRow, coupons, couponTerms, giveCoupon } from '../records/coupons'
import { mallCategories } from '../records/goods'
import { goodsOfShop, onlineShops, shopSummary } from '../records/onlineShops'
import { runningSlot, rushClock, slotLength } from '../records/rush'
import { cityCodeOf } from '../records/cities'
import { shopCategories, shops } from '../records/shops'

const offeredBy = (world: World, shop: number) =>
  coupons(world).filter((coupon) => coupon.shop_id === shop && !coupon.data_type && !coupon.givenBy)

/** The shops with coupons, and the categories that each stands in; `shop_type` 2 asks for the mall's. */
function givers(world: World, { shop_type, city = '' }: Record<string, string>) {
  const found =
    shop_type === '2'
      ? onlineShops(world).map(({ id }) => ({ id, categories: goodsOfShop(world, id).map((item) => item.category) }))
      : shops(world)
          .filter((shop) => shop.city === cityCodeOf(city))
          .map(({ id, category }) => ({ id, categories: [category] }))
  return found.filter(({ id, categories }) => categories.length && offeredBy(world, id).length)
}

/** Codes from the platform's campaigns, with the coupon behind each. */
const codes = records(
  () =>
    new Map([
      ['LUMIQ2026NEWYEAR', { coupon: 11, used: false }],
      ['LUMIQ2026TEASHOP', { coupon: 90_022, used: false }],
    ]),
)

export default defineArea({
  title: '领券中心',

  api: {
    'coupon/getCouponCenterClassify'({ world, data }) {
      const present = new Set(givers(world, data).flatMap((shop) => shop.categories))
      const all = data.shop_type === '2' ? mallCategories(world) : shopCategories(world)
      return ok(all.filter(({ id }) => present.has(id)).map(({ id, name }) => ({ id, name })))
    },
    'coupon/getCouponCenter': ({ world, data, person }) =>
      ok(
        givers(world, data)
          .filter(({ categories }) => data.classify === 'all' || categories.includes(Number(data.classify)))
          .slice(0, 8)
          .map(({ id }) => ({
            ...shopSummary(world, id),
            coupon_lists: offeredBy(world, id).map((coupon) => couponRow(world, coupon, person)),
          })),
      ),
    'coupon/getPlatformCouponDetails'({ world, data, person }) {
      const coupon = couponOf(world, data.coupon_id)
      return coupon ? ok(couponTerms(world, coupon, person)) : fail('优惠券不存在或已下架')
    },
  },

  signedInApi: {
    'coupon/couponIncorporation'({ world, data, person }) {
      const code = codes(world).get(data.coupon_code ?? '')
      if (!code) return fail('无效券码')
      if (code.used) return fail('兑换码已被使用')
      code.used = true
      giveCoupon(world, person!, couponOf(world, code.coupon)!)
      return ok({ coupon_id: code.coupon, user_mobile: person!.mobile.replace(/(?<=^\d{3})\d{4}/, '****') })
    },
  },

  actions: {
    couponCodes: {
      title: '还能用的兑换码',
      live: true,
      run: (world) => [...codes(world)].flatMap(([code, { used }]) => (used ? [] : code)).join(' '),
    },
    endRushSlot: {
      title: '本场抢券即将结束',
      fields: { seconds: '10' },
      run(world, { seconds = '10' }) {
        const end = Math.ceil(Date.now() / 1000) + Number(seconds)
        rushClock(world).start = end - (runningSlot(world) + 1) * slotLength
      },
    },
  },
})
