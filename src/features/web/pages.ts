import type { PageTable } from '../../engine/declared'

declare module '../../engine/declared' {
  interface Pages {
    'otherPages/pages/otherweb/index': { query: { url: string; title?: string } }
    'otherPages/pages/notice-detail': { query: { data: string } }
  }
}

export default {
  'otherPages/pages/otherweb/index': () => import('./OutsidePage.vue'),
  'otherPages/pages/notice-detail': () => import('./NoticePage.vue'),
} satisfies PageTable
