import { amount, list, num, orZero, record, text, type Clean } from '../../platform/clean'
import { toFen } from '../../ui/format'

/** A shop's member card or welfare card, as the shop offers it to this user. */
export const shopCard = record({
  /** Empty while the user holds none. */
  card_no: text,
  balance: orZero(amount),
  /** 2 keeps it off the shop's page. */
  status: num,
  card_use_explain: text,
  ActivityRechargeTable: list(record({ recharge_amount: amount, gift_amount: orZero(amount) })),
  /** Of a welfare card: in how many shops it counts, and a line about it. */
  shop_num: num,
  card_txt: text,
})
export type ShopCard = Clean<typeof shopCard>

/** Nothing to buy and nothing on it. */
export const isBlank = (card: ShopCard): boolean => !card.ActivityRechargeTable.length && !toFen(card.balance)

export const isOffered = (card: ShopCard): boolean => !isBlank(card) && card.status !== 2

export const sellsCards = (shop: { card_info: ShopCard; welfareCard: ShopCard }): boolean =>
  !isBlank(shop.card_info) || !isBlank(shop.welfareCard)
