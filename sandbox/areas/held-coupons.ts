import { defineArea, fail, ok, picture, type Person, type World } from '../kit'
import { hasEnded, pack } from '../records/couponPack'
import {
  appliesAt,
  codeRow,
  counter,
  couponOf,
  couponTerms,
  heldBy,
  heldCoupons,
  heldRow,
  packGift,
  scenesOf,
  spendCoupon,
  stateOf,
  type HeldState,
} from '../records/coupons'
import { goods, goodsOf, goodsRow, isLocal } from '../records/goods'
import { onlineShops } from '../records/onlineShops'
import { now } from '../records/money'
import { shopSummary } from '../records/onlineShops'
import { shops } from '../records/shops'
import { purchasesOf } from '../records/vouchers'

const gone = '优惠券不存在或已下架'

const couponRows = (world: World, person: Person, state: HeldState) =>
  heldBy(world, person, state)
    .filter(({ coupon }) => !coupon.data_type)
    .map((held) => ({
      ...heldRow(world, held),
      shoptype: held.coupon.shop_id && shopSummary(world, held.coupon.shop_id).shoptype,
      coupon_shop_type: held.coupon.shop_type,
      is_hotel: 0,
    }))

/** One row a purchase, which counts its copies in this state. */
const voucherRows = (world: World, person: Person, state: HeldState) =>
  purchasesOf(world, person.id).flatMap(({ sn, copies }) => {
    const found = heldBy(world, person, state).filter((held) => copies.includes(held))
    const counts = { voucher_count: found.length, coupon_num: found.length }
    return found[0] ? { ...heldRow(world, found[0]), from_order_id: sn, ...counts } : []
  })

const unsignedScan = (data_type: 0 | 1) => (world: World, person: Person) => {
  const held = counter(world).unsigned.find((one) => one.person === person.id && one.coupon.data_type === data_type)
  return held && { coupon_code: held.code }
}

export default defineArea({
  title: '我的券',

  api: {
    'coupon/couponDetails'({ world, data, person }) {
      const coupon = couponOf(world, data.coupon_id)
      return coupon ? ok(couponTerms(world, coupon, person)) : fail(gone)
    },

    'coupon/useScope'({ world, data }) {
      const coupon = couponOf(world, data.coupon_id)
      if (!coupon) return fail(gone)
      const shop_type = ['all', 'online', 'offline'][coupon.shop_type]
      const sides = { shop_type, ...scenesOf(coupon) }
      if (!coupon.narrowed) return ok({ ...sides, shop: [], goods: [], other: [] })
      const local = shop_type === 'offline'
      const allShops = local ? shops(world) : onlineShops(world).filter((shop) => !shop.frozen)
      return ok({
        ...sides,
        shop: { title: '适用门店', num: allShops.filter(({ id }) => appliesAt(world, coupon, id)).length },
        goods: { title: '适用商品', num: goods(world).filter((item) => isLocal(item) === local && !item.menu).length },
        other: { shop: `${shop_type}_shop`, goods: `${shop_type}_goods` },
      })
    },

    'coupon/scanCodeCoupon'({ world, data, person }) {
      const { key, code, ends, coupons, goods: gift } = pack(world)
      if (data.key !== key) return fail('二维码已失效')
      const held = heldBy(world, person).find(({ coupon }) => coupon.id === packGift)
      const { id, image, name, min_price } = goodsRow(world, goodsOf(world, gift)!)
      return ok({
        id: packGift,
        name: couponOf(world, packGift)!.name,
        coupon_code: code,
        status: held ? { valid: 1, expired: 2, used: 3 }[stateOf(held)] : hasEnded(world) ? 2 : 0,
        send_time_end: ends,
        goods: { id, image, name, min_price },
        coupon_lists: { lists: coupons.map((one) => couponTerms(world, couponOf(world, one)!, person)) },
      })
    },
  },

  signedInApi: {
    'Coupon/myCouponList'({ world, data, person }) {
      const rows = (data.data_type === '1' ? voucherRows : couponRows)(world, person!, data.type as HeldState).reverse()
      const issuers = [...new Set(rows.map((row) => row.shop_id))].sort((a, b) => Math.sign(a) - Math.sign(b))
      const platform = { name: 'Tovani商城', logo: picture(world, 'entry:ticket'), shoptype: 0 }
      const lists = issuers.map((shop_id) => {
        const { name, logo, shoptype } = shop_id ? shopSummary(world, shop_id) : platform
        const coupon_list = rows.filter((row) => row.shop_id === shop_id)
        return { shop_id, shop_name: name, shop_logo: logo, shoptype: String(shoptype), coupon_list }
      })
      return ok({ lists })
    },

    'Coupon/couponUseInfo'({ world, data, person }) {
      const copies = heldBy(world, person).filter(({ coupon }) => coupon.id === Number(data.coupon_id))
      const held = copies.find(({ id }) => id === Number(data.coupon_use_id)) ?? copies.at(-1)
      if (!held) return fail('您还没有领取该优惠券')
      counter(world).shown = [held]
      return ok({ ...couponTerms(world, held.coupon, person, held), code_data: codeRow(world, held) })
    },

    'coupon/couponSign'({ world, data, person }) {
      const held = heldBy(world, person).find(({ code }) => code === data.coupon_code)
      if (!held) return fail('券码不存在')
      counter(world).unsigned = counter(world).unsigned.filter((one) => one !== held)
      return ok()
    },
  },

  socket: { coupon_scan_code: unsignedScan(0), voucher_scan_code: unsignedScan(1) },

  actions: {
    scanCouponCode: {
      title: '商家核销券码（留空：刚出示的那张）',
      fields: { code: '' },
      run(world, { code }) {
        const among = code ? heldCoupons(world).filter((one) => one.code === code) : counter(world).shown
        const held = among.find((one) => codeRow(world, one).status === 0)
        if (!held) return '没有可核销的券码'
        spendCoupon(held)
        counter(world).unsigned.push(held)
        return held.code
      },
    },
    endCouponPack: {
      title: '券包活动即将结束',
      fields: { seconds: '10' },
      run: (world, { seconds = '10' }) => void (pack(world).ends = now() + Number(seconds)),
    },
  },
})
