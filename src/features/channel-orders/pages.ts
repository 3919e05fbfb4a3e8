import type { Id } from '../../base/types'
import type { PageTable } from '../../engine/declared'
import type { MealOrder } from './meal/mealOrder'

declare module '../../engine/declared' {
  interface Pages {
    /** `code` names the channel to show first. `cancelled` tells the id of a phone-bill order. */
    'otherPages/pages/order/index': { query: { code?: string }; tells: { cancelled: string } }
    'otherPages/pages/order/orderDetail': { query: { order_id: Id }; tells: { changed: undefined; seen: MealOrder } }
  }
}

export default {
  'otherPages/pages/order/index': () => import('./ChannelOrdersPage.vue'),
  'otherPages/pages/order/orderDetail': () => import('./meal/MealOrderPage.vue'),
} satisfies PageTable
