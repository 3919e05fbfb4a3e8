import type { Id } from '../../base/types'
import { amount, id, list, maybe, num, record, text, type Clean } from '../../platform/clean'
import { myRequest } from '../../platform/request'

const merchantCartRow = record({
  cart_id: id,
  goods_id: id,
  item_id: id,
  num,
  price: amount,
  market_price: amount,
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
  all_packaging_fee: amount,
  shipping_price: amount,
  /** To pay, after reductions. */
  shop_total_amount: amount,
  shop_goods_amount: amount,
  /** The most that points could take off. */
  deduct_price: amount,
  all_deduct: amount,
  give_credit: amount,
})
export type MerchantCart = Clean<typeof merchantCart>

const post = { method: 'POST', loading: false } as const

export const getCart = (shopid: Id) =>
  myRequest({ ...post, url: 'cart/lists', data: { shopid }, as: record({ lists: list(merchantCart) }) })

export const setQuantity = (item_id: Id, goodsnum: number) =>
  myRequest({ ...post, url: 'cart/changecart', data: { item_id, goodsnum } })

/** On top of what the cart holds; the online carts take their items this way too. */
export const addToCart = (item_id: Id, goods_num: number) =>
  myRequest({ url: 'cart/add', method: 'POST', data: { item_id, goods_num } })

export const deleteRows = (cartIds: string) => myRequest({ ...post, url: 'cart/del', data: { cart_id: cartIds } })
