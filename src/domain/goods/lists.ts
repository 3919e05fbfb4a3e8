import type { Id } from '../../base/types'
import { id, list, maybe, num, record, text } from '../../platform/clean'
import { myRequest } from '../../platform/request'
import type { PageFields } from '../../platform/usePagedList'
import { goodsFields, goodsPage } from './product'

/** Suggestions may come without their stock, and aren't sold out for that. */
const suggestion = record({ ...goodsFields, stock: (stock) => maybe(num)(stock) ?? 1 })

export const getGuessLikeGoods = (page: PageFields) =>
  myRequest({
    url: 'vorlix/Search/guessLikeGoods',
    data: page,
    as: record({ lists: list(suggestion), count: num }),
    loading: false,
  })

/** Narrows a shop's goods to a text, one of its categories, or a board such as "is_hot". */
export interface ShopGoodsFilter {
  keywords?: string
  shop_cate_id?: Id
  type?: string
}

export const getShopGoods = (data: PageFields & ShopGoodsFilter & { shop_id?: Id; field?: string; sort?: string }) =>
  myRequest({ url: 'vorlix/shop/shopGoodsSetList', data: { ...data }, as: goodsPage, loading: false })

export const getColumns = () =>
  myRequest({ url: 'vorlix/home/columnList', as: list(record({ id, name: text })), loading: false })

export const getColumnGoods = (column_id: Id, page: PageFields) =>
  myRequest({ url: 'vorlix/home/columnGoodsList', data: { column_id, ...page }, as: goodsPage, loading: false })
