import { barPicture, qrPicture } from '../draw/codes'
import { records, type Person, type World } from '../kit'
import { isBare } from './menus'
import { day, now } from './money'
import { shopSummary } from './onlineShops'
import { people } from './people'
import { shopOf, shops } from './shops'

/* Coupons and vouchers: those on offer, and the copies that people hold. Amounts are yuan, times Unix seconds. */

export interface Coupon {
  id: number
  name: string
  /** 0 the platform's own. */
  shop_id: number
  /** Where it applies: 0 everywhere, 1 in the online mall, 2 at local merchants. */
  shop_type: 0 | 1 | 2
  /** 0 a coupon, 1 a voucher, which is bought for `buy_money`. */
  data_type: 0 | 1
  /** 1 in orders, 2 at the counter. */
  how_to_use: 1 | 2
  money: number
  /** The least order; 0 for any. */
  condition_money: number
  buy_money: number
  /** 1 without limit, 2 `get_num` a person, 3 `get_num` a day. */
  get_num_type: 1 | 2 | 3
  get_num: number
  /** How long a copy lasts. */
  days: number
  /** Not in a shop's lists: it comes with the even or the odd slots of the rush, with a code or with a pack. */
  givenBy?: 'even' | 'odd' | 'code' | 'pack'
  /** Copies left, where there are only so many. */
  remaining?: number
  /** Its page lists the shops and goods where it counts. */
  narrowed?: boolean
}

export interface HeldCoupon {
  id: number
  person: number
  coupon: Coupon
  /** What the till scans. */
  code: string
  received: number
  expires: number
  /** 0 while it is unused. */
  used: number
  /** A voucher whose price was given back is nobody's any more. */
  refunded?: boolean
}

const usual = { data_type: 0, how_to_use: 1, buy_money: 0, get_num_type: 2, get_num: 1, days: 30 } as const
type Particulars = Pick<Coupon, 'name' | 'money' | 'condition_money'> & Partial<Coupon>

const issue = (shop_id: number, shop_type: Coupon['shop_type'], offers: Particulars[]): Coupon[] =>
  offers.map((offer, at) => ({ ...usual, id: shop_id * 10 + at + 1, shop_id, shop_type, ...offer }))

export const packGift = 1019

/** A shop's coupons have its id and one more digit. */
export const coupons = records<Coupon[]>((world) => [
  ...issue(0, 0, [
    { name: '平台通用券', money: 3, condition_money: 30 },
    { name: '周边好店券', money: 8, condition_money: 80, shop_type: 2, narrowed: true },
    { name: '商城满减券', money: 15, condition_money: 129, shop_type: 1, narrowed: true },
    { name: '商城每日红包', money: 2, condition_money: 0, shop_type: 1, get_num_type: 3, days: 2 },
    { name: '整点商城券', money: 20, condition_money: 159, shop_type: 1, givenBy: 'even', remaining: 200 },
    { name: '整点好店券', money: 12, condition_money: 88, shop_type: 2, givenBy: 'even', remaining: 200 },
    { name: '整点神券', money: 50, condition_money: 199, givenBy: 'even', remaining: 0 },
    { name: '整点红包', money: 6, condition_money: 0, givenBy: 'even', remaining: 500 },
    { name: '整点大额券', money: 40, condition_money: 299, shop_type: 1, givenBy: 'odd', remaining: 100 },
    { name: '整点通用券', money: 10, condition_money: 69, givenBy: 'odd', remaining: 300 },
    { name: '新春礼遇券', money: 25, condition_money: 100, givenBy: 'code' },
  ]),
  ...shops(world)
    .filter((shop) => !isBare(shop))
    .flatMap((shop) =>
      issue(shop.id, 2, [
        { name: '新客立减券', money: 5, condition_money: 30 },
        { name: '每日小红包', money: 2, condition_money: 0, get_num_type: 3, days: 2 },
        { name: '到店满减券', money: 10, condition_money: 100, how_to_use: 2, get_num_type: 1 },
        { name: '50元代金券', money: 50, condition_money: 0, data_type: 1, how_to_use: 2, buy_money: 45, get_num: 5 },
      ]),
    ),
  ...Array.from({ length: 12 }, (_, at) => 9001 + at).flatMap((shop) =>
    issue(shop, 1, [
      { name: '店铺新客券', money: 5, condition_money: 0 },
      { name: '店铺满减券', money: 10, condition_money: 99, get_num: 2 },
      { name: '大额满减券', money: 30, condition_money: 259, get_num_type: 3 },
    ]),
  ),
  {
    ...usual,
    id: 90_019,
    shop_id: 9001,
    shop_type: 1,
    name: '周年庆大额券',
    money: 80,
    condition_money: 399,
    remaining: 0,
  },
  {
    ...usual,
    id: packGift,
    shop_id: 101,
    shop_type: 2,
    name: '免费领鲜肉小笼包',
    money: 15.5,
    condition_money: 0,
    how_to_use: 2,
    givenBy: 'pack',
  },
])

export const couponOf = (world: World, id: unknown): Coupon | undefined =>
  coupons(world).find((coupon) => coupon.id === Number(id))

export const shopCoupons = (world: World, shopId: unknown): Coupon[] =>
  coupons(world).filter(
    (coupon) => coupon.shop_id && coupon.shop_id === Number(shopId) && !coupon.givenBy && coupon.remaining !== 0,
  )

/** Whether a coupon counts in this shop, whatever the amount. */
export const appliesAt = (world: World, coupon: Coupon, shopId: unknown): boolean =>
  coupon.shop_id
    ? coupon.shop_id === Number(shopId)
    : [0, shopOf(world, shopId)?.shoptype === 1 ? 2 : 1].includes(coupon.shop_type)

/** On which side a platform coupon is narrowed to some shops and goods. */
export const scenesOf = ({ narrowed, shop_type }: Coupon) => ({
  offline_scenes: Number(!!narrowed && shop_type === 2),
  online_scenes: Number(!!narrowed && shop_type === 1),
})

function copy(id: number, person: Person, coupon: Coupon, received = now()): HeldCoupon {
  const code = String(880_000_000_000 + id * 7919)
  return { id, person: person.id, coupon, code, received, expires: received + coupon.days * day, used: 0 }
}

/** Every copy that anybody has got. */
export const heldCoupons = records<HeldCoupon[]>((world) => {
  const first = people(world)[0]!
  const got = (id: number, daysAgo: number, used = 0) => ({ id, daysAgo, used })
  return [
    ...[1, 3, 1013, 1041, 90012].map((id) => got(id, 3)),
    got(1141, 28),
    got(1014, 5),
    got(1044, 9),
    got(1021, 12, now() - 10 * day),
    got(1024, 20, now() - 6 * day),
    got(1012, 8),
    got(1034, 45),
  ].map(({ id, daysAgo, used }, at) => ({
    ...copy(7001 + at, first, couponOf(world, id)!, now() - daysAgo * day),
    used,
  }))
})

export type HeldState = 'valid' | 'used' | 'expired'
export const stateOf = (held: HeldCoupon): HeldState =>
  held.used ? 'used' : held.expires < now() ? 'expired' : 'valid'

export const heldBy = (world: World, person: Person | undefined, state?: HeldState): HeldCoupon[] =>
  heldCoupons(world).filter(
    (held) => held.person === person?.id && !held.refunded && (!state || stateOf(held) === state),
  )

/** Hands over a copy, whatever the limits say. */
export function giveCoupon(world: World, person: Person, coupon: Coupon): HeldCoupon {
  const held = copy(7001 + heldCoupons(world).length, person, coupon)
  heldCoupons(world).push(held)
  return held
}

export const spendCoupon = (held: HeldCoupon): void => void (held.used = now())
export const returnCoupon = (held: HeldCoupon): void => void (held.used = 0)

const conditionText = ({ condition_money }: Coupon): string =>
  condition_money ? `满${condition_money}元可用` : '无门槛'

const dateText = (seconds: number) => new Date(seconds * 1000).toLocaleDateString('sv').replaceAll('-', '.')

/** A coupon as the server's lists send it, with this person's counts. */
export function couponRow(world: World, coupon: Coupon, person: Person | undefined) {
  const { days, givenBy: _, narrowed: __, ...fields } = coupon
  const mine = heldBy(world, person).filter((held) => held.coupon === coupon)
  const today = mine.filter((held) => dateText(held.received) === dateText(now()))
  const counted = { 1: -Infinity, 2: mine.length, 3: today.length }[coupon.get_num_type]
  const unused = mine.filter((held) => stateOf(held) === 'valid')
  return {
    ...fields,
    ...scenesOf(coupon),
    money: String(coupon.money),
    buy_money: coupon.buy_money.toFixed(2),
    condition_type: coupon.condition_money ? 2 : 1,
    condition_money: String(coupon.condition_money),
    condition_type_desc: conditionText(coupon),
    use_scene_desc: coupon.shop_id ? '全店通用' : ['全平台通用', '线上商城通用', '周边商家通用'][coupon.shop_type]!,
    user_time_desc: `${coupon.data_type ? '购买' : '领取'}后${days}天内有效`,
    send_total_type: coupon.remaining === undefined ? 1 : 2,
    is_get: mine.length ? 1 : 0,
    is_get_num: mine.length,
    /** Copies that are used up or have run out. */
    is_receive_num: mine.length - unused.length,
    today_num: today.length,
    // The next copy of a coupon comes only when the last one is gone.
    is_receive: counted < coupon.get_num && (coupon.data_type || !unused.length) ? 1 : 0,
  }
}

/** A held copy as the server's lists send it: `id` is the copy's own. */
export const heldRow = (world: World, held: HeldCoupon) => ({
  ...couponRow(world, held.coupon, undefined),
  id: held.id,
  coupon_id: held.coupon.id,
  user_time_desc: `${dateText(held.received)}-${dateText(held.expires)}`,
  expiring_time: Math.max(0, held.expires - now()),
})

/** A coupon as its own page gets it; with a copy, the dates are that one's. */
export function couponTerms(world: World, coupon: Coupon, person: Person | undefined, held?: HeldCoupon) {
  const row = couponRow(world, coupon, person)
  const rules = coupon.data_type
    ? ['到店结账时出示券码，每张券码限用一次', '不兑现、不找零', '未使用的券码可随时申请退款']
    : ['每笔订单限用一张，不与同类优惠券叠加', '不兑现、不找零，过期作废']
  return {
    ...row,
    shop: coupon.shop_id ? shopSummary(world, coupon.shop_id) : {},
    is_hotel: 0,
    weeks_use: '周一至周日',
    use_goods_desc: '，特价商品除外',
    coupon_title: row.use_scene_desc,
    user_time_desc_one: held ? `有效期至 ${dateText(held.expires)}` : row.user_time_desc,
    user_time_desc_two: held ? heldRow(world, held).user_time_desc : row.user_time_desc,
    shop_use_time: coupon.how_to_use === 2 ? '10:00-21:30' : '0-0',
    explain: rules.map((rule, at) => `${at + 1}. ${rule}`).join('\n'),
  }
}

/** The codes that a phone showed last, and the scans whose news no phone has signed for yet. */
export const counter = records(() => ({ shown: [] as HeldCoupon[], unsigned: [] as HeldCoupon[] }))

export const codeRow = (world: World, held: HeldCoupon) => ({
  coupon_code: held.code,
  qrcode: qrPicture(world, held.code),
  barcode: barPicture(world, held.code),
  status: held.refunded ? 3 : { valid: 0, used: 1, expired: 2 }[stateOf(held)],
})
