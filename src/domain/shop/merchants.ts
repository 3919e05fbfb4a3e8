import { navigateTo } from '../../engine/stack'
import {
  amount,
  id,
  list,
  maybe,
  num,
  orZero,
  pointsOrZero,
  record,
  text,
  type Clean,
  type Shape,
} from '../../platform/clean'

/** Service codes, which come as a list or joined by commas: 1 delivery, 2 pick-up, 3 in the shop. */
export const services: Shape<number[]> = (value) => list(num)(Array.isArray(value) ? value : text(value).split(','))

export const shopLinkFields = {
  id,
  logo: text,
  /** 1 a local merchant, any other an online shop. */
  shoptype: num,
  /** 1 a recuperation travel shop. */
  is_recuperation: num,
}

/** A merchant in a list; to be spread into the shape of a row that tells more. */
export const merchantFields = {
  ...shopLinkFields,
  /** The id that the home page opens an online shop with. */
  shop_id: id,
  name: text,
  type_name: text,
  /** In metres; "" where it isn't known. */
  distance: text,
  shop_method: services,
  goods_list: list(record({ name: text, min_price: maybe(amount), market_price: orZero(amount) })),
  /** Pay the first, get the second on top. */
  recharge_list: list(
    record({ recharge_amount: amount, gift_amount: orZero(amount), gift_integral: pointsOrZero, explain_one: text }),
  ),
  /** Percent of points given on paying. */
  give_credit_growth: num,
  receiving_code_give_credit: maybe(num),
  is_welfare: maybe(num),
}
export const merchant = record(merchantFields)
export type Merchant = Clean<typeof merchant>

/** Opens a merchant's shop page, as its query `data`. */
export interface ShopPageData {
  shopId: number | string
  /** "order": every entry of `goodList` goes into the cart again. */
  from: 'other' | 'order'
  goodList?: { itemId: number | string; num: number | string }[]
  /** Reached through a scanned code. It changes nothing here; back from an online shop then leads to the home tab. */
  isScanCode?: boolean
  isRecuperation?: boolean
}

/** Opens a local merchant or travel shop, or with `redirectTo` in the place of the page on screen. */
export function offlineShop(
  shop: { id: number | string; is_recuperation?: number | string | boolean | null },
  open = navigateTo,
): void {
  const isRecuperation = Number(shop.is_recuperation) === 1
  const data: ShopPageData = { shopId: shop.id, goodList: [], from: 'other', isRecuperation }
  open(isRecuperation ? 'page_other/pages/travel/shop_home' : 'packagePageA/pages/index/card/card_list_sj', { data })
}
