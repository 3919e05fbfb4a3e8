import type { PageTable } from '../../app/pages'

export default {
  'pages/my/index': () => import('./MyPage.vue'),
} satisfies PageTable
