import type { World } from '../kit'
import { bookBill, cards, smartCardOf } from './cards'
import { now, sum } from './money'
import type { Order, OrderCode, OrderLine } from './orders'
import { cardPart, nextId } from './payables'
import { bookPoints } from './points'

/* Requests for money back, in fen. A case covers pieces of an order, and each piece has its share of all that was paid. */

export type Share = Pick<Order, 'cash' | 'cards' | 'smartCard' | 'points' | 'givesPoints'>

/** What a case is about: a goods line, some codes, or with neither the whole order. */
export interface Claim {
  line?: OrderLine
  codes?: OrderCode[]
}

export interface AfterSale extends Claim {
  id: number
  /** 0 asked, 1 refused, 2 to be sent back, 3 on its way back, 4 parcel refused, 5 to be paid, 6 paid. */
  status: 0 | 1 | 2 | 3 | 4 | 5 | 6
  /** The goods go back. */
  returns: boolean
  share: Share
  reason: string
  remark: string
  images: string[]
  /** What the shop said to it. */
  reply: string
  parcel?: { courier: string; number: string; time: number }
  /** The newest first. */
  logs: { content: string; time: number }[]
}

export const moneyOf = (share: Share): number => share.cash + share.smartCard + sum(share.cards, (part) => part.amount)

const mapShare = (share: Share, part: (whole: number) => number): Share => ({
  cash: part(share.cash),
  cards: share.cards.map(({ id, amount }) => ({ id, amount: part(amount) })),
  smartCard: part(share.smartCard),
  points: part(share.points),
  givesPoints: part(share.givesPoints),
})

/** The shares of all pieces add up to the order's, to the fen. */
export function shareOf(order: Order, { line, codes }: Claim): Share {
  const pieces = codes
    ? order.codes.map((code) => ({ value: code.line.price, claimed: codes.includes(code) }))
    : order.lines.map((one) => ({ value: one.price * one.num, claimed: !line || one === line }))
  const all = sum(pieces, ({ value }) => value) || 1
  return mapShare(order, (whole) => {
    let before = 0
    return sum(pieces, ({ value, claimed }) => {
      const from = Math.round((whole * before) / all)
      before += value
      return claimed ? Math.round((whole * before) / all) - from : 0
    })
  })
}

/** A share cut down to so much money; what rounding leaves over goes to the parts in turn. */
export function cutTo(share: Share, money: number): Share {
  const whole = moneyOf(share)
  if (money >= whole) return share
  const cut = mapShare(share, (part) => Math.floor((part * money) / whole))
  const topped = (part: number, most: number) => Math.min(most, part + money - moneyOf(cut))
  cut.cash = topped(cut.cash, share.cash)
  cut.smartCard = topped(cut.smartCard, share.smartCard)
  cut.cards.forEach((part, at) => (part.amount = topped(part.amount, share.cards[at]!.amount)))
  return cut
}

/** After a refusal the buyer may ask again. */
export const liveCases = (order: Order): AfterSale[] => order.cases.filter(({ status }) => status !== 1 && status !== 4)

export const isRunning = ({ status }: AfterSale): boolean => [0, 2, 3, 5].includes(status)

const isWhole = (claim: Claim) => !claim.line && !claim.codes

export const caseOfCode = (order: Order, code: OrderCode) =>
  liveCases(order).find((one) => isWhole(one) || one.codes?.includes(code))

export const unusedCodes = (order: Order): OrderCode[] =>
  order.codes.filter((code) => !code.used && !caseOfCode(order, code))

/** A line of codes is under refund once none of them is left to use. */
export function caseOfLine(order: Order, line: OrderLine): AfterSale | undefined {
  const spent = !unusedCodes(order).some((code) => code.line === line)
  return liveCases(order).find(
    (one) => isWhole(one) || one.line === line || (spent && one.codes?.some((code) => code.line === line)),
  )
}

export const caseOfOrder = (order: Order) =>
  liveCases(order).find((one) => isWhole(one) || one.codes?.length === order.codes.length)

type Request = Claim & Partial<Pick<AfterSale, 'returns' | 'share' | 'reason' | 'remark' | 'images'>>

export function openCase(world: World, order: Order, request: Request, time = now()): AfterSale {
  const opened: AfterSale = {
    id: nextId(world),
    status: 0,
    returns: false,
    share: shareOf(order, request),
    reason: '',
    remark: '',
    images: [],
    reply: '',
    logs: [{ content: '买家发起售后申请', time }],
    ...request,
  }
  order.cases.unshift(opened)
  return opened
}

function payOut(world: World, order: Order, { share }: AfterSale): void {
  const { person, shop, id: orderId, sn: orderSn } = order
  const bill = { type: 2, place: 0, shop, orderId, orderSn } as const
  for (const { id, amount } of share.cards)
    if (amount)
      bookBill(
        cards(world).find((card) => card.id === id)!,
        { ...bill, amount },
      )
  if (share.smartCard) bookBill(smartCardOf(world, person), { ...bill, amount: share.smartCard })
  order.cashBack = (order.cashBack ?? 0) + share.cash
  const row = { person, source: 1, shop, orderId } as const
  bookPoints(world, { ...row, points: share.points, msg: '退款退回积分' })
  bookPoints(world, { ...row, points: -share.givesPoints, msg: '退款收回积分', pending: !order.doneTime })

  const paidOut = sum(order.cases, (one) => (one.status === 6 ? moneyOf(one.share) : 0))
  const allClaimed = order.lines.every((line) => caseOfLine(order, line)?.status === 6)
  if (!allClaimed || paidOut < order.cash + order.smartCard + cardPart(order)) return
  order.state = 'refunded'
  order.onRefunded?.()
}

export type CaseStep = 'accept' | 'refuse' | 'send' | 'pay'

/** Moves a case on; false where that step isn't its next. */
export function stepCase(world: World, order: Order, one: AfterSale, step: CaseStep, time = now()): boolean {
  const moves: Record<string, [AfterSale['status'], log: string]> = {
    '0 accept': one.returns ? [2, '商家同意退货'] : [5, '商家同意退款'],
    '0 refuse': [1, '商家拒绝申请'],
    '2 send': [3, '买家已寄回商品'],
    '3 accept': [5, '商家确认收货'],
    '3 refuse': [4, '商家拒绝收货'],
    '5 pay': [6, '退款成功'],
  }
  const move = moves[`${one.status} ${step}`]
  if (!move) return false
  one.status = move[0]
  one.logs.unshift({ content: move[1], time })
  if (one.status === 1) one.reply = '商品已拆封使用，不符合退款条件，如有疑问请联系客服'
  if (one.status === 2) one.reply = '请保持包装完整，不要寄到付件'
  if (one.status === 6) payOut(world, order, one)
  return true
}
