import type { ClaimNeeds } from '../../domain/card/welfare'
import type { PageTable } from '../../engine/declared'

declare module '../../engine/declared' {
  interface Pages {
    'page_other/pages/get_coupon/list': { query: ClaimNeeds }
    'page_other/pages/get_coupon/sucess': { query: { card_number: string; user_card_no: string } }
    'page_other/pages/get_coupon/fail': {}
  }
}

export default {
  'page_other/pages/get_coupon/list': () => import('./ClaimCentrePage.vue'),
  'page_other/pages/get_coupon/sucess': () => import('./ClaimedPage.vue'),
  'page_other/pages/get_coupon/fail': () => import('./FailPage.vue'),
} satisfies PageTable
