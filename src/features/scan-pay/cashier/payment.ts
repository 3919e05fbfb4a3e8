import { reactive, ref, shallowRef } from 'vue'
import { isAlipayGateway } from '../../../domain/pay/gateway'
import { payInMiniProgram } from '../../../domain/pay/handOff'
import { aliPay } from '../../../domain/pay/payApps'
import type { PayWay } from '../../../domain/pay/records'
import { getIsPaid } from '../../../domain/pay/scanned'
import { askPassword, type PayPasswordMessage } from '../../../domain/wallet/password'
import { usePage } from '../../../engine/page'
import { navigateTo } from '../../../engine/stack'
import { createTimestamp } from '../../../platform/payService'
import { clientCode, dataOf, networkTrouble, NoAnswer, notTheApi } from '../../../platform/request'
import { ask, hideLoading, showLoading, toast } from '../../../ui/feedback'
import { isPositive } from '../../../ui/format'
import { useBusy } from '../../../ui/useBusy'
import { appPay, clientIp, createOrder, getOngoingOrder, scanPayOrder, type Parties, type Till } from './api'
import type { InitData, OnGoingData, Quote } from './records'

/** An order that exists, and what it takes to pay it. It never holds the password. */
export interface OpenOrder {
  orderSn: string
  payWay: PayWay
  /** The part for WeChat or Alipay. */
  amount: string | number
  needsPassword: boolean
  /** The body of `app-pay`. */
  extra: (secret: Secret) => Record<string, unknown>
  /** Alipay's address, once the service has given one. */
  gateway?: string
}

type Secret = Partial<PayPasswordMessage>

export type Notice = { kind: 'rePay'; order: OnGoingData } | { kind: 'order' | 'service'; orderSn: string }

interface Cashier {
  parties: () => Parties
  initData: () => InitData | undefined
  /** The order is paid, or in another app's hands: the cashier is free for the next. */
  clear: () => void
  /** Opens the code of an order that the merchant has to scan. */
  verification: (orderSn: string) => void
}

const needsPassword = ({ user }: Parties, { used, price }: Quote) =>
  Boolean(used.card) && price.prepaidPassword && (!user.protocol_status || used.useIntegral)

export const toResult = (txn_seqno: string, shopName?: string) =>
  navigateTo('otherPages/pages/aggregate-pay/aggregate-pay-complete', { data: { txn_seqno, shopName } })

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
  const needsIdPhotos = ref<true>()
  const popups = { notice, appPayCheck, needsIdPhotos }

  /** Sent on its way from here, and not known to be paid. */
  let outstanding: OpenOrder | undefined
  /** An order may exist or be paid, and the user hasn't been told. */
  let inDoubt = false
  /** An order that needed no other app was sent, and no answer came: nothing can be asked about it. */
  let mayBePaid = false
  let latestCheck = 0

  function closePopups() {
    latestCheck++
    notice.value = appPayCheck.value = undefined
  }

  function finish(show: () => void) {
    cashier.clear()
    // Under another page it stays outstanding, for the next show to tell.
    if (!isOnTop.value) return
    outstanding = undefined
    inDoubt = false
    closePopups()
    show()
  }

  /** Looks for an unfinished order, then for what became of the one sent. True where neither is in the way. */
  async function ongoingOrder(): Promise<boolean> {
    const mine = ++latestCheck
    const { code, data: order } = await getOngoingOrder(cashier.parties())
    if (mine !== latestCheck) return false
    if (code !== 1) {
      toast('网络异常')
      return false
    }
    if (order.orderSn) {
      inDoubt = false
      // One that waits for another app is an older order, and says nothing of the one that got no answer.
      if (!isPositive(order.money)) mayBePaid = false
      appPayCheck.value = undefined
      notice.value = { kind: 'rePay', order }
      return false
    }
    if (notice.value?.kind === 'rePay') notice.value = undefined
    const sent = outstanding
    if (!sent) {
      inDoubt = false
      return true
    }

    const answer = await getIsPaid(sent.orderSn)
    if (mine !== latestCheck) return false
    if (answer.code !== 1) toast(answer.msg)
    else if (answer.data) finish(() => toResult(sent.orderSn))
    else {
      inDoubt = false
      if (isPositive(sent.amount)) appPayCheck.value = sent
      else notice.value = { kind: 'service', orderSn: sent.orderSn }
    }
    return false
  }

  /** Where the service couldn't be asked about the order sent, an empty cashier would invite paying it again. */
  function askIfUnsure() {
    if (inDoubt && !paying.value && !notice.value && isPositive(outstanding?.amount)) appPayCheck.value = outstanding
  }

  /** The user says that they have paid. */
  async function appBackCheck(orderSn: string) {
    const { code, msg, data: paid } = await getIsPaid(orderSn)
    if (code !== 1) toast(msg)
    else if (paid && outstanding?.orderSn === orderSn) finish(() => toResult(orderSn))
    else notice.value = { kind: paid ? 'order' : 'service', orderSn }
  }

  /** One step at a time. Where it ends in doubt, the service is asked what there is. */
  const attempt = (step: () => Promise<unknown>) =>
    once(async () => {
      try {
        await step()
      } catch (error) {
        if (!(error instanceof NoAnswer)) throw error
        if (inDoubt) await ongoingOrder()
      } finally {
        hideLoading()
      }
    })

  /** Nothing when the user has left the password page. */
  async function secretFor(needed: boolean): Promise<Secret | undefined> {
    const typed = needed ? await askPassword('pay') : {}
    return typed === 'left' ? undefined : typed
  }

  /** The other app may never answer, so nothing waits for it: the next show asks the service. */
  function leaveFor(app: () => Promise<boolean>) {
    cashier.clear()
    // Whoever has left meanwhile isn't pulled into another app.
    if (isOnTop.value) void app().then((opened) => opened || ongoingOrder())
  }

  async function send(order: OpenOrder, secret: Secret) {
    const { orderSn, amount } = order
    const due = isPositive(amount)
    outstanding = order
    inDoubt = true
    closePopups()
    if (due && order.payWay === 1)
      return leaveFor(() => payInMiniProgram({ amount, from: 'aggregatePay', extra: order.extra(secret) }))

    if (!order.gateway) {
      showLoading()
      const started = await dataOf(appPay(order.extra(secret)))
      hideLoading()
      if (started && !due) {
        const { isSpecial, shopName } = cashier.initData() ?? {}
        return finish(() => (isSpecial ? cashier.verification(orderSn) : toResult(orderSn, shopName)))
      }
      if (started && isAlipayGateway(started.gateway_url)) order.gateway = started.gateway_url
      else if (started) toast(networkTrouble)
    }
    const { gateway } = order
    if (gateway) leaveFor(() => aliPay(gateway))
    else await ongoingOrder()
  }

  async function mayOrder(): Promise<boolean> {
    if (inDoubt && !(await ongoingOrder())) return false
    // The news that the order before is paid can come late.
    const before = outstanding
    const news = before && (await getIsPaid(before.orderSn))
    if (before && news?.code === 1 && news.data) {
      finish(() => toResult(before.orderSn))
      return false
    }
    if (!mayBePaid) return true
    const content = '上一笔付款没有收到结果，可能已经扣款，请先查看订单'
    mayBePaid = !(await ask({ title: '提示', content, cancelText: '查看订单', confirmText: '继续付款' }))
    if (mayBePaid) navigateTo('otherPages/pages/scanPayDetail/index')
    return !mayBePaid
  }

  const appCreateOrder = (till: Till, quote: Quote, payWay: PayWay, remark: string) =>
    attempt(async () => {
      if (!(await mayOrder())) return
      const order = scanPayOrder(till, quote, payWay, remark)
      const guarded = needsPassword(till, quote)
      const secret = await secretFor(guarded)
      if (!secret) return

      showLoading()
      closePopups()
      outstanding = undefined
      inDoubt = true
      mayBePaid = !isPositive(order.money)
      const { code, msg, data } = await createOrder({ ...order, ...secret })
      hideLoading()
      if (code !== 1) toast(msg)
      // A gateway's error page is no answer of the service.
      if (code === notTheApi) throw new NoAnswer()
      inDoubt = mayBePaid = false
      if (code !== 1) return
      if (data.ret_code === 4003) return void (needsIdPhotos.value = true)
      if (data.app_pay === 0) return finish(() => toResult(data.txn_seqno))
      if (!data.txn_seqno) return toast(networkTrouble)

      const { txn_seqno: orderSn, user_id } = data
      const { timestamp, shopId, client_ip, contractFlag, client_type } = order
      const fields = { timestamp, orderSn, user_id, shopId, client_ip, contractFlag, client_type }
      const extra = (typed: Secret) => ({ ...fields, ...typed })
      await send({ orderSn, payWay, amount: order.money, needsPassword: guarded, extra }, secret)
    })

  /** Pays an order that exists; its password is asked for anew. */
  const rePay = (order: OpenOrder) =>
    attempt(async () => {
      const secret = await secretFor(order.needsPassword && !order.gateway)
      if (secret) await send(order, secret)
    })

  function ongoingOrderPay({ orderSn, money, payMethodsArr, prepaidPassword }: OnGoingData) {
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
    return rePay({ orderSn, payWay, amount: money, needsPassword: prepaidPassword, extra })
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
