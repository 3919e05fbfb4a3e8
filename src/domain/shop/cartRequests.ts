import type { Id } from '../../base/types'
import { readByPost } from '../../platform/calls'
import { change, changeBy } from '../../platform/change'
import { amount, id, list, maybe, num, orZero, pointsOrZero, record, text, type Clean } from '../../platform/clean'
import { myRequest } from '../../platform/request'

const merchantCartRow = record({
  cart_id: id,
  goods_id: id,
  item_id: id,
  num,
  price: amount,
  market_price: orZero(amount),
  image: text,
  goods_name: text,
  spec_value_str: text,
})
export type MerchantCartRow = Clean<typeof merchantCartRow>

export const merchantCart = record({
  cart: list(merchantCartRow),
  /** Goes on to the checkout as it came. */
  usecredit: (value: unknown) => value,
  coupon: maybe(record({ id, money: amount })),
  all_packaging_fee: orZero(amount),
  shipping_price: orZero(amount),
  /** To pay, after reductions. */
  shop_total_amount: amount,
  shop_goods_amount: amount,
  /** The most that points could take off. */
  deduct_price: orZero(amount),
  all_deduct: orZero(amount),
  give_credit: pointsOrZero,
})
export type MerchantCart = Clean<typeof merchantCart>

export const getCart = (shopid: Id) => readByPost('cart/lists', { shopid }, record({ lists: list(merchantCart) }))

export const setQuantity = (item_id: Id, goodsnum: number) =>
  changeBy(myRequest({ url: 'cart/changecart', method: 'POST', data: { item_id, goodsnum }, loading: false }))

/** On top of what the cart holds; the online carts take their items this way too. */
export const addToCart = (item_id: Id, goods_num: number) => change('cart/add', { item_id, goods_num })

export const deleteRows = (cartIds: string) =>
  changeBy(myRequest({ url: 'cart/del', method: 'POST', data: { cart_id: cartIds }, loading: false }))
