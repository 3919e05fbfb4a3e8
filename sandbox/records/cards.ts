import { fail, records, type Answer, type Call, type Endpoint, type World } from '../kit'
import { daysAgo, now, serial, sum } from './money'
import { jointShops } from './jointShops'
import { onlineShopOf, onlineShops } from './onlineShops'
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
  /** Of a top-up: the part of the amount that the shop gave, and the points that came with it. */
  gift?: number
  points?: number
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
  /** A supervision platform holds its money, so the merchant pays a refund. */
  supervised: boolean
  /** No refund before this moment. */
  refundableFrom: number
  /** Deleted by its holder; it is back once money comes onto it. */
  removed?: boolean
}

/** The all-in-one canteen card. */
export interface SmartCard extends Purse {
  /** 0 none, 1 found and not bound yet, 2 bound. */
  status: 0 | 1 | 2
}

let bills = 0

/** 湖畔小笼馆, and every tenth shop after it. */
export const isSupervised = (shop: number): boolean => shop % 10 === 1 && shop < 9000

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
    supervised: type === 0 && isSupervised(shop.id),
    refundableFrom: 0,
    balance: 0,
    bills: [],
  }
  list.push(card)
  return card
}

export const cards = records<Card[]>((world) => {
  const list: Card[] = []
  const named = (name: string) => [...shops(world), ...onlineShops(world)].find((shop) => shop.name.startsWith(name))!
  const mall = named('Tovani自营旗舰店')
  const [xiaoman, lixia] = [10086, 10089]
  type First = [
    person: number,
    shop: { id: number; name: string },
    type: Card['type'],
    paid: number,
    gift: number,
    ...spent: number[],
  ]
  const first: First[] = [
    [xiaoman, named('龙井人家'), 0, 100_000, 10_000, 16_800, 7200],
    [xiaoman, named('湖畔小笼馆'), 0, 20_000, 0, 7350],
    [xiaoman, mall, 1, 30_000, 0],
    [xiaoman, named('拾光生活馆'), 0, 20_000, 1400, 15_900, 5500],
    [xiaoman, named('清波茶事'), 0, 50_000, 5000, 32_000, 23_000],
    [xiaoman, named('宝石山下汉方养发'), 0, 100_000, 26_000, 38_800],
    [lixia, onlineShopOf(world, 9002)!, 0, 50_000, 4000, 12_800],
  ]
  for (const [person, shop, type, paid, gift, ...spent] of first) {
    const card = issue(world, list, person, shop, type)
    bookBill(card, { type: 1, amount: paid + gift, gift, shop: shop.id, time: daysAgo(12) })
    spent.forEach((amount, at) =>
      bookBill(card, { type: 0, amount: -amount, shop: shop.id, time: daysAgo(8 - at * 5.3) }),
    )
  }
  // Its refund stands in `cardRefunds.ts`.
  list[5]!.status = 2
  return list
})

/** The order in which a person wants their cards to pay, by id. */
export const payOrders = records(() => new Map<number, { on: boolean; ids: number[] }>())

export const cardsOf = (world: World, person: number): Card[] =>
  cards(world).filter((card) => card.person === person && (!card.removed || card.balance > 0))

/** Cards that the list doesn't name come last. */
export function inOrder(held: Card[], ids: number[] = []): Card[] {
  const place = ({ id }: Card) => (ids.includes(id) ? ids.indexOf(id) : ids.length)
  return [...held].sort((a, b) => place(a) - place(b))
}

/** The cards with which a person can pay at a shop now; the first is the one to take. */
export function cardsAt(world: World, person: number, shop: number): Card[] {
  const order = payOrders(world).get(person)
  const usable = cardsOf(world, person).filter(
    (card) => card.status === 1 && card.balance > 0 && card.shops.includes(shop),
  )
  return inOrder(usable, order?.on ? order.ids : [])
}

/** A person's card of a shop; an empty one is issued where they have none. */
export function cardFrom(world: World, person: number, shop: { id: number; name: string }, type: Card['type']): Card {
  const card = cards(world).find((one) => one.person === person && one.shop === shop.id && one.type === type)
  return card ? Object.assign(card, { removed: false }) : issue(world, cards(world), person, shop, type)
}

/** What a person can spend; money on its way back doesn't count. */
export const cardBalance = (world: World, person: number): number =>
  sum(cardsOf(world, person), (card) => (card.status === 1 ? card.balance : 0))

const smartCards = records(() => new Map<string, SmartCard>())

/** The canteen system whose cards are found by the sign-in's number. Only its cards pay at the checkout. */
export const employerSetUp = 2

/** 立夏's card of her employer waits to be bound. */
export function smartCardOf(world: World, person: number, setUp = employerSetUp): SmartCard {
  const key = `${person} ${setUp}`
  if (!smartCards(world).has(key)) {
    const card: SmartCard = { status: person === 10089 && setUp === employerSetUp ? 1 : 0, balance: 0, bills: [] }
    const meals = Array.from({ length: 18 - setUp * 6 }, (_, at) => 1250 + ((at * 7) % 5) * 330)
    bookBill(card, { type: 1, amount: 9000 * setUp + sum(meals, Number), time: daysAgo(30) })
    meals.forEach((amount, at) => {
      const meal = { place: 0, time: daysAgo(26 - at * 2.03) } as const
      bookBill(card, { ...meal, type: 0, amount: -amount })
      if (at !== 3) return
      // Ordered by mistake, refunded, and ordered again.
      bookBill(card, { ...meal, type: 2, amount, time: meal.time + 300 })
      bookBill(card, { ...meal, type: 0, amount: -amount, time: meal.time + 420 })
    })
    smartCards(world).set(key, card)
  }
  return smartCards(world).get(key)!
}

/** Makes endpoints about one of the caller's cards, whose number comes in that field. */
export const aboutCardIn =
  (field: string) =>
  (answer: (call: Call, card: Card) => Answer): Endpoint =>
  (call) => {
    const card = cardsOf(call.world, call.person!.id).find(({ no }) => no === call.data[field])
    return card ? answer(call, card) : fail('会员卡不存在')
  }
