import { engine, navigateTo } from '../../engine/stack'
import { dataOf, loadCode } from '../../platform/request'

/** A merchant's row in the lists of `shop/getShopList`. */
export interface Merchant {
  id: number | string
  /** The id that an online shop is opened with. */
  shop_id: number | string
  /** 1 a local merchant, any other an online shop. */
  shoptype: number | string
  /** 1 a recuperation travel shop. */
  is_recuperation: number | string
  name: string
  logo: string
  type_name: string
  goods_list: { name: string; min_price: string; market_price: string }[]
  /** Pay the first, get the second on top. */
  recharge_list: { recharge_amount: string; gift_amount: string; gift_integral?: string }[]
  /** Percent of points given on paying. */
  give_credit_growth: number | string
  receiving_code_give_credit?: number | string
  is_welfare?: number | string
  /** Ways of handing over goods: 1 delivery, 2 pick-up. */
  shop_method: (number | string)[]
  /** In metres. */
  distance: number | string
}

/** Opens a merchant's shop page, as its query `data`. */
export interface ShopPageData {
  shopId: number | string
  /** "order": every entry of `goodList` goes into the cart again. */
  from: 'other' | 'order'
  goodList?: { itemId: number | string; num: number | string }[]
  /** Opened from a scanned code: back leads to the home tab. */
  isScanCode?: boolean
  isRecuperation?: boolean
}

/** Opens a merchant from a list. */
export function offlineShop(
  shop: { id: number | string; is_recuperation?: number | string | null },
  goodList: ShopPageData['goodList'] = [{ itemId: '', num: '' }],
): void {
  const isRecuperation = Number(shop.is_recuperation) === 1
  const data: ShopPageData = { shopId: shop.id, goodList, from: 'other', isRecuperation }
  navigateTo(isRecuperation ? 'page_other/pages/travel/shop_home' : 'packagePageA/pages/index/card/card_list_sj', {
    data,
  })
}

/** Goods in a list that mixes the mall's with those of local merchants. */
export interface MixedGoods {
  id: number | string
  /** 1 of a local merchant, any other of the mall. */
  shoptype: number | string
  shop_id: number | string
  /** Of a merchant's goods: 1 an offer bought alone, 0 goods for the cart. */
  shop_way: number | string
  /** 1 one specification, 2 several. */
  spec_type: number | string
}

/** Opens goods of the mall or, once the merchant is known, of a local merchant. */
export async function openGoods({ id, shoptype, shop_id: shopId, shop_way, spec_type }: MixedGoods): Promise<void> {
  if (Number(shoptype) !== 1) return navigateTo('onlinePages/pages/velmoraShop/detail', { id })
  const from = engine.top
  const [{ getShopInfo }, { useCartStore }, { shopTypeOf }] = await loadCode(
    Promise.all([import('./shop'), import('./cart'), import('./menu')]),
  )
  const shop = await dataOf(getShopInfo(shopId, { loading: true }))
  if (!shop || engine.top !== from) return
  useCartStore().saveShopInfoData(shop)
  const shopType = shopTypeOf({ shop_way, spec_type }) ?? 1
  navigateTo('packagePageA/pages/index/card/card_detail', { shopData: { id, shopType, shopId } })
}
