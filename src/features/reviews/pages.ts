import type { Id } from '../../base/types'
import type { PageTable } from '../../engine/declared'

/** The goods line of an order that is being reviewed. */
export interface ReviewFormEntry {
  id: Id
  /** 0 for a first review, 1 for a follow-up. */
  isComment: number
  name: string
  price?: string
  spec: string
  image: string
  num: number
  from?: 'reply'
}

declare module '../../engine/declared' {
  interface Pages {
    /** `current` 1 shows the reviews already written. */
    'onlinePages/pages/order/comment/index': { query: { current?: 0 | 1 } }
    'onlinePages/pages/order/comment/detail': {
      query: { data: { id: Id; from: 'order' | 'comment' } }
      tells: { tabChange: number }
    }
    'onlinePages/pages/order/comment/comment': { query: { data: ReviewFormEntry }; tells: { loadData: undefined } }
  }
}

export default {
  'onlinePages/pages/order/comment/index': () => import('./ReviewCentrePage.vue'),
  'onlinePages/pages/order/comment/detail': () => import('./OrderReviewPage.vue'),
  'onlinePages/pages/order/comment/comment': () => import('./ReviewFormPage.vue'),
} satisfies PageTable
