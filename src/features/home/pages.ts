/*
 * Declares the queries that the home page and the activity area take, and loads the code of each
 * when it is first needed.
 */
import type { Id } from '../../base/types'
import type { PageTable } from '../../engine/declared'

declare module '../../engine/declared' {
  interface Pages {
    'pages/index/index': {}
    'onlinePages/pages/velmoraShop/special': { query: { id?: Id; page_id?: Id; scene?: string } }
  }
}

export default {
  'pages/index/index': () => import('./HomePage.vue'),
  'onlinePages/pages/velmoraShop/special': () => import('./ActivityAreaPage.vue'),
} satisfies PageTable
