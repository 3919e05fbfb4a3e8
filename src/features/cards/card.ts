/*
 * Works out what a loaded card allows and how it looks: whether it can pay, be topped up or is
 * being refunded, and what its face shows. The small predicates feed `faceOf`, and `toInvest`
 * opens the top-up list that fits the card's kind.
 */
import type { UnionShop } from '../../domain/card/unionShops'
import { navigateTo } from '../../engine/stack'
import type { Card } from './api'

export const isUsable = (card: Card) => card.status === 1
const isRefunding = (card: Card) => card.status === 2 || card.status === 3
export const isRechargeable = (card: Card) => isUsable(card) && card.activity_list.length > 0
export const isOnlineMemberCard = (card: Card) => card.card_type === 0 && card.shop_type !== 1

/** The card's own points rate, or else the best among its shops. */
const getGiveCreditGrowth = (card: Card, shops: UnionShop[]) =>
  Math.max(0, card.give_credit_growth || Math.max(...shops.map((shop) => shop.give_credit_growth)))

/** What `CardFace` shows of a held card. */
export function faceOf(card: Card, shops: UnionShop[]) {
  const common = {
    name: card.shop_name,
    no: card.user_card_no,
    label: isUsable(card) ? '可用余额' : '退款金额',
    amount: isUsable(card) ? card.balance : card.shop_card_refund,
    badge: isRefunding(card) ? '退款中' : '',
  }
  // With an own rate of 0 and shops at 5 and 8 the rate is 8. Without shops the inner `Math.max()`
  // gives -Infinity, which the outer one lifts to 0.
  if (card.card_type === 1) return { ...common, look: 'welfare', rate: getGiveCreditGrowth(card, shops) } as const
  return { ...common, look: isOnlineMemberCard(card) ? 'online' : 'member', logo: card.shop_logo } as const
}

export function toInvest({ card_type, shop_id: shopId }: Card): void {
  if (card_type === 1) navigateTo('packagePageA/pages/index/welfare/welfare_list', { shopId })
  else navigateTo('packagePageA/pages/index/invest/invest_list', { shopId })
}
