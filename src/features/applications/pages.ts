/*
 * Registers two pages that take no query, each behind a function that imports its component only
 * when called.
 */
import type { PageTable } from '../../engine/declared'

declare module '../../engine/declared' {
  interface Pages {
    'packagePageB/pages/collection/index': {}
    'packagePageB/pages/collection/other_index': {}
  }
}

export default {
  'packagePageB/pages/collection/index': () => import('./ReservationPage.vue'),
  'packagePageB/pages/collection/other_index': () => import('./DeliveryPage.vue'),
} satisfies PageTable
