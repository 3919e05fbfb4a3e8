/*
 * Declares which query each card page takes and what it can tell its opener, and maps the same
 * paths to functions that import the components. The declaration is merged into the engine's
 * `Pages`, while the table is exported for lookup at run time.
 */
import type { Id } from '../../base/types'
import type { PageTable } from '../../engine/declared'

/** Some openers add `flCardType`; the card itself tells its kind. */
type CardQuery = { query: { userCardNo: string; flCardType?: Id } }

/**
 * The key names differ between pages: the details take `userCardNo`, the notice `user_card_no`.
 * Openers must spell them as declared here.
 */
declare module '../../engine/declared' {
  interface Pages {
    /** `current` 1 starts on the welfare cards. */
    'packagePageA/pages/my/club-card/club-card-list': { query: { current?: 0 | 1 } }
    'packagePageA/pages/my/club-card/club-card-sort': {}
    'packagePageA/pages/my/club-card/club-card-detail': CardQuery & { tells: { deleted: undefined } }
    'packagePageA/pages/my/club-card/club-card-online/club-card-online-detail': CardQuery
    'packagePageA/pages/my/club-card/club-card-verify': { query: { outTradeNo: string } }
    'packagePageA/pages/my/club-card/club-card-notice': { query: { user_card_no: string } }
    'packagePageA/pages/my/club-card/club-card-order': { query: { shopId: Id; cardType: number } }
    'packagePageA/pages/my/club-card/club-card-order-detail': { query: { outTradeNo: string } }
  }
}

/**
 * A component is imported only when its function is called. The paths are repeated from the
 * declaration above, so a renamed path must change in both places and wherever it is opened.
 */
export default {
  'packagePageA/pages/my/club-card/club-card-list': () => import('./CardListPage.vue'),
  'packagePageA/pages/my/club-card/club-card-sort': () => import('./PayOrderPage.vue'),
  'packagePageA/pages/my/club-card/club-card-detail': () => import('./CardPage.vue'),
  'packagePageA/pages/my/club-card/club-card-online/club-card-online-detail': () => import('./OnlineCardPage.vue'),
  'packagePageA/pages/my/club-card/club-card-verify': () => import('./CounterResultPage.vue'),
  'packagePageA/pages/my/club-card/club-card-notice': () => import('./NoticePage.vue'),
  'packagePageA/pages/my/club-card/club-card-order': () => import('./BillsPage.vue'),
  'packagePageA/pages/my/club-card/club-card-order-detail': () => import('./BillPage.vue'),
} satisfies PageTable
