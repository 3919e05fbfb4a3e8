import type { Goods, Platform } from '../../../domain/channel/platform'
import { shortYuan, toFen } from '../../../ui/format'

export type Terms = ReturnType<typeof termsOf>

/** What buying the goods through the app comes to. */
export function termsOf(platform: Platform, goods: Goods) {
  const name = platform.shortName ?? platform.name
  const gift = toFen(goods.gift?.price)
  const saved = gift + toFen(goods.saved ?? goods.coupon)
  const saving = saved ? shortYuan(saved) : undefined
  return {
    name,
    couponName: `${name}隐藏优惠券`,
    saving,
    priceAfterPoints: gift ? shortYuan(Math.max(0, toFen(goods.price) - gift)) : goods.price,
    /** The second line of the buttons that order. */
    promise: `${saving ? `省￥${saving} + ` : ''}赠送 ${goods.expectCredit}积分`,
  }
}
