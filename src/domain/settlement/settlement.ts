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
} from '../../platform/clean'
import { isPositive, toFen } from '../../ui/format'
import { userAddress } from '../user/address'

/* What the server makes of an order and its choices. Local, online and travel orders get the same record. */

const orderGoods = record({
  name: text,
  image: text,
  spec_value: text,
  price: amount,
  market_price: orZero(amount),
  num,
  give_credit: pointsOrZero,
  /** 0 is no limit. */
  max_buy: num,
  shop_cate_name: text,
  is_seckill: flag,
  seckill_end_times: num,
  is_activity: flag,
  activity_icon: text,
  style_color: text,
})
export type OrderGoods = Clean<typeof orderGoods>

const orderCard = record({
  /** The card's number. */
  id,
  /** 0 a member card, 1 a welfare card. */
  card_type: num,
  shop_name: text,
  shop_logo: text,
  balance: amount,
  /** The one that the server recommends. */
  selected: flag,
  /** False where the card can't pay for this order. */
  is_checked: (value) => maybe(num)(value) !== 0,
})
export type OrderCard = Clean<typeof orderCard>

const shopGroup = record({
  shop_id: id,
  shop_name: text,
  logo: text,
  /** 3 a cross-border shop. */
  shoptype: num,
  goods: list(orderGoods),
  total_num: num,
  shop_market_price: orZero(amount),
  all_packaging_fee: orZero(amount),
  shipping_price: orZero(amount),
  city: text,
  district: text,
  address: text,
  mobile: text,
  /** In metres. */
  distance: maybe(num),
  card_list: list(orderCard),
  card_deduction_amount: orZero(amount),
  shopcredit_discount_amount: orZero(amount),
  give_credit: pointsOrZero,
})
export type ShopGroup = Clean<typeof shopGroup>

const orderCouponFields = record({
  id,
  shop_id: id,
  shop_name: text,
  name: text,
  money: amount,
  condition_type_desc: text,
  use_scene_desc: text,
  user_time_desc: text,
  /** The one that the server recommends. */
  selected: flag,
})
/** The server wants the ids of a chosen coupon back just `asSent`. */
const orderCoupon = (asSent: unknown) => ({
  ...orderCouponFields(asSent),
  asSent: (asSent ?? {}) as { id?: unknown; shop_id?: unknown },
})
export type OrderCoupon = Clean<typeof orderCoupon>

const smartCardFields = record({
  id,
  title: text,
  smart_card_balance: amount,
  is_use: flag,
  not_use_smart_msg: text,
  /** Funded in advance: it goes with no platform coupon, member card or points. */
  is_cushion_capital: flag,
})
/** The server wants a chosen card back just `asSent`. */
const smartCard = (asSent: unknown) => ({ ...smartCardFields(asSent), asSent })
export type SmartCard = Clean<typeof smartCard>

/** Travel orders get the id alone. */
const pickedCoupon = (pick: unknown) =>
  record({ coupon_id: id, shop_id: id })(typeof pick === 'object' ? pick : { coupon_id: pick })

export const settlement = record({
  shop: list(shopGroup),
  address: maybe(userAddress),
  goods_amount: amount,
  shipping_price: orZero(amount),
  member_discount_amount: orZero(amount),
  discount_amount: orZero(amount),
  platform_coupon_price: orZero(amount),
  smart_card_deduction_amount: orZero(amount),
  allcrad_discount_amount: orZero(amount),
  credit_discount_amount: orZero(amount),
  /** Left to pay. */
  total_amount: amount,
  give_credit: pointsOrZero,
  /** The points that are spent. */
  usecredit: pointsOrZero,
  max_credit: pointsOrZero,
  all_shop_credit: pointsOrZero,
  /** Ids of the buyer's shop coupons, joined by commas. */
  couponlist: (ids) => (Array.isArray(ids) ? list(id)(ids).join() : text(ids)),
  platform_coupon: record({ sult: list(orderCoupon), unsult: list(orderCoupon) }),
  smart_card_lists: list(smartCard),
  smart_card_bablance: orZero(amount),
  /** The deductions that the server picked, when it was asked to. */
  postparms: maybe(
    record({
      coupon_id: list(pickedCoupon),
      postcard: list(record({ card_no: id, shop_id: id })),
      platform_coupon_id: id,
      smart_card: record({ id }),
    }),
  ),
  /** Not 0 where customs want the buyer's real name. */
  is_use_card: num,
  is_use_card_url: flag,
  id_card_name: text,
  id_card_num: text,
  face_url: text,
  back_url: text,
})
export type Settlement = Clean<typeof settlement>

const couponsByShop = record({
  /** How many are in use, and what they take off. */
  use_count: num,
  dis_amount: orZero(amount),
  shop: list(record({ couponlist: list(orderCoupon), un_couponlist: list(orderCoupon) })),
})

/** The shop coupons of `order/orderCouponlist`, all shops together. */
export function shopCoupons(answer: unknown) {
  const { shop, use_count, dis_amount } = couponsByShop(answer)
  return {
    use_count,
    dis_amount,
    usable: shop.flatMap((one) => one.couponlist),
    unusable: shop.flatMap((one) => one.un_couponlist),
  }
}
export type ShopCoupons = Clean<typeof shopCoupons>

export const submittedOrder = record({ order_id: id, type: text })

/** What the submit bar says: an order that member cards pay in full shows their part. */
export function payable({
  total_amount,
  allcrad_discount_amount,
}: Pick<Settlement, 'total_amount' | 'allcrad_discount_amount'>) {
  return !isPositive(total_amount) && isPositive(allcrad_discount_amount)
    ? { payWayText: '会员卡支付', payNumber: allcrad_discount_amount }
    : { payWayText: '确认支付', payNumber: total_amount }
}

/** What the buyer parts with, purse by purse. */
export const charges = (priced: Settlement): number[] =>
  [
    priced.total_amount,
    priced.allcrad_discount_amount,
    priced.smart_card_deduction_amount,
    priced.credit_discount_amount,
  ].map(toFen)
