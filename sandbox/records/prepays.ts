import { randomUUID } from 'node:crypto'
import { records, type World } from '../kit'
import { day, now, sum } from './money'
import { obstacleTo, settle, type Payable } from './payables'

/* Payments that the platform has announced to WeChat or Alipay. The money moves when the user confirms one there. */

export interface Prepay {
  token: string
  way: 'wechat' | 'alipay'
  /** In fen. */
  amount: number
  /** "held": taken from the user, and the platform hasn't been told. */
  state: 'open' | 'held' | 'booked'
  /** What the platform is owed; nothing where the payee is somebody else. */
  due: Payable[]
}

/** While `holds` is set, the platform hears nothing of what the channels take. */
export const channels = records(() => ({ prepays: [] as Prepay[], holds: false }))

export function announce(world: World, way: Prepay['way'], due: Payable[], amount = sum(due, (one) => one.cash)) {
  const prepay: Prepay = { token: randomUUID().replaceAll('-', ''), way, amount, state: 'open', due }
  channels(world).prepays.push(prepay)
  return prepay
}

/** By anything that names it: WeChat's package, Alipay's gateway address or its trade number. */
export const prepayIn = (world: World, text: string): Prepay | undefined =>
  channels(world).prepays.find(({ token }) => text.includes(token))

export const wechatFields = ({ token }: Prepay) => ({
  appId: 'wx-lumiq',
  timeStamp: now(),
  nonceStr: token.slice(0, 16),
  package: `prepay_id=${token}`,
  signType: 'RSA',
  paySign: `sign-${token}`,
})

export const isHeld = (world: World, due: Payable[]): boolean =>
  channels(world).prepays.some((prepay) => prepay.state === 'held' && prepay.due.some((one) => due.includes(one)))

function book(world: World, prepay: Prepay): void {
  prepay.state = 'booked'
  if (prepay.due.length) settle(world, prepay.due, prepay.way)
}

/** The user confirms in the channel's app; answers with why it takes no money. */
export function confirm(world: World, prepay: Prepay): string | undefined {
  if (prepay.state !== 'open' || isHeld(world, prepay.due)) return '订单已支付'
  const obstacle = prepay.due.length ? obstacleTo(world, prepay.due) : undefined
  if (obstacle) return obstacle
  prepay.state = 'held'
  // What has been paid for isn't cancelled while the news is on its way.
  for (const one of prepay.due) one.cancelTime = now() + day
  if (!channels(world).holds) book(world, prepay)
  return undefined
}

export function hold(world: World, holds: boolean): void {
  channels(world).holds = holds
  if (!holds) for (const prepay of channels(world).prepays) if (prepay.state === 'held') book(world, prepay)
}
