import type { Id } from '../../../base/types'
import { couponGoods } from '../../../domain/goods/gathering'
import { regionTree } from '../../../domain/place/regions'
import { merchantFields } from '../../../domain/shop/merchants'
import { read } from '../../../platform/calls'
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
} from '../../../platform/clean'
import type { PageFields } from '../../../platform/usePagedList'
import { category } from '../categories'
import type { Side } from './sides'

/** The coupon lists count their pages by names of their own. */
const paging = ({ page_no, page_size }: PageFields) => ({ page: page_no, limit: page_size })

export const getCouponRegions = (coupon_id: Id) => read('coupon/shopDevRegion', { coupon_id }, regionTree)

export const getShopCategories = (coupon_id: Id, shop_type: Side) =>
  read('shop/shopCategory', { city_code: '', coupon_id, shop_type }, list(category))

/** `lag` is the longitude. */
type ShopFields = Record<'coupon_id' | 'lag' | 'lat' | 'cid' | 'province_id' | 'city_id', Id> & { shop_type: Side }

export const getCouponShops = (page: PageFields, fields: ShopFields) =>
  read('coupon/couponShopLists', { ...fields, ...paging(page) }, list(record({ ...merchantFields, goods_count: num })))

export const getGoodsCategories = (coupon_id: Id) =>
  read('coupon/goodsCategory', { coupon_id, shop_type: 'offline' }, list(category))

const goodsFields = { id, name: text, image: text, min_price: maybe(amount) }
const offlineGoods = record({
  ...goodsFields,
  shop_id: id,
  remark: text,
  market_price: orZero(amount),
  gift_integral: pointsOrZero,
  is_recuperate: flag,
})
export type OfflineGoods = Clean<typeof offlineGoods>

export const getOfflineGoods = (page: PageFields, fields: { coupon_id: Id; first_cate_id?: Id }) =>
  read('coupon/couponGoodsLists', { ...fields, shop_type: 'offline', ...paging(page) }, list(offlineGoods))

export const getOnlineGoods = (page: PageFields, coupon_id: Id) =>
  read('coupon/couponGoodsLists', { coupon_id, shop_type: 'online', ...paging(page) }, couponGoods)
