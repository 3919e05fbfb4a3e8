import type { Id } from '../../base/types'
import { readByPost } from '../../platform/calls'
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
import { couponFields } from '../coupon/coupons'

/* The mall's two carts. Every amount in them is the server's. */

export type CartType = 'trade' | 'bonded'

const cartGoods = record({
  /** The row's. */
  id,
  goods_id: id,
  name: text,
  image: text,
  spec_value_str: text,
  price: amount,
  market_price: orZero(amount),
  /** A piece, after reductions. */
  predict_price: amount,
  goods_num: num,
  selected: flag,
  is_seckill: flag,
  seckill_end_times: num,
  give_credit: num,
  /** Of invalid rows: whether the goods are listed, in stock and approved. */
  status: num,
  goodsstock: num,
  audit_status: num,
})
export type CartGoods = Clean<typeof cartGoods>

const cartShop = record({
  shop_id: id,
  shop_name: text,
  logo: text,
  type: num,
  is_selected: flag,
  /** A coupon that is received on the way to the checkout; 0 for none. */
  coupon_id: num,
  /** A held coupon that applies; 0 for none. */
  use_coupon_id: num,
  hascouponcount: num,
  goods_amount: amount,
  discount_amount: orZero(amount),
  shopcredit_discount_amount: orZero(amount),
  shop_total_amount: amount,
  shop_give_credit: pointsOrZero,
  goods: list(cartGoods),
})
export type CartShop = Clean<typeof cartShop>

const cartList = record({
  lists: list(cartShop),
  all_goods_amount: amount,
  discount_amount: orZero(amount),
  credit_discount_amount: orZero(amount),
  total_amount: amount,
  give_credit: pointsOrZero,
})
export type CartList = Clean<typeof cartList>

/** An empty list says something else than none. */
const listOrNone =
  <T>(item: Shape<T>): Shape<T[] | undefined> =>
  (value) =>
    Array.isArray(value) ? list(item)(value) : maybe(list(item))(value)

const cartShopCoupon = record({
  ...couponFields,
  coupon_id: id,
  condition_type_desc: text,
  /** The cart's rows to which it applies. */
  goods: listOrNone(cartGoods),
  select_count: num,
  goods_amount: amount,
  /** What is missing to its threshold. */
  dff_amount: orZero(amount),
})
export type CartShopCoupon = Clean<typeof cartShopCoupon>

export const getOnlineCart = (cartType: CartType) =>
  readByPost(cartType === 'bonded' ? 'cart/taxlists' : 'cart/onlinelists_trade', {}, cartList)

export const getInvalidGoods = (cartType: CartType) =>
  readByPost('cart/invalidcart', { type: cartType === 'bonded' ? '1' : '0' }, list(cartGoods))

/** `unsult` can be received, `sult` are held. */
export const getCartCoupons = (shop_id: Id) =>
  readByPost('cart/shop_coupon', { shop_id }, record({ unsult: list(cartShopCoupon), sult: list(cartShopCoupon) }))

export const selectRows = (cart_id: string, selected: boolean) =>
  change('cart/selected', { cart_id, selected: selected ? '1' : '0' })

export const changeQuantity = (cart_id: Id, goods_num: number) => change('cart/change', { cart_id, goods_num })

export const collectGoods = (goods_id: string) => change('goods_collect/changeStatusBatch', { goods_id })
