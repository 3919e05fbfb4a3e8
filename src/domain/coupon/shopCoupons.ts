/*
 * Feeds a shop's coupon list from two independent reads, one whole and one paged, merged in a
 * computed list that follows both.
 */
import { computed } from 'vue'
import type { Id } from '../../base/types'
import { read } from '../../platform/calls'
import { list, num, record } from '../../platform/clean'
import { useLoad } from '../../platform/useLoad'
import { usePagedList, type PageFields } from '../../platform/usePagedList'
import { couponOffer, getPlatformCoupons } from './coupons'

const getOwnCoupons = (shop_id: Id, page: PageFields) =>
  read('vorlix/shop/shopCoupon', { shop_id, ...page }, record({ lists: list(couponOffer), count: num }))

/** The platform's coupons that count in a shop, and after them its own, page by page. */
export function useShopCoupons(shopId: string) {
  const platform = useLoad(() => getPlatformCoupons(shopId), { aside: true, optional: true })
  const own = usePagedList((page) => getOwnCoupons(shopId, page), { aside: true })
  // While the platform's read has no data, the own rows still show: 2 and 10 make 12, otherwise
  // just 10.
  return {
    platform,
    own,
    couponList: computed(() => [...(platform.data?.lists ?? []), ...own.rows]),
    // Starts both reads together and settles when both have.
    reload: () => Promise.all([platform.again(), own.refresh()]),
  }
}

export type ShopCoupons = ReturnType<typeof useShopCoupons>
