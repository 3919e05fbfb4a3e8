import type { Id } from '../../base/types'
import { engine, navigateTo } from '../../engine/stack'
import { id, num } from '../../platform/clean'
import { dataOf, loadCode } from '../../platform/request'

/** What goods tell besides in a list that mixes the mall's with those of local merchants. */
export const mixedGoodsFields = {
  /** 1 of a local merchant, any other of the mall. */
  shoptype: num,
  shop_id: id,
  /** Of a merchant's goods: 1 an offer bought alone, 0 goods for the cart. */
  shop_way: num,
  /** 1 one specification, 2 several. */
  spec_type: num,
}
type MixedGoods = { id: Id } & Record<keyof typeof mixedGoodsFields, Id>

/** Opens goods of the mall or, once the merchant is known, of a local merchant. */
export async function openGoods({ id, shoptype, shop_id: shopId, shop_way, spec_type }: MixedGoods): Promise<void> {
  if (Number(shoptype) !== 1) return navigateTo('onlinePages/pages/velmoraShop/detail', { id })
  const from = engine.top
  const [{ getShopInfo }, { useCartStore }, { shopTypeOf }] = await loadCode(
    Promise.all([import('./shop'), import('./cart'), import('./menu')]),
  )
  const shop = await dataOf(getShopInfo(shopId, { loading: true }))
  if (!shop || engine.top !== from) return
  useCartStore(shop.id).saveShopInfoData(shop)
  const shopType = shopTypeOf({ shop_way, spec_type }) ?? 1
  navigateTo('packagePageA/pages/index/card/card_detail', { shopData: { id, shopType, shopId } })
}
