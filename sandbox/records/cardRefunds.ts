import { records, type World } from '../kit'
import { bookBill, cards, type Card } from './cards'
import { daysAgo, now, sum } from './money'
import { nextId } from './payables'

/* Cards that are given back, in fen. The money stays on the card, out of reach, until it has been paid out. */

export type BankAccount = {
  id: number
  bank_name: string
  bankcard: string
  bank_abbreviation?: string
  logo?: string
  type?: string
  mobile?: string
}

/** Where a person's refunds go. */
export interface Payouts {
  bank?: BankAccount
  ali?: { id: number; ali_name: string; ali_account: string }
}

const payouts = records(() => new Map<number, Payouts>())

export function payoutsOf(world: World, person: number): Payouts {
  if (!payouts(world).has(person)) payouts(world).set(person, {})
  return payouts(world).get(person)!
}

export interface CardRefund {
  id: number
  card: Card
  /** What leaves the card, and what arrives. */
  amount: number
  paidOut: number
  account: { type: 'bank' | 'ali'; name: string; number: string }
  applied: number
  /** When the platform approved it; for a supervised card, when the merchant paid. */
  approved?: number
  done?: number
  /** The merchant's reason for refusing. */
  refused?: string
  complaint?: string
}

/** Gifts aren't refunded. The payment provider keeps one percent; a merchant who pays keeps nothing. */
export function refundOf(card: Card) {
  const gifts = sum(card.bills, (bill) => bill.gift ?? 0)
  const own = Math.max(0, card.balance - gifts)
  const fee = card.supervised ? 0 : Math.round(own / 100)
  return { gifts: card.balance - own, fee, paidOut: own - fee }
}

const application = (id: number, card: Card, account: CardRefund['account'], applied: number): CardRefund => ({
  id,
  card,
  amount: card.balance,
  paidOut: refundOf(card).paidOut,
  account,
  applied,
})

/** The newest first. */
export const cardRefunds = records<CardRefund[]>((world) =>
  cards(world)
    .filter((card) => card.status !== 1)
    .map((card) =>
      application(7900, card, { type: 'bank', name: '杭州银行', number: '6230613571002846519' }, daysAgo(0.8)),
    ),
)

export const openRefundOf = (world: World, card: Card) =>
  cardRefunds(world).find((refund) => refund.card === card && !refund.done)

export function withdraw(world: World, refund: CardRefund): void {
  cardRefunds(world).splice(cardRefunds(world).indexOf(refund), 1)
  refund.card.status = 1
}

export function applyFor(world: World, card: Card, account: CardRefund['account']): void {
  const refused = openRefundOf(world, card)
  if (refused) withdraw(world, refused)
  cardRefunds(world).unshift(application(nextId(world), card, account, now()))
  card.status = 2
}

export function payOut(refund: CardRefund): void {
  const { card, amount, id } = refund
  bookBill(card, { type: 3, amount: -amount, shop: card.shop, orderId: id })
  // The gifts went with it.
  const gifts = sum(card.bills, (bill) => bill.gift ?? 0)
  card.bills[0]!.gift = -gifts
  card.status = 1
  refund.done = now()
}
