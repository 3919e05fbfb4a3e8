import type { PageTable } from '../../app/pages'

export default {
  'pages/index/index': () => import('./HomePage.vue'),
} satisfies PageTable
