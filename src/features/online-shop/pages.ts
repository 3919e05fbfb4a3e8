import type { Id } from '../../base/types'
import type { PageTable } from '../../engine/declared'

declare module '../../engine/declared' {
  interface Pages {
    /** Besides `id`, the shop can be named by a scanned address `q`, a shared `scene`, or `shop_id` from "blank". */
    'onlinePages/pages/store/index': {
      query: { id?: Id; q?: string; scene?: string; from?: string; shop_id?: Id; isScanCode?: boolean | 'true' }
    }
    'onlinePages/pages/store/info': { query: { id: Id } }
    'onlinePages/pages/store/msg_detail': { query: { shopId: Id; msgId: Id } }
    /** `id` is the category to choose. */
    'page_other/pages/meal_drinks/index': { query: { id?: Id } }
    /** `type` 1 is a local merchant's information, 2 an online shop's business registration. */
    'otherPages/pages/storeAuth/storeAuth': { query: { data: { shopId: Id; type: 1 | 2 } } }
  }
}

export default {
  'onlinePages/pages/store/index': () => import('./ShopPage.vue'),
  'onlinePages/pages/store/info': () => import('./ShopInfoPage.vue'),
  'onlinePages/pages/store/msg_detail': () => import('./AnnouncementPage.vue'),
  'page_other/pages/meal_drinks/index': () => import('./CateringPage.vue'),
  'otherPages/pages/storeAuth/storeAuth': () => import('./QualificationPage.vue'),
} satisfies PageTable
