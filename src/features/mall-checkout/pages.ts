import type { CheckoutEntry } from '../../domain/settlement/entries'
import type { PageTable } from '../../engine/declared'

declare module '../../engine/declared' {
  interface Pages {
    'onlinePages/pages/xh_order/xs_order_sure': { query: { data: CheckoutEntry } }
    'page_other/pages/travel/pay_order': { query: { data: CheckoutEntry } }
  }
}

export default {
  'onlinePages/pages/xh_order/xs_order_sure': () => import('./MallCheckoutPage.vue'),
  'page_other/pages/travel/pay_order': () => import('./TravelCheckoutPage.vue'),
} satisfies PageTable
