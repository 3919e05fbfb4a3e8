import type { PageTable } from '../../engine/declared'

declare module '../../engine/declared' {
  interface Pages {
    'pages/my/index': {}
  }
}

export default {
  'pages/my/index': () => import('./MyPage.vue'),
} satisfies PageTable
