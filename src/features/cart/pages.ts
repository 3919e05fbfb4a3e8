import type { Id } from '../../base/types'
import type { PageTable } from '../../engine/declared'

interface GatherOrderEntry {
  couponId: Id
  type?: 'coupon' | 'platform'
  /** 1 where a platform coupon is still to be received. */
  status?: 1
}

declare module '../../engine/declared' {
  interface Pages {
    'pages/cart/index': {}
    'pages/cart/otherPageCart': { query: { from?: 'goods' } }
    'pages/cart/gatherOrderGoods': { query: { data: GatherOrderEntry } }
  }
}

const cart = () => import('./CartPage.vue')

export default {
  'pages/cart/index': cart,
  'pages/cart/otherPageCart': cart,
  'pages/cart/gatherOrderGoods': () => import('./GatherPage.vue'),
} satisfies PageTable
