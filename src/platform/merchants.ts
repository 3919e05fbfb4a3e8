import { navigateTo } from '../engine/stack'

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
export function offlineShop(shop: { id: number | string; is_recuperation?: number | string | null }): void {
  const isRecuperation = Number(shop.is_recuperation) === 1
  const data: ShopPageData = { shopId: shop.id, goodList: [{ itemId: '', num: '' }], from: 'other', isRecuperation }
  navigateTo(isRecuperation ? 'page_other/pages/travel/shop_home' : 'packagePageA/pages/index/card/card_list_sj', {
    data,
  })
}
