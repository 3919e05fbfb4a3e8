import type { Id } from '../../base/types'
import { homePath, navigateTo, reLaunch } from '../../engine/stack'

/* Where coupons are spent. */

interface Reach {
  /** 0 the whole platform, 1 the mall, 2 local merchants. */
  shop_type: number
  /** 0 where it isn't narrowed to some shops or goods. */
  offline_scenes: number
  online_scenes: number
}

/** Opens where a platform coupon counts; false for a narrowed one, which has no such place. */
export function toReach({ shop_type, offline_scenes, online_scenes }: Reach): boolean {
  if (shop_type === 0 && !offline_scenes && !online_scenes) reLaunch(homePath)
  else if (shop_type === 1 && !online_scenes) navigateTo('onlinePages/pages/velmoraShop/index')
  else if (shop_type === 2 && !offline_scenes)
    navigateTo('packagePageA/pages/index/card/card_list', { data: { id: '', name: '全部店铺' } })
  else return false
  return true
}

/** A local merchant's page for `shoptype` 1, otherwise an online shop's. */
export function toIssuer({ id, shoptype }: { id: Id; shoptype: number }, isScanCode = false): void {
  const scanned = isScanCode ? { isScanCode } : {}
  if (shoptype !== 1) return navigateTo('onlinePages/pages/store/index', { id, ...scanned })
  navigateTo('packagePageA/pages/index/card/card_list_sj', {
    data: { shopId: id, from: 'other', goodList: [], ...scanned },
  })
}

export const toHotel = (shopId: Id) => navigateTo('pages/my/hotelWebview', { shopId })
