import { records, type World } from '../kit'
import { daysAgo, now, serial, sum } from './money'
import { jointShops } from './jointShops'
import { shops } from './shops'

/* People's stored-value cards, in fen. A balance changes only by `bookBill`, so that the bills always add up to it. */

export interface CardBill {
  id: number
  /** The bill's own trade number. */
  sn: string
  /** 0 spent, 1 topped up, 2 refunded, 3 card returned. */
  type: 0 | 1 | 2 | 3
  /** What the balance changed by. */
  amount: number
  /** Where it was spent: 0 an order, 1 at a counter, 2 by scan-to-pay, 3 a hotel, 4 a meal. */
  place: 0 | 1 | 2 | 3 | 4
  /** The shop where it happened, and the order behind it. */
  shop: number
  orderId: number
  orderSn: string
  time: number
}

export interface Purse {
  balance: number
  /** The newest first. */
  bills: CardBill[]
}

export interface Card extends Purse {
  id: number
  /** `user_card_no` */
  no: string
  person: number
  /** 0 a member card, 1 a welfare card. A person has at most one of each from a shop. */
  type: 0 | 1
  /** The issuing shop, and all that take the card. */
  shop: number
  shops: number[]
  name: string
  /** 1 usable, 2 and 3 being refunded. */
  status: 1 | 2 | 3
}

/** The all-in-one canteen card. */
export interface SmartCard extends Purse {
  /** 0 none, 1 found and not bound yet, 2 bound. */
  status: 0 | 1 | 2
}

let bills = 0

export function bookBill(purse: Purse, bill: Pick<CardBill, 'type' | 'amount'> & Partial<CardBill>): CardBill {
  if (purse.balance + bill.amount < 0) throw new Error('A card cannot be overdrawn')
  const id = 70_000 + ++bills
  const time = bill.time ?? now()
  const sn = serial(id, time)
  const booked: CardBill = { id, sn, place: 1, shop: 0, orderId: 0, orderSn: sn, time, ...bill }
  purse.balance += booked.amount
  purse.bills.unshift(booked)
  return booked
}

function issue(
  world: World,
  list: Card[],
  person: number,
  shop: { id: number; name: string },
  type: Card['type'],
): Card {
  const id = 301 + list.length
  const no = `${type ? 'FL' : 'HY'}${shop.id}${String(person * 7 + id).padStart(8, '0')}`
  const name = `${shop.name}${type ? '福利卡' : '会员卡'}`
  const card: Card = {
    id,
    no,
    person,
    type,
    shop: shop.id,
    shops: jointShops(world, shop.id),
    name,
    status: 1,
    balance: 0,
    bills: [],
  }
  list.push(card)
  return card
}

export const cards = records<Card[]>((world) => {
  const list: Card[] = []
  const named = (name: string) => shops(world).find((shop) => shop.name.startsWith(name))!
  const first: [shop: { id: number; name: string }, type: Card['type'], toppedUp: number, ...spent: number[]][] = [
    [named('龙井人家'), 0, 110_000, 16_800, 7200],
    [named('湖畔小笼馆'), 0, 20_000, 7350],
    [{ id: 9001, name: 'Tovani商城' }, 1, 30_000],
  ]
  for (const [shop, type, toppedUp, ...spent] of first) {
    const card = issue(world, list, 10086, shop, type)
    bookBill(card, { type: 1, amount: toppedUp, shop: shop.id, time: daysAgo(12) })
    spent.forEach((amount, at) =>
      bookBill(card, { type: 0, amount: -amount, shop: shop.id, time: daysAgo(8 - at * 5.3) }),
    )
  }
  return list
})

export const cardsOf = (world: World, person: number): Card[] => cards(world).filter((card) => card.person === person)

/** The cards with which a person can pay at a shop now. */
export const cardsAt = (world: World, person: number, shop: number): Card[] =>
  cardsOf(world, person).filter((card) => card.status === 1 && card.balance > 0 && card.shops.includes(shop))

/** A person's card of a shop; an empty one is issued where they have none. */
export const cardFrom = (world: World, person: number, shop: { id: number; name: string }, type: Card['type']): Card =>
  cardsOf(world, person).find((card) => card.shop === shop.id && card.type === type) ??
  issue(world, cards(world), person, shop, type)

export const cardBalance = (world: World, person: number): number => sum(cardsOf(world, person), (card) => card.balance)

const smartCards = records(() => new Map<number, SmartCard>())

export function smartCardOf(world: World, person: number): SmartCard {
  const all = smartCards(world)
  if (!all.has(person)) {
    all.set(person, { status: 0, balance: 0, bills: [] })
    bookBill(all.get(person)!, { type: 1, amount: 18_000, time: daysAgo(6) })
  }
  return all.get(person)!
}
