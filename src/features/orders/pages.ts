import type { Id } from '../../base/types'
import type { PageTable } from '../../engine/declared'

declare module '../../engine/declared' {
  interface Pages {
    /** `type` is the tab's place, 0 to 6. */
    'onlinePages/pages/order/order-list': { query: { type?: Id } }
    /** `reLoad` hears that the order was cancelled or received there. */
    'onlinePages/pages/order/order-detail': { query: { id: Id }; tells: { reLoad: undefined; deleted: undefined } }
    'onlinePages/pages/order/order-goods-code': { query: { id: Id } }
    /** An order's parcels, or else the parcel that an after-sale case sends back. */
    'onlinePages/pages/order/expressage/expressage': { query: { orderId?: Id; expressageId?: Id } }
  }
}

export default {
  'onlinePages/pages/order/order-list': () => import('./OrdersPage.vue'),
  'onlinePages/pages/order/order-detail': () => import('./detail/OrderPage.vue'),
  'onlinePages/pages/order/order-goods-code': () => import('./PickUpCodePage.vue'),
  'onlinePages/pages/order/expressage/expressage': () => import('./TrackingPage.vue'),
} satisfies PageTable
