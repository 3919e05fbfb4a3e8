/*
 * Ties the routes of the points pages to the query each accepts and to the component that shows
 * it. The additions to `Pages` exist for the type checker alone, while the default export is what
 * remains at run time; both are keyed by the same path strings, so a path has to be changed in
 * both. The loaders are dynamic imports, so a page's code is fetched when its loader is called.
 */
import type { Id } from '../../base/types'
import type { PageTable } from '../../engine/declared'

/** What a points card has brought; `mobile` is the account that got it. */
interface ExchangedCard {
  name: string
  mobile: string
  amount: string
}

declare module '../../engine/declared' {
  interface Pages {
    'packagePageA/pages/my/integral/integral-index': {}
    'packagePageA/pages/my/integral/integral-detail': { query: { recordedCredit?: Id } }
    'packagePageA/pages/my/integral/integral-recordedCredit': {}
    'packagePageA/pages/my/integral/integral-special': {}
    /** `q` is the text of a points card's code. */
    'packagePageA/pages/my/club-card/integral-card/index': { query: { q?: string } }
    'packagePageA/pages/my/club-card/integral-card/fail': { query: { msg: string } }
    'packagePageA/pages/my/club-card/integral-card/complete': { query: { data?: ExchangedCard } }
    'packagePageA/pages/my/club-card/integral-card/detail': { query: { id: Id } }
    'packagePageA/pages/my/club-card/integral-card/detail-list': {}
  }
}

/**
 * `LedgerPage.vue` stands behind two paths. The entry for `detail-list` is a pair, and its `{
 * card: true }` is what sets it apart from the plain ledger.
 */
export default {
  'packagePageA/pages/my/integral/integral-index': () => import('./PointsHomePage.vue'),
  'packagePageA/pages/my/integral/integral-detail': () => import('./LedgerPage.vue'),
  'packagePageA/pages/my/integral/integral-recordedCredit': () => import('./PendingPage.vue'),
  'packagePageA/pages/my/integral/integral-special': () => import('./BoundPointsPage.vue'),
  'packagePageA/pages/my/club-card/integral-card/index': () => import('./card/ExchangePage.vue'),
  'packagePageA/pages/my/club-card/integral-card/fail': () => import('./card/FailPage.vue'),
  'packagePageA/pages/my/club-card/integral-card/complete': () => import('./card/CompletePage.vue'),
  'packagePageA/pages/my/club-card/integral-card/detail': () => import('./card/CardPage.vue'),
  'packagePageA/pages/my/club-card/integral-card/detail-list': [() => import('./LedgerPage.vue'), { card: true }],
} satisfies PageTable
