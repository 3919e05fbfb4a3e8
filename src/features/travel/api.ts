import type { Id } from '../../base/types'
import type { Position } from '../../device'
import { mallGoodsRow } from '../../domain/goods/product'
import { read } from '../../platform/calls'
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
import type { PageFields } from '../../platform/usePagedList'

const tags = list(record({ id, name: text }))
export type Tag = Clean<typeof tags>[number]

const channel = record({
  channel_data: record({ name: text, bg_image: text }),
  /** A category's picture stands in the place of its name. */
  lists: list(record({ id, name: text, bg_image: text })),
})
export type Channel = Clean<typeof channel>

const travelShop = record({
  id,
  name: text,
  cover_image: text,
  logo: text,
  /** In metres. */
  distance: num,
  type_name: text,
  is_recommend: flag,
  /** Its cheapest goods. */
  goods_info: maybe(record({ min_price: maybe(amount), market_price: orZero(amount), gift_integral: pointsOrZero })),
})
export type TravelShop = Clean<typeof travelShop>

type Search = PageFields & { keywords: string }

export const getChannel = () => read('goods_category/recuperationClassList', {}, channel)

export const getTrips = (data: Search & { second_cate_id: Id }) =>
  read('goods_category/recuperationClassGoodsList', data, list(mallGoodsRow))

export const getShopTags = () => read('shop/getTravelShopClass', {}, tags)

export const getTravelShops = (data: Search & Position & { field: string; category_id?: Id }) =>
  read('shop/getTravelShopLists', data, record({ list: list(travelShop), count: num }))

export const getShopClasses = (shop_id: Id) => read('shop/shopClassLists', { shop_id }, tags)

/** The category -1 is all of them. */
export const getGoodsOfShop = (
  data: Search & { shop_id: Id; shop_cate_id?: Id; system_info?: string; system_code?: string },
) => read('shop/shopGoodsLists', data, list(mallGoodsRow))
