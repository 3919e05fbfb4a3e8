import type { PageTable } from '../../app/pages'

export default {
  'otherPages/pages/otherweb/index': () => import('./OutsidePage.vue'),
  'otherPages/pages/notice-detail': () => import('./NoticePage.vue'),
} satisfies PageTable
