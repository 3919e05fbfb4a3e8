import type { Id } from '../../base/types'
import type { PageTable } from '../../engine/declared'

declare module '../../engine/declared' {
  interface Pages {
    /** `q` is a scanned address and `scene` a shared code; the id in them wins. */
    'onlinePages/pages/velmoraShop/detail': { query: { id?: Id; q?: string; scene?: string } }
    'page_other/pages/travel/shop_detail': { query: { id: Id } }
  }
}

const detail = () => import('./GoodsDetailPage.vue')

export default {
  'onlinePages/pages/velmoraShop/detail': detail,
  'page_other/pages/travel/shop_detail': [detail, { travel: true }],
} satisfies PageTable
