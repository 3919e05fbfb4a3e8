import type { Id } from '../../base/types'
import { goodsFields, goodsPage, mallGoodsRow } from '../../domain/goods/product'
import type { SortOrder } from '../../domain/search/sort'
import { shopHeadFields } from '../../domain/shop/marks'
import { read } from '../../platform/calls'
import { amount, flag, id, list, maybe, num, points, record, text, type Clean, type Shape } from '../../platform/clean'
import type { PageFields } from '../../platform/usePagedList'

const pageOf = <Row>(row: Shape<Row>) => record({ lists: list(row), count: num })

// The mall's home

const linkFields = { link_type: num, jump_type: text, extra: text, link: text, bg_image: text }
const advert = record({ ...linkFields, image: text, name: text })
export type MallLink = Clean<typeof advert>

export const getBanners = () => read('vorlix/home/homeBanner', {}, list(advert))
export const getGridEntries = () => read('vorlix/home/typeList', {}, list(advert))
export const getPosters = () => read('vorlix/home/posterData', {}, list(advert))

const flashGoods = record({
  goods_id: id,
  goods_image: text,
  goods_name: text,
  seckill_price: amount,
  goods_min_price: amount,
  seckill_total: num,
  stock: num,
})
export type FlashGoods = Clean<typeof flashGoods>

export const getFlashSale = (page: PageFields) =>
  read('vorlix/home/spikeData', page, record({ end_time_int: num, lists: list(flashGoods), count: num }))
export const getHotGoods = (page: PageFields) => read('vorlix/home/hotGoodsList', page, goodsPage)

// Categories

export interface MallClass {
  id: string
  name: string
  image: string
  /** Of an activity area, which stands among the classes. */
  activity_id: string
  sons: MallClass[]
}
const mallClass: Shape<MallClass> = record({
  id,
  name: text,
  image: text,
  activity_id: id,
  sons: (sons) => list(mallClass)(sons),
})

/** The top categories; with a `pid` the classes below that one, and with "-1" the whole tree. */
export const getClasses = (pid?: Id) => read('vorlix/home/homeClassifyList', pid ? { pid } : {}, list(mallClass))
export const getActivityAreas = () => read('vorlix/Classify/activityArea', {}, list(mallClass))

export const getSubClasses = (classify_id: Id) =>
  read('vorlix/Classify/recommendClassifyList', { classify_id }, pageOf(mallClass))
export const getBestSellers = (classify_id: Id) =>
  read('vorlix/Classify/sellingList', { classify_id }, pageOf(mallGoodsRow))
export const getBrands = (classify_id: Id) =>
  read('vorlix/Classify/brandList', { classify_id }, pageOf(record({ brand_id: id, name: text, image: text })))
export const getClassGoods = (classify_id: Id, page: PageFields) =>
  read('vorlix/Classify/goodsList', { classify_id, ...page }, goodsPage)

// Search

export interface Search {
  search_type: string
  keywords: string
}

/** The ids chosen of each kind, under the names that the request gives them. */
export type Filters = Record<'shop_type' | 'brand_id' | 'origin_id', string[]>
export const noFilters = (): Filters => ({ shop_type: [], brand_id: [], origin_id: [] })

const optionsBy = (key: string) =>
  list((option) => ({ ...record({ name: text })(option), id: record({ [key]: id })(option)[key]! }))
const filterList = record({
  goods_type_list: optionsBy('goods_type'),
  brand_list: optionsBy('brand_id'),
  countries_list: optionsBy('origin_id'),
})
export type FilterList = Clean<typeof filterList>

export const getFilterList = (search: Search) => read('vorlix/search/filterList', search, filterList)

export function searchGoods(fields: Search & PageFields & SortOrder, filters: Filters) {
  const chosen = Object.entries(filters).flatMap(([kind, ids]) => (ids.length ? [[kind, ids.join()]] : []))
  return read('vorlix/search/goodsSearchList', { ...fields, ...Object.fromEntries(chosen) }, goodsPage)
}

// Brands and points

const brand = record({ name: text, image: text, bg_img: text, label_data: text, remark: text, goods_list: goodsPage })
export type Brand = Clean<typeof brand>

function brandWithRows(answer: unknown) {
  const made = brand(answer)
  return { ...made, ...made.goods_list }
}
export const getBrand = (brand_id: Id, fields: PageFields & SortOrder) =>
  read('vorlix/goods/brandDetails', { brand_id, ...fields }, brandWithRows)

/** `field` and `quite` are the server's own, and go back as they came. */
const asItCame: Shape<unknown> = (value) => value
const pointsTab = record({ name: text, field: asItCame, quite: asItCame })
export const getPointsTabs = () => read('vorlix/goods/integralList', {}, list(pointsTab))

const pointsGoods = record({
  id,
  name: text,
  image: text,
  goods_price_integral: points,
  min_price: maybe(amount),
  shop_id: id,
  shop: record(shopHeadFields),
  is_recuperate: flag,
  shop_way: num,
  spec_type: num,
})
export type PointsGoods = Clean<typeof pointsGoods>

export const getPointsGoods = ({ field, quite }: Clean<typeof pointsTab>, page: PageFields, fromHome: boolean) =>
  read(
    'vorlix/goods/integralPreferred',
    {
      field,
      quite,
      ...page,
      ...(fromHome && { scenes: 'home' }),
    },
    record({ data: list(pointsGoods), count: num }),
  )

// Favourites

const favouriteGoods = record({ ...goodsFields, is_valid: flag, is_recuperate: flag, shoptype: num, shop_id: id })
export type FavouriteGoods = Clean<typeof favouriteGoods>

const followedShop = record({
  ...shopHeadFields,
  score: num,
  is_freeze: flag,
  is_run: maybe(num),
  is_recuperation: flag,
})
export type FollowedShop = Clean<typeof followedShop>

export const getFavouriteGoods = (page: PageFields) => read('goods_collect/lists', page, pageOf(favouriteGoods))
export const getFollowedShops = (page: PageFields) => read('shop_follow/lists', page, pageOf(followedShop))
