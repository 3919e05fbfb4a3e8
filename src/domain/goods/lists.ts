import type { Id } from '../../base/types'
import { read } from '../../platform/calls'
import { id, list, maybe, num, record, text } from '../../platform/clean'
import type { PageFields } from '../../platform/usePagedList'
import { goodsFields, goodsPage } from './product'

/** Suggestions may come without their stock, and aren't sold out for that. */
const suggestion = record({ ...goodsFields, stock: (stock) => maybe(num)(stock) ?? 1 })

export const getGuessLikeGoods = (page: PageFields) =>
  read('vorlix/Search/guessLikeGoods', page, record({ lists: list(suggestion), count: num }))

/** Narrows a shop's goods to a text, one of its categories, or a board such as "is_hot". */
export interface ShopGoodsFilter {
  keywords?: string
  shop_cate_id?: Id
  type?: string
}

export const getShopGoods = (data: PageFields & ShopGoodsFilter & { shop_id?: Id; field?: string; sort?: string }) =>
  read('vorlix/shop/shopGoodsSetList', data, goodsPage)

export const getColumns = () => read('vorlix/home/columnList', {}, list(record({ id, name: text })))

export const getColumnGoods = (column_id: Id, page: PageFields) =>
  read('vorlix/home/columnGoodsList', { column_id, ...page }, goodsPage)
