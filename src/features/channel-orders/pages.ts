import type { Id } from '../../base/types'
import type { PageTable } from '../../engine/declared'

declare module '../../engine/declared' {
  interface Pages {
    /** `code` names the channel to show first. `cancelled` tells the id of a phone-bill order. */
    'otherPages/pages/order/index': { query: { code?: string }; tells: { cancelled: string } }
    'otherPages/pages/order/orderDetail': { query: { order_id: Id } }
  }
}

export default {
  'otherPages/pages/order/index': () => import('./ChannelOrdersPage.vue'),
  'otherPages/pages/order/orderDetail': () => import('./meal/MealOrderPage.vue'),
} satisfies PageTable
