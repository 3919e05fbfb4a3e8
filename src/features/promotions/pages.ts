/*
 * Declares the lottery and strategy routes, neither of which takes a query, and loads each
 * component when its loader is called.
 */
import type { PageTable } from '../../engine/declared'

declare module '../../engine/declared' {
  interface Pages {
    'page_other/pages/lottery/index': {}
    'page_other/pages/strategy/index': {}
  }
}

export default {
  'page_other/pages/lottery/index': () => import('./LotteryPage.vue'),
  'page_other/pages/strategy/index': () => import('./RedEnvelopePage.vue'),
} satisfies PageTable
