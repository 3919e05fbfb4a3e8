import type { CartData, ShopOrderData } from '../../domain/settlement/entries'
import type { PageTable } from '../../engine/declared'

declare module '../../engine/declared' {
  interface Pages {
    'packagePageA/pages/index/order/order_sure': { query: { cartData: CartData } }
    'packagePageA/pages/index/order/order_offline_shop': { query: { shopOrderData: ShopOrderData } }
  }
}

export default {
  'packagePageA/pages/index/order/order_sure': () => import('./CartCheckoutPage.vue'),
  'packagePageA/pages/index/order/order_offline_shop': () => import('./OfferCheckoutPage.vue'),
} satisfies PageTable
