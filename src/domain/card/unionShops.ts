import type { Id } from '../../base/types'
import { navigateTo } from '../../engine/stack'
import { id, num, record, text, type Clean } from '../../platform/clean'

/** A shop that takes a card. */
export const unionShop = record({
  id,
  name: text,
  logo: text,
  /** 1 a local merchant. */
  shoptype: num,
  is_recuperation: num,
  /** The percentage of a payment that it gives back as points. */
  give_credit_growth: num,
})
export type UnionShop = Clean<typeof unionShop>

/** All the shops that take a shop's member card (0) or welfare card (1). */
export const toShopList = (card_type: 0 | 1, shop_id: Id) =>
  navigateTo('packagePageA/pages/suit/suit_card/suit_outlets', { card_type, shop_id })
