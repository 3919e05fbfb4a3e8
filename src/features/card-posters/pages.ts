import type { Id } from '../../base/types'
import type { PageTable } from '../../engine/declared'

declare module '../../engine/declared' {
  interface Pages {
    'page_other/pages/share_business/invest_hyCard': { query: { shop_id: Id } }
    'page_other/pages/share_business/invest_flCard': { query: { shop_id: Id } }
  }
}

const poster = () => import('./PosterPage.vue')

export default {
  'page_other/pages/share_business/invest_hyCard': poster,
  'page_other/pages/share_business/invest_flCard': [poster, { welfare: true }],
} satisfies PageTable
