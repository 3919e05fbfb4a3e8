import { reactive, shallowRef } from 'vue'
import { followPayments } from '../../../domain/pay/follow'
import { isAlipayGateway } from '../../../domain/pay/gateway'
import { payInMiniProgram } from '../../../domain/pay/handOff'
import { mayPayAnother, showsPayment } from '../../../domain/pay/news'
import { aliPay } from '../../../domain/pay/payApps'
import { isPaid, offerIdPhotos } from '../../../domain/pay/payment'
import type { PayWay } from '../../../domain/pay/records'
import { openScannedPaid } from '../../../domain/pay/routes'
import { getIsPaid } from '../../../domain/pay/scanned'
import { askPassword, type PayPasswordMessage } from '../../../domain/wallet/password'
import { usePage } from '../../../engine/page'
import { onlyNewest } from '../../../platform/newest'
import { createTimestamp } from '../../../platform/payService'
import { clientCode, networkTrouble } from '../../../platform/request'
import { session } from '../../../platform/session'
import { unsettled } from '../../../platform/unsettled'
import { toast, underLoadingSign } from '../../../ui/feedback'
import { isPositive } from '../../../ui/format'
import { useBusy } from '../../../ui/useBusy'
import { appPay, clientIp, createOrder, getOngoingOrder, scanPayOrder, type Parties, type Till } from './api'
import type { InitData, OnGoingData, Quote } from './records'

/** An order that exists, and what it takes to pay it. It never holds the password. */
export interface OpenOrder {
  orderSn: string
  payWay: PayWay
  orderAmount: string
  /** The part for WeChat or Alipay. */
  amount: string | number
  needsPassword: boolean
  /** The body of `app-pay`. */
  extra: (secret: Secret) => Record<string, unknown>
  /** Alipay's address, once the service has given one. */
  gateway?: string
}

type Secret = Partial<PayPasswordMessage>

/** What this cashier knows of the order before. */
type Before =
  | { is: 'settled' }
  /** It was asked for, and may exist. */
  | { is: 'asked' }
  /** It is on its way, and nobody has said yet what became of it. */
  | { is: 'sent'; order: OpenOrder }
  /** The user has seen that the service doesn't call it paid. */
  | { is: 'shown'; order: OpenOrder }

export type Notice = { kind: 'rePay'; order: OnGoingData } | { kind: 'order' | 'service'; orderSn: string }

interface Cashier {
  parties: () => Parties
  initData: () => InitData | undefined
  /** The order is paid, or in another app's hands: the cashier is free for the next. */
  clear: () => void
  /** What was refused may cost something else by now. */
  priceAgain: () => Promise<unknown>
  /** Opens the code of an order that the merchant has to scan. */
  verification: (orderSn: string) => void
}

const needsPassword = ({ user }: Parties, { used, price }: Quote) =>
  Boolean(used.card) && price.prepaidPassword && (!user.protocol_status || used.useIntegral)

const kind = 'aggregatePay'
const named = (key: string) => ({ kind, key })
/** An order that needs no other app can be paid as soon as it is made, before its number is known here. */
const unnumbered = named('')

/**
 * From the order to its end: the password, the hand-off, and what became of it. Only the pay service's word counts as
 * paid, and no order is made while the one before is in doubt.
 */
export function usePayment(cashier: Cashier) {
  const { isOnTop } = usePage()
  const { busy: paying, once } = useBusy()
  const notice = shallowRef<Notice>()
  /** The order that the payment-check popup asks about. */
  const appPayCheck = shallowRef<OpenOrder>()
  const popups = { notice, appPayCheck }

  let before: Before = { is: 'settled' }
  const orderBefore = () => ('order' in before ? before.order : undefined)
  const { begin, drop } = onlyNewest()

  /** The order that a popup is about, or that is on its way. Once its popup is closed, the user hears of it as elsewhere. */
  function shownOrder(): string {
    if (notice.value) return notice.value.kind === 'rePay' ? notice.value.order.orderSn : notice.value.orderSn
    if (appPayCheck.value) return appPayCheck.value.orderSn
    return before.is === 'sent' ? before.order.orderSn : ''
  }

  showsPayment(() => named(shownOrder()), look)

  /** The news of a payment can lag behind the user's return. */
  async function look() {
    const orderSn = shownOrder()
    if (paying.value || !(await isPaid(named(orderSn), { quiet: true }))) return
    if (isOnTop.value && shownOrder() === orderSn) finish(orderSn)
  }

  function closePopups() {
    drop()
    notice.value = appPayCheck.value = undefined
  }

  /** The user has been told how the order before stands. */
  function seen() {
    const order = orderBefore()
    before = order ? { is: 'shown', order } : { is: 'settled' }
  }

  function finish(orderSn: string, show = () => openScannedPaid(orderSn)) {
    cashier.clear()
    if (!isOnTop.value) return followPayments()
    before = { is: 'settled' }
    unsettled.clear(named(orderSn))
    closePopups()
    show()
  }

  /** Looks for an unfinished order, then for what became of the one sent. True where neither is in the way. */
  async function ongoingOrder(): Promise<boolean> {
    const isNewest = begin()
    const { code, data: order } = await getOngoingOrder(cashier.parties())
    if (!isNewest()) return false
    if (code !== 1) {
      if (isOnTop.value) toast('网络异常')
      return false
    }
    if (order.orderSn) {
      seen()
      unsettled.mark(named(order.orderSn), 'letsPass')
      // One that waits for another app is an older order, and says nothing of the one that got no answer.
      if (!isPositive(order.money)) unsettled.clear(unnumbered)
      appPayCheck.value = undefined
      notice.value = { kind: 'rePay', order }
      return false
    }
    if (notice.value?.kind === 'rePay') notice.value = undefined
    const sent = orderBefore()
    if (!sent) {
      seen()
      return true
    }

    const answer = await getIsPaid(sent.orderSn)
    if (!isNewest()) return false
    if (answer.code !== 1) toast(answer.msg)
    else if (answer.data) finish(sent.orderSn)
    else {
      seen()
      if (isPositive(sent.amount)) appPayCheck.value = sent
      else notice.value = { kind: 'service', orderSn: sent.orderSn }
    }
    return false
  }

  /** Where the service couldn't be asked about the order sent, an empty cashier would invite paying it again. */
  function askIfUnsure() {
    if (before.is !== 'sent' || paying.value || notice.value) return
    if (isPositive(before.order.amount)) appPayCheck.value = before.order
  }

  /** The user says that they have paid. */
  async function appBackCheck(orderSn: string) {
    const { code, msg, data: paid } = await getIsPaid(orderSn)
    if (code !== 1) toast(msg)
    else if (paid && orderBefore()?.orderSn === orderSn) finish(orderSn)
    else {
      notice.value = { kind: paid ? 'order' : 'service', orderSn }
      if (paid && isOnTop.value) unsettled.clear(named(orderSn))
    }
  }

  /** Nothing when the user has left the password page. */
  async function secretFor(needed: boolean): Promise<Secret | undefined> {
    const typed = needed ? await askPassword('pay') : {}
    return typed === 'left' ? undefined : typed
  }

  /** The other app may never answer, so nothing waits for it: the next show asks the service. */
  function leaveFor(app: () => Promise<boolean>, { orderSn }: OpenOrder) {
    cashier.clear()
    // Whoever has left meanwhile isn't pulled into another app.
    if (isOnTop.value) void app().then((opened) => opened || ongoingOrder())
    else unsettled.clear(named(orderSn))
  }

  async function send(order: OpenOrder, secret: Secret) {
    const { orderSn, orderAmount, amount } = order
    const due = isPositive(amount)
    before = { is: 'sent', order }
    unsettled.note({ ...named(orderSn), amount: orderAmount })
    closePopups()
    if (due && order.payWay === 1)
      return leaveFor(() => payInMiniProgram({ amount, from: kind, extra: order.extra(secret) }), order)

    if (!order.gateway) {
      const started = await underLoadingSign(appPay(order.extra(secret)))
      if (started.is === 'refused') toast(started.msg)
      if (started.is === 'done') {
        const { isSpecial, shopName } = cashier.initData() ?? {}
        if (!due)
          return finish(orderSn, () => (isSpecial ? cashier.verification(orderSn) : openScannedPaid(orderSn, shopName)))
        if (isAlipayGateway(started.data.gateway_url)) order.gateway = started.data.gateway_url
        else toast(networkTrouble)
      }
    }
    const { gateway } = order
    if (gateway) leaveFor(() => aliPay(gateway), order)
    else await ongoingOrder()
  }

  async function mayOrder(): Promise<boolean> {
    const isOpen = before.is === 'asked' || before.is === 'sent'
    return (!isOpen || (await ongoingOrder())) && (await mayPayAnother(kind)) && isOnTop.value
  }

  const appCreateOrder = (till: Till, quote: Quote, payWay: PayWay, remark: string) =>
    once(async () => {
      if (!(await mayOrder())) return
      const order = scanPayOrder(till, quote, payWay, remark)
      const guarded = needsPassword(till, quote)
      const secret = await secretFor(guarded)
      if (!secret) return

      const { orderAmount } = quote
      const { token } = session
      closePopups()
      before = { is: 'asked' }
      if (!isPositive(order.money)) unsettled.note({ ...unnumbered, amount: orderAmount })
      const made = await underLoadingSign(createOrder({ ...order, ...secret }))
      // The phone may be somebody else's by now.
      if (session.token !== token) return
      if (made.is === 'unknown') return void (await ongoingOrder())
      before = { is: 'settled' }
      unsettled.clear(unnumbered)
      if (made.is === 'refused') {
        toast(made.msg)
        return void (await cashier.priceAgain())
      }

      const { ret_code, app_pay, txn_seqno: orderSn, user_id } = made.data
      if (ret_code === 4003) return void (isOnTop.value && offerIdPhotos(till.user.certification_info))
      if (app_pay === 0) {
        unsettled.note({ ...named(orderSn), amount: orderAmount })
        return finish(orderSn)
      }
      if (!orderSn) return toast(networkTrouble)
      // Nothing is paid behind the back of whoever has left. The order waits as unfinished.
      if (!isOnTop.value) return

      const { timestamp, shopId, client_ip, contractFlag, client_type } = order
      const fields = { timestamp, orderSn, user_id, shopId, client_ip, contractFlag, client_type }
      const extra = (typed: Secret) => ({ ...fields, ...typed })
      await send({ orderSn, payWay, orderAmount, amount: order.money, needsPassword: guarded, extra }, secret)
    })

  /** Pays an order that exists; its password is asked for anew. */
  const rePay = (order: OpenOrder) =>
    once(async () => {
      const secret = await secretFor(order.needsPassword && !order.gateway)
      if (secret) await send(order, secret)
    })

  function ongoingOrderPay({ orderSn, orderAmount, money, payMethodsArr, prepaidPassword }: OnGoingData) {
    const { shopId, user } = cashier.parties()
    const extra = (secret: Secret) => ({
      orderSn,
      shopId,
      client_ip: clientIp(cashier.initData()),
      contractFlag: Number(user.protocol_status),
      timestamp: createTimestamp(),
      client_type: clientCode(),
      ...secret,
      userId: user.sn,
    })
    const payWay = payMethodsArr.includes('WECHAT_WXA') ? 1 : 2
    return rePay({ orderSn, payWay, orderAmount, amount: money, needsPassword: prepaidPassword, extra })
  }

  return reactive({
    paying,
    ...popups,
    close: (name: keyof typeof popups) => void (popups[name].value = undefined),
    ongoingOrder,
    askIfUnsure,
    appCreateOrder,
    rePay,
    ongoingOrderPay,
    appBackCheck: (orderSn: string) => once(() => appBackCheck(orderSn)),
  })
}

export type Payment = ReturnType<typeof usePayment>
