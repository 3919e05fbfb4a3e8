import type { CouponScopeData } from '../queries'

/** Local merchants, or the platform's own mall. */
export type Side = 'offline' | 'online'

export const sideNames: Record<Side, string> = { offline: '周边商家', online: 'Tovani商城' }

const both: Side[] = ['offline', 'online']

/** The sides on which a coupon's list of shops, or of goods, has something to show. */
export function sidesOf(scope: CouponScopeData | undefined, list: 'shop' | 'goods'): Side[] {
  const only =
    both.find((side) => scope?.other?.[list] === `${side}_${list}`) ?? both.find((side) => scope?.shop_type === side)
  return only ? [only] : both
}
