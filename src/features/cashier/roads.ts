import { device } from '../../device'
import { useHandOff } from '../../domain/pay/handOff'
import { areKnown } from '../../domain/pay/known'
import { mayPayAnother } from '../../domain/pay/news'
import { reached } from '../../domain/pay/payApps'
import { isPaid, payState, startPayment, type Started } from '../../domain/pay/payment'
import { passwordLimit, readPayment, type PayInfo, type PayWay } from '../../domain/pay/records'
import { orderRoute, toPayCheck, toPaySuccess } from '../../domain/pay/routes'
import { usePage, useTimers } from '../../engine/page'
import { navigateTo, redirectTo } from '../../engine/stack'
import { toast } from '../../ui/feedback'
import { isPositive, toFen } from '../../ui/format'
import { forGood, useBusy } from '../../ui/useBusy'
import type { PayWayInfo } from './api'

/** What stands at the top of the cashier: the channel's part, or all that the cards pay. */
export const amountDue = (info: PayWayInfo) => (isPositive(info.total_amount) ? info.order_amount : info.card_amount)

/** All that a tap on the cashier's button can take. */
const sums = (info: PayWayInfo) => [
  info.total_amount,
  info.order_amount,
  amountDue(info),
  ...(info.is_card ? [info.card_amount_all] : []),
]

/** "card" asks the server to charge what it holds; "password" is a channel's road with the wallet password first. */
function roadOf(info: PayWayInfo): 'card' | 'channel' | 'password' {
  if (info.is_card) {
    if (info.is_integral === 0 && info.user_info.protocol_status) return 'card'
    if (toFen(info.card_amount_all) > passwordLimit) return 'password'
  }
  return toFen(info.order_amount) ? 'channel' : 'card'
}

/** What a tap takes without another app's sheet or a password. */
export const chargedAtOnce = (info: PayWayInfo) => roadOf(info) === 'card' && amountDue(info)

type Outcome =
  /** Another page takes the cashier's place. */
  | 'over'
  /** The user has been told why it isn't paid, or not known to be, and can try again. */
  | 'stays'
  /** The user has left the cashier meanwhile, so no page moves. */
  | 'left'
  /** Given to the hand-off, which sees to WeChat and the way back. */
  | 'handedOff'

/** The cashier's ways to pay an order. */
export function useRoads(order: Required<Pick<PayInfo, 'orderId' | 'orderType' | 'from'>>) {
  const { isOnTop } = usePage()
  const { leaveAfter } = useTimers()
  const { handOff } = useHandOff()
  const { busy, once } = useBusy()
  const payment = readPayment(order)

  /** An answer that comes after the user has left moves no other page. */
  function leave(step: () => void): Outcome {
    if (!isOnTop.value) return 'left'
    step()
    return 'over'
  }
  const succeed = () => leave(() => toPaySuccess(order))

  /** What every road does with an answer that opens no channel. */
  async function conclude(started: Started): Promise<Outcome> {
    if (started.is === 'paid' && started.before) {
      toast('订单已支付')
      leaveAfter(800, () => orderRoute(order))
      return 'over'
    }
    if (started.is === 'paid') return succeed()
    if (started.is === 'nothingDue') return (await isPaid(payment)) ? succeed() : 'stays'
    if (started.is !== 'refused' && started.is !== 'unknown') toast('网络异常')
    return 'stays'
  }

  async function byCards(info: PayWayInfo, way: PayWay): Promise<Outcome> {
    const started = await startPayment({ ...payment, way, amount: amountDue(info) })
    if (['paid', 'refused', 'unknown'].includes(started.is)) return conclude(started)
    // A good answer alone doesn't mean paid: the cards may have left a part for a channel.
    if (!toFen(info.order_amount)) return started.is === 'nothingDue' ? succeed() : conclude(started)
    return (await isPaid(payment, { wordless: true })) ? succeed() : byChannel(info, way)
  }

  async function byChannel(info: PayWayInfo, way: PayWay, withPassword = false): Promise<Outcome> {
    if (!isOnTop.value) return 'left'
    const amount = info.order_amount
    if (way === 1) {
      await handOff({ ...order, payWay: 1, amount, ...(withPassword ? { lianlianPwdPay: 'wx' } : { orderAli: 'ali' }) })
      return 'handedOff'
    }
    if (info.shoptype === 3 && !withPassword) return byTradeNumber(amount)
    const { orderId, orderType } = order
    const road = withPassword ? ({ orderType, lianlianPwdPay: 'ali' } as const) : ({ orderAli: 'ali' } as const)
    return leave(() => toPayCheck({ payWay: 2, from: orderType, orderId, amount, firstPay: true, ...road }))
  }

  /** A bonded order is paid on Alipay's own sheet. Whatever that reports, the server decides. */
  async function byTradeNumber(amount: string): Promise<Outcome> {
    const started = await startPayment({ ...payment, way: 2, amount }, { orderAli: 'ali' })
    if (started.is !== 'trade') return conclude(started)
    if (!isOnTop.value) return 'left'
    const outcome = await device.alipay.payTrade(started.tradeNo)
    if (!reached('支付宝', outcome, payment)) return 'stays'

    const { is } = await payState(payment, { wordless: true })
    if (is === 'paid') return succeed()
    if (!outcome.ok && outcome.reason === 'cancelled' && outcome.message) {
      toast(outcome.message)
      return 'stays'
    }
    // The money may be on its way.
    if (outcome.ok || is === 'unclear') return leave(() => toPayCheck({ ...order, payWay: 2, amount }))
    const failurePage = 'packagePageA/pages/index/pay_order/pay_error'
    if (outcome.reason !== 'failed') return leave(() => redirectTo(failurePage, { data: order }))
    leave(() => navigateTo(failurePage, { data: order }))
    return 'stays'
  }

  const unifiedpayFunc = (info: PayWayInfo, way: PayWay) =>
    once(async () => {
      if (!areKnown(...sums(info))) return
      // Also this very order may have been paid in another app, with the news still on its way.
      if (!(await mayPayAnother('order', 'trade', payment.kind)) || !isOnTop.value) return
      const road = roadOf(info)
      const outcome = await (road === 'card' ? byCards(info, way) : byChannel(info, way, road === 'password'))
      return outcome === 'over' && forGood
    })

  return { busy, unifiedpayFunc }
}
