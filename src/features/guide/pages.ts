import type { PageTable } from '../../app/pages'

export default {
  'pages/classfiy/index': () => import('./GuidePage.vue'),
} satisfies PageTable
