import type { Id } from '../../base/types'
import { amount, id, list, maybe, num, orZero, pointsOrZero, record, text, type Clean } from '../../platform/clean'

export const shopGoodsFields = {
  id,
  /** What is sold where there is one specification. */
  item_id: id,
  shop_id: id,
  name: text,
  gift_integral: pointsOrZero,
  market_price: orZero(amount),
  min_price: maybe(amount),
  /** 1 an offer bought alone, 0 goods for the cart. */
  shop_way: num,
  /** 1 one specification, 2 several. */
  spec_type: num,
}

export const shopGoodsList = list(record({ ...shopGoodsFields, image: text, remark: text }))
export type ShopGoods = Clean<typeof shopGoodsList>[number]

export interface ShopGoodsClass {
  id: string
  name: string
  list: ShopGoods[]
  /** Its goods were refused, so it isn't known to be empty. */
  failed: boolean
}

/** 1 an offer bought alone; goods for the cart with 2 one specification, 3 several. */
export type ShopType = 1 | 2 | 3

export function shopTypeOf({ shop_way, spec_type }: { shop_way: Id; spec_type: Id }): ShopType | undefined {
  if (Number(shop_way) === 1) return 1
  if (Number(shop_way) === 0) return ({ 1: 2, 2: 3 } as const)[Number(spec_type)]
  return undefined
}

/** Opens the page of a merchant's goods, which goes by `id` alone. */
export interface ShopData {
  id: Id
  shopType?: Id
  shopId?: Id
}
