import type { Id } from '../../base/types'
import { mallGoodsRow } from '../../domain/goods/product'
import type { Order } from '../../domain/search/sort'
import { merchantFields } from '../../domain/shop/merchants'
import type { ShopListFields } from '../../domain/shop/shopList'
import { amount, id, list, num, record, text, type Clean } from '../../platform/clean'
import { myRequest } from '../../platform/request'
import type { PageFields } from '../../platform/usePagedList'

const searchClass = record({ channel_code: text, class_name: text })
export type SearchClass = Clean<typeof searchClass>

export const getSearchClasses = () =>
  myRequest({ url: 'search/searchClassify', data: { type: 1 }, loading: false, as: list(searchClass) })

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
  myRequest({
    url: 'shop/getShopListInquireNews',
    data: { shop_cate_id: '', distance_range: '', ...fields },
    loading: false,
    as: merchants,
  })

export const getRecommendedMerchants = (data: PageFields & { adcode: string }) =>
  myRequest({ url: 'search/recommendShopList', data, loading: false, as: merchants })

export const getMatchingGoods = (shop_id: Id, keywords: string) =>
  myRequest({
    url: 'shop/getShopGoodsInquireNews',
    data: { shop_id, keywords },
    loading: false,
    as: list(record({ image: text, name: text })),
  })

/** This one list has names of its own for two fields. */
function foundGoods(value: unknown) {
  const row = record({ goods_id: id, goods_name: text })(value)
  return mallGoodsRow({ ...row, id: row.goods_id, name: row.goods_name })
}

export const searchMallGoods = (data: Order & PageFields & { keywords: string; channel_code: string }) =>
  myRequest({ url: 'search/vorlixShopSearch', method: 'POST', data: { ...data }, loading: false, as: list(foundGoods) })

const foundShop = record({
  ...merchantFields,
  coupon_list: list(record({ condition_type: num, money: amount, condition_type_desc: text })),
  goods_list: list(record({ id, name: text, image: text, min_price: amount, market_price: amount })),
})
export type FoundShop = Clean<typeof foundShop>

export const searchOnlineShops = (data: PageFields & { keywords: string }) =>
  myRequest({ url: 'vorlix/Search/shopSearchList', data, loading: false, as: list(foundShop) })
