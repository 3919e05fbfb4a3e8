import type { Id } from '../../base/types'
import { mallGoodsRow } from '../../domain/goods/product'
import type { SortOrder } from '../../domain/search/sort'
import { merchantFields } from '../../domain/shop/merchants'
import type { ShopListFields } from '../../domain/shop/shopList'
import { read, readByPost } from '../../platform/calls'
import { amount, id, list, maybe, num, orZero, record, text, type Clean } from '../../platform/clean'
import type { PageFields } from '../../platform/usePagedList'

const searchClass = record({ channel_code: text, class_name: text })
export type SearchClass = Clean<typeof searchClass>

export const getSearchClasses = () => read('search/searchClassify', { type: 1 }, list(searchClass))

const foundMerchant = record({
  ...merchantFields,
  /** Says why it was found, in the place of its offers. */
  search_desc: text,
  /** Some of its goods match the word. */
  is_goods: (value) => value === true || num(value) !== 0,
})
export type FoundMerchant = Clean<typeof foundMerchant>
const merchants = record({ list: list(foundMerchant) })

export const searchMerchants = (fields: ShopListFields & PageFields) =>
  read('shop/getShopListInquireNews', { shop_cate_id: '', distance_range: '', ...fields }, merchants)

export const getRecommendedMerchants = (data: PageFields & { adcode: string }) =>
  read('search/recommendShopList', data, merchants)

export const getMatchingGoods = (shop_id: Id, keywords: string) =>
  read('shop/getShopGoodsInquireNews', { shop_id, keywords }, list(record({ image: text, name: text })))

/** This one list has names of its own for two fields. */
function foundGoods(value: unknown) {
  const row = record({ goods_id: id, goods_name: text })(value)
  return mallGoodsRow({ ...row, id: row.goods_id, name: row.goods_name })
}

export const searchMallGoods = (data: SortOrder & PageFields & { keywords: string; channel_code: string }) =>
  readByPost('search/vorlixShopSearch', data, list(foundGoods))

const foundShop = record({
  ...merchantFields,
  coupon_list: list(record({ condition_type: num, money: amount, condition_type_desc: text })),
  goods_list: list(record({ id, name: text, image: text, min_price: maybe(amount), market_price: orZero(amount) })),
})
export type FoundShop = Clean<typeof foundShop>

export const searchOnlineShops = (data: PageFields & { keywords: string }) =>
  read('vorlix/Search/shopSearchList', data, list(foundShop))
