import { isPositive } from '../../ui/format'
import type { Reading } from './pricedChoices'
import { type Settlement, type SmartCard } from './settlement'

/** The choices that all checkouts of goods have. Shop coupons, cards and points are each checkout's own. */
export interface CommonChoices {
  /** The server is to pick the deductions. */
  first: boolean
  isUseVip: boolean
  platformId: string
  /** False once the buyer has declined platform coupons: none is picked for them after that. */
  usePlatform: boolean
  useSmartId: string
}

export const startingChoices: CommonChoices = {
  first: true,
  isUseVip: true,
  platformId: '',
  usePlatform: true,
  useSmartId: '',
}

/** One choice a shop, by the shop's id, in the order of choosing. */
export type ByShop = ReadonlyMap<string, string>

/** Choosing what is chosen takes it back. */
export function toggled(chosen: ByShop, shopId: string, id: string): ByShop {
  const next = new Map(chosen)
  if (next.get(shopId) === id) next.delete(shopId)
  else next.set(shopId, id)
  return next
}

const smartCardOf = (priced: Settlement | undefined, id: string): SmartCard | undefined =>
  priced?.smart_card_lists.find((card) => card.id === id)

export const isAdvanceFunded = (priced: Settlement | undefined, id: string): boolean =>
  smartCardOf(priced, id)?.is_cushion_capital ?? false

/** The server's picks among the common choices, from its answer to a first settlement. */
export function commonPicks({ postparms }: Settlement): Partial<CommonChoices> {
  if (!postparms) return { first: false, useSmartId: '' }
  const { platform_coupon_id, smart_card } = postparms
  return { first: false, platformId: platform_coupon_id === '0' ? '' : platform_coupon_id, useSmartId: smart_card.id }
}

/**
 * Takes the recommended platform coupon for a buyer who has none and has declined none. Unless the amounts hold it
 * already, it has to be priced.
 */
export function recommendation(priced: Settlement, choices: CommonChoices): Reading<{ platformId: string }> {
  const coupon = priced.platform_coupon.sult.find(({ selected }) => selected)
  if (!coupon || choices.platformId || !choices.usePlatform || isAdvanceFunded(priced, choices.useSmartId)) return {}
  return { [isPositive(priced.platform_coupon_price) ? 'adopted' : 'wanted']: { platformId: coupon.id } }
}

/** The common choices as fields of a settlement or an order. */
export function commonFields({ isUseVip, platformId, useSmartId }: CommonChoices, last: Settlement | undefined) {
  const card = smartCardOf(last, useSmartId)
  return {
    platform_coupon_id: platformId || '0',
    is_vip_use: isUseVip ? '1' : '0',
    ...(card && { smart_card: card.asSent }),
  }
}
