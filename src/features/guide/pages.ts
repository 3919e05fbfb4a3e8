import type { PageTable } from '../../engine/declared'

declare module '../../engine/declared' {
  interface Pages {
    'pages/classfiy/index': {}
  }
}

export default {
  'pages/classfiy/index': () => import('./GuidePage.vue'),
} satisfies PageTable
