import { useShopCoupons } from '../../domain/coupon/shopCoupons'
import { readEntry } from '../../domain/shop/entry'
import { getShopInfo } from '../../domain/shop/shop'
import { keepFresh, usePage } from '../../engine/page'
import { standpoint } from '../../platform/location'
import { retryAlong } from '../../platform/retryAlong'
import { useLoad } from '../../platform/useLoad'
import type { Tag } from './api'

/** What both homes of a travel shop load. The shop is read at each show: its cards may have been topped up meanwhile. */
export function useTravelShop() {
  const { query, setTitle } = usePage<'page_other/pages/travel/shop_home'>()
  const { shopId } = readEntry(query)

  const shop = useLoad(() => getShopInfo(shopId, { at: standpoint() }), {
    later: true,
    optional: true,
    onData: ({ name }) => setTitle(name),
  })
  keepFresh(shop.again)
  const coupons = useShopCoupons(shopId)
  retryAlong(shop, coupons.platform, coupons.own)
  return { shopId, shop, coupons }
}

/** A name that doesn't fit a third of a row. */
export const isLong = ({ name }: Tag): boolean => name.length > 7

/** The short names as they came, then the long ones by length. */
export function tagSorting(tags: Tag[]): Tag[] {
  const rank = (tag: Tag) => (isLong(tag) ? tag.name.length : 0)
  return tags.toSorted((a, b) => rank(a) - rank(b))
}
