import { ref } from 'vue'
import { writeMiniQuery } from '../../engine/address'
import { onShown, usePage } from '../../engine/page'
import { unsettled, type Named } from '../../platform/unsettled'
import { toast } from '../../ui/feedback'
import { areKnown } from './known'
import { showsPayment } from './news'
import { aliPay, launchMiniProgram, reached } from './payApps'
import { isPaid, notePayment, startPayment } from './payment'
import { readPayment, type MiniHandoffData, type Payment, type PayHandoffData } from './records'
import { afterPayment, toPayCheck } from './routes'

/** Has the operator's mini program take a payment; false without WeChat. */
export async function payInMiniProgram(data: MiniHandoffData, payment?: Named): Promise<boolean> {
  const path = `/packagePageA/pages/index/order/app-wx-pay${writeMiniQuery({ data })}`
  const outcome = await launchMiniProgram({ path })
  return reached('微信', outcome, payment)
}

/**
 * A visit to another app. `visit(open, back)` answers once the user is back, or the app has answered; `back` runs at the
 * page's next show, unless `open` says that the app is missing.
 */
export function useVisit() {
  let onBack: (() => void) | undefined
  onShown(() => onBack?.())

  return (open: () => Promise<boolean>, back: () => unknown) =>
    new Promise<void>((resolve, reject) => {
      // Before the app opens: the user can be back before it answers, and it may never answer.
      onBack = () => {
        onBack = undefined
        resolve()
        back()
      }
      const mine = onBack
      open().then((opened) => {
        if (!opened && onBack === mine) onBack = undefined
        resolve()
      }, reject)
    })
}

interface Options {
  /** The user is back from WeChat or Alipay, paid or not. The return check takes the page's place by default. */
  onReturn?: (data: PayHandoffData) => unknown
  /** The server has called it paid without any channel. */
  onPaid?: (data: PayHandoffData) => unknown
  /** False once the user has thought better of it without leaving the page, as by closing its sheet. */
  isWanted?: () => boolean
}

/**
 * Pays an order by WeChat or Alipay, and sees to the way back. Call it inside `once` of `useBusy`:
 *
 *   const { handOff } = useHandOff()
 *   once(() => handOff({ from: 'recharge', orderId, shopId, payWay, amount }))
 */
export function useHandOff({ onReturn = toPayCheck, onPaid = afterPayment, isWanted = () => true }: Options = {}) {
  const { isOnTop } = usePage()
  const visit = useVisit()
  /** Why the server took no payment at the last try. The user may have seen to it on another page since. */
  const refusal = ref('')
  onShown(() => (refusal.value = ''))
  /** What the user is away with, and what this page does about it once they are back. */
  let away: { payment: Payment; back: () => unknown } | undefined
  showsPayment(() => away?.payment, look)

  /** Where the other app lies beside this one, no show tells of the return. */
  async function look() {
    const visited = away
    if (visited && (await isPaid(visited.payment, { quiet: true })) && away === visited && isOnTop.value) visited.back()
  }

  /** `more` goes along with Alipay's start, such as a password; the mini program asks for its own. */
  async function handOff(given: PayHandoffData, more?: object): Promise<void> {
    const payment = readPayment(given)
    if (!areKnown(payment.amount)) return
    const data = { ...given, orderType: payment.kind }
    function visitWith(app: () => Promise<boolean>) {
      const back = () => {
        away = undefined
        return onReturn(data)
      }
      away = { payment, back }
      const open = async () => {
        const opened = await app()
        if (!opened) away = undefined
        return opened
      }
      return visit(open, back)
    }

    refusal.value = ''
    if (payment.way === 1) {
      notePayment(payment)
      const { kind: from, key: order_id, amount } = payment
      const { lianlianPwdPay, orderAli } = given
      const handed = { pay_way: 1, from, order_id, orderAli, amount, lianlianPwdPay } as const
      return visitWith(() => payInMiniProgram(handed, payment))
    }

    const started = await startPayment(payment, more)
    // Nothing but a channel can pay for these.
    if (started.is === 'nothingDue' && ['recharge', 'voucher'].includes(payment.kind)) return toast('网络异常')
    const paid = started.is === 'paid' || (started.is === 'nothingDue' && (await isPaid(payment)))
    // Whoever has left meanwhile isn't pulled into Alipay, nor off the page they are on.
    if (!isOnTop.value || !(paid || isWanted())) return
    if (paid) {
      unsettled.clear(payment)
      await onPaid(data)
    } else if (started.is === 'gateway') await visitWith(() => aliPay(started.address))
    else if (started.is === 'refused') refusal.value = started.msg
    else if (started.is === 'wechat' || started.is === 'trade') toast('网络异常')
  }

  return { handOff, refusal }
}
