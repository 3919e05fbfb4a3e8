import { record, text } from '../../platform/clean'
import { aboutTheApp, myRequest, NoAnswer, notTheApi, type ApiResult } from '../../platform/request'
import { toast } from '../../ui/feedback'
import { isAlipayGateway } from './gateway'
import { wechatFields, type WeChatFields } from './payApps'
import type { Payment } from './records'

/*
 * The two calls behind every payment: start it, and ask whether it is paid. Only the server's word counts as paid, and
 * an answer that got lost never counts as unpaid.
 */

type Asked = Pick<Payment, 'kind' | 'key'>

const post = (url: string, data: Record<string, unknown>): Promise<ApiResult | undefined> =>
  myRequest({ url, method: 'POST', data }).catch((error: unknown) => {
    if (error instanceof NoAnswer) return undefined
    throw error
  })

/** Shows the server's message where it isn't paid, unless `quiet`. */
export async function payState({ kind, key }: Asked, { quiet = false } = {}): Promise<'paid' | 'unpaid' | 'unknown'> {
  const answer = await post('lianlian/payQuery', { order_id: key, from: kind })
  if (answer?.code === 1) return 'paid'
  if (answer && !quiet) toast(answer.msg)
  return !answer || aboutTheApp.includes(answer.code) ? 'unknown' : 'unpaid'
}

export const isPaid = async (payment: Asked, options?: { quiet?: boolean }): Promise<boolean> =>
  (await payState(payment, options)) === 'paid'

/**
 * Cancelled or run out: the server takes no payment for it any more, and has taken none. It must say so in words: behind
 * any other refusal a payment may still be on its way, and a second order would be paid too.
 */
export async function isClosed(payment: Asked): Promise<boolean> {
  const { code, msg } = await myRequest({ url: 'order/getPayWay', data: { from: payment.kind, order_id: payment.key } })
  const over = code !== 1 && /订单已(取消|关闭|过期|失效|退款)/.test(msg)
  return over && (await payState(payment, { quiet: true })) === 'unpaid'
}

export type Started =
  /** `before`: by an earlier attempt. */
  | { is: 'paid'; before?: true }
  /** Nothing is left for a channel, which needn't mean paid; with `saysPaid` the server has said so. */
  | { is: 'nothingDue'; saysPaid: boolean }
  | { is: 'wechat'; fields: WeChatFields }
  | { is: 'gateway'; address: string }
  | { is: 'trade'; tradeNo: string }
  /** The payer's ID photos are needed first. The user hasn't been told. */
  | { is: 'unverified'; msg: string }
  /** The user has been told. */
  | { is: 'refused' }

const channels = record({ gateway_url: text, trade_no: text, order_sn: text })

function refuse(msg: string): Started {
  toast(msg)
  return { is: 'refused' }
}

/** Cards and points that cover the whole order are charged by this call itself. `more` goes along, such as a password. */
export async function startPayment(payment: Asked & Pick<Payment, 'way'>, more: object = {}): Promise<Started> {
  const answer = await post('pay/unifiedpay', {
    pay_way: payment.way,
    from: payment.kind,
    order_id: payment.key,
    ...more,
  })
  if (!answer || answer.code === notTheApi) {
    // The request may have arrived all the same.
    if (!(await isPaid(payment, { quiet: true }))) return answer ? refuse(answer.msg) : { is: 'refused' }
    toast('')
    return { is: 'paid' }
  }

  const { code, msg, data } = answer
  if (code === 20001) {
    const saysPaid = msg === '支付成功' || (await isPaid(payment, { quiet: true }))
    return saysPaid ? { is: 'nothingDue', saysPaid } : refuse(msg)
  }
  if (code === 4003) return { is: 'unverified', msg }
  if (code !== 1) return msg === '订单已支付' ? { is: 'paid', before: true } : refuse(msg)
  if (data === 'EasyTongPay') return { is: 'paid' }

  const { gateway_url: address, trade_no: tradeNo, order_sn } = channels(data)
  if (address) return isAlipayGateway(address) ? { is: 'gateway', address } : refuse('网络异常')
  if (tradeNo) return { is: 'trade', tradeNo }
  const fields = wechatFields(data)
  return fields.paySign && !order_sn ? { is: 'wechat', fields } : { is: 'nothingDue', saysPaid: false }
}
