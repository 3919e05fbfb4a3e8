import type { Id } from '../../base/types'
import { getPlatformCoupons, getShopCoupons, type CouponOffer } from '../../domain/coupon/coupons'
import { shopGoodsFields, shopGoodsList, type ShopGoodsClass } from '../../domain/shop/menu'
import { getShopInfo, openingHours, type ShopInfo } from '../../domain/shop/shop'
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
import { dataOf, type ApiResult } from '../../platform/request'

/** The classes with their goods, asked for side by side. A class that is refused fails alone. */
export async function getMenu(shop_id: Id): Promise<ApiResult<ShopGoodsClass[]>> {
  const classes = await read('shop/shopProductListClass', { shop_id }, list(record({ id, name: text })))
  const filled = classes.data.map(async (one) => {
    const data = { shop_id, shop_cate_id: one.id }
    const goods = await dataOf(read('shop/shopProductListNew', data, shopGoodsList))
    return { ...one, list: goods ?? [], failed: !goods }
  })
  return { ...classes, data: await Promise.all(filled) }
}

/** The shop's own, those for orders first, then the platform's. */
export async function getOffers(shop: ShopInfo): Promise<ApiResult<CouponOffer[]>> {
  const own = shop.is_coupon ? await getShopCoupons(shop.id) : undefined
  const lists = own?.data.lists.toSorted((a, b) => a.how_to_use - b.how_to_use || a.data_type - b.data_type) ?? []
  if (own && !lists.length) return { ...own, data: [] }
  // The shop's own are worth showing without the platform's.
  const platform = await dataOf(getPlatformCoupons(shop.id)).catch(() => undefined)
  return { code: 1, msg: '', data: [...lists, ...(platform?.lists ?? [])] }
}

const goodsDetail = record({
  ...shopGoodsFields,
  shop: record({ id, name: text, other: maybe(openingHours) }),
  /** A video has the type "video", and `uri` is its cover. */
  goods_image: list(record({ type: text, uri: text, video: text })),
  is_collect: flag,
  sales_sum: num,
  packaging_fee: orZero(amount),
  /** The points that would pay all of it. */
  credit_discount_total: pointsOrZero,
  content: text,
  copywriting: text,
  use_explain: text,
})
export type GoodsDetail = Clean<typeof goodsDetail>

export interface Offer {
  goods: GoodsDetail
  shop: ShopInfo
}

/** Goods, and the shop that sells them. */
export async function getOffer(goods_id: Id): Promise<ApiResult<Offer | undefined>> {
  const goods = await read('goods/getGoodsDetail', { goods_id }, goodsDetail)
  if (goods.code !== 1 || goods.none) return { ...goods, data: undefined }
  const shop = await getShopInfo(goods.data.shop.id || goods.data.shop_id)
  return { ...shop, data: { goods: goods.data, shop: shop.data } }
}
