import type { Id } from '../../base/types'
import { goodsFields, goodsPage, mallGoodsRow } from '../../domain/goods/product'
import type { Order } from '../../domain/search/sort'
import { shopHeadFields } from '../../domain/shop/marks'
import { amount, flag, id, list, maybe, num, record, text, type Clean, type Shape } from '../../platform/clean'
import { myRequest } from '../../platform/request'
import type { PageFields } from '../../platform/usePagedList'

/** Every page of the mall shows its own wait. */
const get = <T>(url: string, as: Shape<T>, data: object = {}) =>
  myRequest({ url, data: { ...data }, as, loading: false })

const pageOf = <Row>(row: Shape<Row>) => record({ lists: list(row), count: num })

// The mall's home

const linkFields = { link_type: num, jump_type: text, extra: text, link: text, bg_image: text }
const advert = record({ ...linkFields, image: text, name: text })
export type MallLink = Clean<typeof advert>

export const getBanners = () => get('vorlix/home/homeBanner', list(advert))
export const getGridEntries = () => get('vorlix/home/typeList', list(advert))
export const getPosters = () => get('vorlix/home/posterData', list(advert))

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
  get('vorlix/home/spikeData', record({ end_time_int: num, lists: list(flashGoods), count: num }), page)
export const getHotGoods = (page: PageFields) => get('vorlix/home/hotGoodsList', goodsPage, page)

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
export const getClasses = (pid?: Id) => get('vorlix/home/homeClassifyList', list(mallClass), pid ? { pid } : {})
export const getActivityAreas = () => get('vorlix/Classify/activityArea', list(mallClass))

export const getSubClasses = (classify_id: Id) =>
  get('vorlix/Classify/recommendClassifyList', pageOf(mallClass), { classify_id })
export const getBestSellers = (classify_id: Id) =>
  get('vorlix/Classify/sellingList', pageOf(mallGoodsRow), { classify_id })
export const getBrands = (classify_id: Id) =>
  get('vorlix/Classify/brandList', pageOf(record({ brand_id: id, name: text, image: text })), { classify_id })
export const getClassGoods = (classify_id: Id, page: PageFields) =>
  get('vorlix/Classify/goodsList', goodsPage, { classify_id, ...page })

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

export const getFilterList = (search: Search) => get('vorlix/search/filterList', filterList, search)

export function searchGoods(fields: Search & PageFields & Order, filters: Filters) {
  const chosen = Object.entries(filters).flatMap(([kind, ids]) => (ids.length ? [[kind, ids.join()]] : []))
  return get('vorlix/search/goodsSearchList', goodsPage, { ...fields, ...Object.fromEntries(chosen) })
}

// Brands and points

const brand = record({ name: text, image: text, bg_img: text, label_data: text, remark: text, goods_list: goodsPage })
export type Brand = Clean<typeof brand>

function brandWithRows(answer: unknown) {
  const made = brand(answer)
  return { ...made, ...made.goods_list }
}
export const getBrand = (brand_id: Id, fields: PageFields & Order) =>
  get('vorlix/goods/brandDetails', brandWithRows, { brand_id, ...fields })

/** `field` and `quite` are the server's own, and go back as they came. */
const asItCame: Shape<unknown> = (value) => value
const pointsTab = record({ name: text, field: asItCame, quite: asItCame })
export const getPointsTabs = () => get('vorlix/goods/integralList', list(pointsTab))

const pointsGoods = record({
  id,
  name: text,
  image: text,
  goods_price_integral: amount,
  min_price: amount,
  shop_id: id,
  shop: record(shopHeadFields),
  is_recuperate: flag,
  shop_way: num,
  spec_type: num,
})
export type PointsGoods = Clean<typeof pointsGoods>

export const getPointsGoods = ({ field, quite }: Clean<typeof pointsTab>, page: PageFields, fromHome: boolean) =>
  get('vorlix/goods/integralPreferred', record({ data: list(pointsGoods), count: num }), {
    field,
    quite,
    ...page,
    ...(fromHome && { scenes: 'home' }),
  })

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

export const getFavouriteGoods = (page: PageFields) => get('goods_collect/lists', pageOf(favouriteGoods), page)
export const getFollowedShops = (page: PageFields) => get('shop_follow/lists', pageOf(followedShop), page)
