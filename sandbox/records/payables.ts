import { records, type World } from '../kit'
import { bookBill, cards, smartCardOf, type CardBill } from './cards'
import { now, serial, sum } from './money'
import { bookPoints, pointsOf, type PointsRow } from './points'

/*
 * Whatever somebody owes, in fen: an order, a top-up, a voucher, a bill. Nothing moves while it is unpaid; `settle`
 * moves everything, once.
 */

export interface Payable {
  /** Its kind, as the pay endpoints are told it: "order", "recharge", "voucher", "orderFood" and so on. */
  from: string
  /** The pay endpoints find it by either. */
  id: number
  sn: string
  person: number
  /** 0 for the platform's own services. */
  shop: number
  /** What WeChat or Alipay take. */
  cash: number
  /** How much of that has gone back to them. */
  cashBack?: number
  /** What each member or welfare card pays, by the card's id. */
  cards: { id: number; amount: number }[]
  /** What the all-in-one card pays. */
  smartCard: number
  /** Points spent, and the fen that they stand for. */
  points: number
  pointsAmount: number
  /** Points that paying earns. */
  givesPoints: number
  /** Read it through `stateOf`, which knows the time. */
  state: 'unpaid' | 'paid' | 'cancelled' | 'refunded'
  createTime: number
  cancelTime: number
  payTime?: number
  way?: 'wechat' | 'alipay' | 'balance'
  /** Why it can't be paid any more, such as goods that have run out. */
  obstacle?: () => string | undefined
  /** What the payer gets for it. */
  onPaid?: () => void
  onRefunded?: () => void
}

export type NewPayable = Pick<Payable, 'from' | 'person' | 'cash'> & Partial<Payable>

const counter = records(() => ({ last: 8000 }))

/** An id that nothing else in the books has. */
export const nextId = (world: World): number => ++counter(world).last

export function makePayable(world: World, fields: NewPayable): Payable {
  const { id = nextId(world), createTime = now() } = fields
  const nothing = { shop: 0, cards: [], smartCard: 0, points: 0, pointsAmount: 0, givesPoints: 0 }
  const cancelTime = createTime + 30 * 60
  return { ...nothing, id, sn: serial(id, createTime), state: 'unpaid', createTime, cancelTime, ...fields }
}

/** All but the orders of goods, which have a book of their own. */
export const payables = records<Payable[]>(() => [])

/**
 * From now on the pay endpoints take it:
 *
 *   const { sn } = bookPayable(world, { from: 'recharge', person: person.id, cash: 10_000, onPaid: () => bookBill(…) })
 */
export function bookPayable(world: World, fields: NewPayable): Payable {
  const payable = makePayable(world, fields)
  payables(world).push(payable)
  return payable
}

export function stateOf(payable: Payable): Payable['state'] {
  if (payable.state === 'unpaid' && now() >= payable.cancelTime) payable.state = 'cancelled'
  return payable.state
}

export const cardPart = (payable: Payable): number => sum(payable.cards, (part) => part.amount)

const cardWith = (world: World, id: number) => cards(world).find((card) => card.id === id)

/** Why these, all of one person, can't be paid together now. */
export function obstacleTo(world: World, due: Payable[]): string | undefined {
  if (due.some((one) => stateOf(one) === 'cancelled')) return '订单已取消'
  if (due.some((one) => one.state !== 'unpaid')) return '订单已支付'
  const { person } = due[0]!
  const parts = due.flatMap((one) => one.cards)
  for (const { id } of parts) {
    const card = cardWith(world, id)
    if (card?.person !== person || card.status !== 1) return '会员卡不可用'
    if (card.balance < sum(parts, (part) => (part.id === id ? part.amount : 0))) return '会员卡余额不足'
  }
  if (smartCardOf(world, person).balance < sum(due, (one) => one.smartCard)) return '一卡通余额不足'
  if (pointsOf(world, person) < sum(due, (one) => one.points)) return '积分不足'
  return due.map((one) => one.obstacle?.()).find(Boolean)
}

/** How card bills and the points ledger name a kind. */
const kinds: Record<string, [place: CardBill['place'], source: PointsRow['source']]> = {
  order: [0, 1],
  aggregatePay: [2, 2],
  hotel: [3, 6],
  orderFood: [4, 7],
}

/** Takes a payable's cards and points, or gives them back. */
function move(world: World, payable: Payable, sign: 1 | -1): void {
  const { person, shop, id: orderId, sn: orderSn } = payable
  const [place, source] = kinds[payable.from] ?? [1, 0]
  const bill = { type: sign < 0 ? 0 : 2, place, shop, orderId, orderSn } as const
  for (const { id, amount } of payable.cards) bookBill(cardWith(world, id)!, { ...bill, amount: sign * amount })
  if (payable.smartCard) bookBill(smartCardOf(world, person), { ...bill, amount: sign * payable.smartCard })
  const row = { person, source, shop, orderId }
  bookPoints(world, { ...row, points: sign * payable.points, msg: sign < 0 ? '积分抵扣' : '退款退回积分' })
  const pending = payable.from === 'order' && !('doneTime' in payable)
  const msg = sign < 0 ? '消费赠送积分' : '退款收回积分'
  bookPoints(world, { ...row, points: -sign * payable.givesPoints, msg, pending })
}

/** Pays all of them or none; answers with the reason for none. */
export function settle(world: World, due: Payable[], way: NonNullable<Payable['way']>): string | undefined {
  const obstacle = obstacleTo(world, due)
  if (obstacle) return obstacle
  for (const payable of due) {
    Object.assign(payable, { state: 'paid', payTime: now(), way: payable.cash ? way : 'balance' })
    move(world, payable, -1)
    payable.onPaid?.()
  }
  return undefined
}

/** False when it is no longer unpaid. */
export function cancel(payable: Payable): boolean {
  if (stateOf(payable) !== 'unpaid') return false
  payable.state = 'cancelled'
  return true
}

/** Gives back the whole of it; false when it isn't paid. */
export function refund(world: World, payable: Payable): boolean {
  if (payable.state !== 'paid') return false
  payable.state = 'refunded'
  payable.cashBack = payable.cash
  move(world, payable, 1)
  payable.onRefunded?.()
  return true
}

export const payWays = { wechat: '微信支付', alipay: '支付宝支付', balance: '余额支付' }
