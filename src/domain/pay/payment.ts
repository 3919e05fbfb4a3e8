import { config } from '../../base/config'
import { navigateTo } from '../../engine/stack'
import { change } from '../../platform/change'
import { record, text } from '../../platform/clean'
import { aboutTheApp, myRequest, withoutAnswer, type ApiResult } from '../../platform/request'
import { unsettled, type Named } from '../../platform/unsettled'
import { ask, toast } from '../../ui/feedback'
import { toIdPhotos, type CertificationInfo } from '../user/identity'
import { followPayments } from './follow'
import { isAlipayGateway } from './gateway'
import { wechatFields, type WeChatFields } from './payApps'
import type { Payment } from './records'
import { getIsPaid } from './scanned'

/*
 * The two calls behind every payment: start it, and ask whether it is paid. Only the server's word counts as paid, and
 * an answer that got lost never counts as unpaid. The phone remembers each payment that was started (`unsettled`).
 */

export interface PayState {
  /** "closed" can't be paid any more. Behind "unclear" the money may have been taken, or be on its way. */
  is: 'paid' | 'unpaid' | 'closed' | 'unclear'
  /** What the server said where it isn't paid. */
  msg: string
}

const saysClosed = /不存在|已(取消|关闭|过期|失效|退款)/
const saysUnpaid = /未支付|未付款|待支付|待付款|支付失败/

export interface Telling {
  /** Neither the wait nor the server's words are shown. */
  wordless?: boolean
  /** Nothing is shown at all, not even a lost connection. */
  quiet?: boolean
}

export async function payState(payment: Named, { quiet, wordless = quiet }: Telling = {}): Promise<PayState> {
  const { kind, key } = payment
  // The answer that would have brought its number was lost.
  if (!key) return { is: 'unclear', msg: '' }
  const request: Promise<ApiResult> =
    kind === 'aggregatePay'
      ? getIsPaid(key, quiet)
      : myRequest({
          url: 'lianlian/payQuery',
          method: 'POST',
          data: { order_id: key, from: kind },
          loading: !wordless,
          redirect: !quiet,
          quiet,
        })
  const answer = await request.catch(withoutAnswer)
  if (answer?.code === 1 && answer.data !== false) return { is: 'paid', msg: '' }
  const msg = answer?.msg ?? ''
  if (answer && !wordless) toast(msg)
  const isVerdict = answer && !aboutTheApp.includes(answer.code)
  const is = isVerdict && saysClosed.test(msg) ? 'closed' : isVerdict && saysUnpaid.test(msg) ? 'unpaid' : 'unclear'
  if (is === 'closed') unsettled.clear(payment)
  if (is === 'unpaid') unsettled.mark(payment, is)
  return { is, msg }
}

export const isPaid = async (payment: Named, telling?: Telling): Promise<boolean> =>
  (await payState(payment, telling)).is === 'paid'

/** To be called before the user goes off to another app with it. */
export function notePayment({ kind, key, id, amount, shop }: Payment): void {
  // Several shops' orders that weren't paid together are paid one by one. With the last, their trade counts as paid, too.
  if (kind === 'order')
    for (const one of unsettled.payments()) if (one.kind === 'trade' && one.unpaid) unsettled.clear(one)
  unsettled.note({ kind, key, ...(amount && { amount }), ...(id !== key && { id }), ...(shop.id && { shop }) })
}

export type Started =
  /** `before`: by an earlier attempt. */
  | { is: 'paid'; before?: true }
  /** Nothing is left for a channel, which needn't mean paid. */
  | { is: 'nothingDue' }
  | { is: 'wechat'; fields: WeChatFields }
  | { is: 'gateway'; address: string }
  | { is: 'trade'; tradeNo: string }
  /** The user has been told why. */
  | { is: 'refused'; msg: string }
  /** No answer came, and nobody can say yet whether it is paid. */
  | { is: 'unknown' }

const channels = record({ gateway_url: text, trade_no: text, order_sn: text })

/** Large payments by card need them. Who is known to be verified has only the photos to add. */
export async function offerIdPhotos(verified?: CertificationInfo): Promise<void> {
  const content = '由于个人用户余额或交易金额较大超过规则，请进入【我的-设置-我的实名认证-上传证件】，上传身份信息'
  if (!(await ask({ title: '提示', content, cancelText: null, confirmText: '去认证', closable: true }))) return
  if (verified?.num) toIdPhotos(verified)
  else navigateTo('otherPages/pages/setting/realAuthentication')
}

function refuse(msg: string): Started {
  toast(msg)
  return { is: 'refused', msg }
}

async function send(payment: Payment, more: object): Promise<Started> {
  const sent = await change('pay/unifiedpay', {
    pay_way: payment.way,
    from: payment.kind,
    order_id: payment.key,
    ...more,
  })
  if (sent.is === 'unknown') {
    // The request may have arrived all the same.
    if (!(await isPaid(payment, { wordless: true }))) return sent
    toast('')
    return { is: 'paid' }
  }

  const { msg } = sent
  if (sent.is === 'refused') {
    if (sent.code === 4003) {
      void offerIdPhotos()
      return { is: 'refused', msg }
    }
    if (sent.code === 20001 && (msg === '支付成功' || (await isPaid(payment, { wordless: true }))))
      return { is: 'paid' }
    return msg === '订单已支付' ? { is: 'paid', before: true } : refuse(msg)
  }

  if (sent.data === 'EasyTongPay') return { is: 'paid' }
  const { gateway_url: address, trade_no: tradeNo, order_sn } = channels(sent.data)
  if (address) return isAlipayGateway(address) ? { is: 'gateway', address } : refuse('网络异常')
  if (tradeNo) return { is: 'trade', tradeNo }
  const fields = wechatFields(sent.data)
  return fields.paySign && !order_sn ? { is: 'wechat', fields } : { is: 'nothingDue' }
}

/** Cards and points that cover the whole order are charged by this call itself. `more` goes along, such as a password. */
export async function startPayment(payment: Payment, more: object = {}): Promise<Started> {
  // The app that has opened the mini program keeps account.
  if (config.isMiniProgram) return send(payment, more)
  notePayment(payment)
  const started = await send(payment, more)
  if (started.is === 'refused') unsettled.takeBack(payment)
  // Where the page that waited is still there, it shows the outcome first.
  followPayments()
  return started
}
