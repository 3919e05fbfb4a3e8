import { read } from '../../platform/calls'
import { amount, list, num, orZero, record, text, type Clean } from '../../platform/clean'

const shop = { logo: text, name: text }

const cardPoster = record({
  ShopTable: record(shop),
  rechargeQRCode: text,
  /** Of a member card. */
  activityLists: list(record({ recharge_amount: amount, gift_amount: orZero(amount) })),
  /** Of a welfare card: the percentage that comes back as points, and the shops that take the card. */
  give_credit_growth: num,
  cardList: list(record({ ...shop, give_credit_growth: num })),
})
export type CardPoster = Clean<typeof cardPoster>

export const getCardPoster = (shop_id: string, welfare: boolean) =>
  read('card/cardRechargeInfoPoster', { ...(welfare && { card_type: '1' }), shop_id }, cardPoster)
