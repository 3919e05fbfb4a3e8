import type { Id } from '../../base/types'
import type { CouponData } from '../../domain/coupon/coupons'
import type { PageTable } from '../../engine/declared'

declare module '../../engine/declared' {
  interface Pages {
    'onlinePages/pages/velmoraShop/get-coupon-centre': { query: { data?: { from?: string; bjImage?: string } } }
    'onlinePages/pages/velmoraShop/exchange-coupon': {}
    'packagePageA/pages/my/coupon/coupon-list': {}
    'packagePageA/pages/my/coupon/coupon-history': {}
    'packagePageA/pages/my/coupon/coupon-detail': { query: { couponData: CouponData } }
    'packagePageA/pages/my/coupon/shop-coupon-detail': { query: { data: CouponData } }
    /** `q` is the address in a coupon pack's code. */
    'packagePageA/pages/my/coupons/index': { query: { q: string } }
    'packagePageA/pages/my/voucher/voucher-list': {}
    'packagePageA/pages/my/voucher/voucher-history': {}
    /** `orderId` is the purchase's order number, and counts before the voucher's id. */
    'packagePageA/pages/my/voucher/voucher-detail': { query: { voucherId?: Id; orderId?: Id } }
    /** `voucherStatus` is false for one that the user holds. */
    'packagePageA/pages/my/voucher/voucher-store-detail': {
      query: { voucherData: { id: Id; name?: string; voucherStatus: boolean } }
    }
    'packagePageA/pages/my/voucher/voucher-store-buy': { query: { voucherId: Id } }
  }
}

export default {
  'onlinePages/pages/velmoraShop/get-coupon-centre': () => import('./CouponCentrePage.vue'),
  'onlinePages/pages/velmoraShop/exchange-coupon': () => import('./ExchangePage.vue'),
  'packagePageA/pages/my/coupon/coupon-list': () => import('./held/HeldPage.vue'),
  'packagePageA/pages/my/coupon/coupon-history': () => import('./held/HistoryPage.vue'),
  'packagePageA/pages/my/coupon/coupon-detail': () => import('./held/CouponPage.vue'),
  'packagePageA/pages/my/coupon/shop-coupon-detail': () => import('./held/PlatformCouponPage.vue'),
  'packagePageA/pages/my/coupons/index': () => import('./pack/PackPage.vue'),
  'packagePageA/pages/my/voucher/voucher-list': [() => import('./held/HeldPage.vue'), { vouchers: true }],
  'packagePageA/pages/my/voucher/voucher-history': [() => import('./held/HistoryPage.vue'), { vouchers: true }],
  'packagePageA/pages/my/voucher/voucher-detail': () => import('./vouchers/VoucherPage.vue'),
  'packagePageA/pages/my/voucher/voucher-store-detail': () => import('./vouchers/OfferPage.vue'),
  'packagePageA/pages/my/voucher/voucher-store-buy': () => import('./vouchers/BuyPage.vue'),
} satisfies PageTable
