import type { PageTable } from '../../app/pages'

export default {
  'pages/index/index': () => import('./HomePage.vue'),
  'onlinePages/pages/velmoraShop/special': () => import('./ActivityAreaPage.vue'),
} satisfies PageTable
