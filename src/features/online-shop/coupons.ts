import { computed } from 'vue'
import { getPlatformCoupons } from '../../domain/coupon/coupons'
import { useLoad } from '../../platform/useLoad'
import { usePagedList } from '../../platform/usePagedList'
import { getShopCoupons } from './api'

/** The platform's coupons that count in a shop, and after them its own, page by page. */
export function useShopCoupons(shopId: string) {
  const platform = useLoad(() => getPlatformCoupons(shopId), { aside: true, optional: true })
  const own = usePagedList((page) => getShopCoupons(shopId, page))
  return {
    own,
    couponList: computed(() => [...(platform.data?.lists ?? []), ...own.rows]),
    reload: () => Promise.all([platform.again(), own.refresh()]),
  }
}

export type ShopCoupons = ReturnType<typeof useShopCoupons>
