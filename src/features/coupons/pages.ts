import type { PageTable } from '../../engine/declared'

declare module '../../engine/declared' {
  interface Pages {
    'onlinePages/pages/velmoraShop/get-coupon-centre': { query: { data?: { from?: string; bjImage?: string } } }
    'onlinePages/pages/velmoraShop/exchange-coupon': {}
  }
}

export default {
  'onlinePages/pages/velmoraShop/get-coupon-centre': () => import('./CouponCentrePage.vue'),
  'onlinePages/pages/velmoraShop/exchange-coupon': () => import('./ExchangePage.vue'),
} satisfies PageTable
