import { config } from '../../base/config'
import { device, type MiniProgram, type Outcome } from '../../device'
import { toast } from '../../ui/feedback'
import { keyed, text } from '../../platform/clean'
import { networkTrouble } from '../../platform/request'
import { unsettled, type Named } from '../../platform/unsettled'
import { answerOfWeChat } from '../../platform/wechat'

/*
 * Hands the user over to the apps that take the money. What became of the payment is asked of the server afterwards.
 */

/** The version of the operator's mini program that belongs to this deployment. */
export const miniProgramType = () => (config.env === 'dev' ? 2 : 0)

/** False, and the user is told why, where the other app never opened: this try of a `payment` came to nothing. */
export function reached(app: '微信' | '支付宝', outcome: Outcome<unknown>, payment?: Named): boolean {
  if (outcome.ok || !['notInstalled', 'unsupported', 'offline'].includes(outcome.reason)) return true
  if (payment) unsettled.takeBack(payment)
  if (outcome.reason === 'offline') toast(networkTrouble, { icon: 'error' })
  else toast(`未检测到${app}`)
  return false
}

/** A WeChat mini program, the operator's own by default. */
export const launchMiniProgram = (target: Partial<MiniProgram> = {}) =>
  device.wechat.launchMiniProgram({
    id: target.id || config.miniProgramId,
    path: target.path || '/pages/index/index',
    type: target.type ?? miniProgramType(),
  })

/** Launches a mini program, or says that WeChat is missing; answers with WeChat's report when it has opened. */
export const wxPay = async (target?: Partial<MiniProgram>): Promise<string | undefined> =>
  answerOfWeChat(await launchMiniProgram(target))

/** Opens Alipay at the gateway address of a payment; false without Alipay, as far as a browser can tell. */
export const aliPay = async (address: string): Promise<boolean> =>
  reached('支付宝', await device.alipay.openAddress(address))

const paymentFields = ['appId', 'timeStamp', 'nonceStr', 'package', 'signType', 'paySign'] as const
export type WeChatFields = Record<(typeof paymentFields)[number], string>

/** What WeChat's payment needs of an answer, and no more. */
export function wechatFields(data: unknown): WeChatFields {
  const given = keyed(text)(data)
  return Object.fromEntries(paymentFields.map((field) => [field, given[field] ?? ''])) as WeChatFields
}

/** WeChat's own payment sheet, for the app's pages inside WeChat. */
export const wxH5Pay = (params: Record<string, string>) => device.wechat.pay(wechatFields(params))

/** A payment of the web build that goes on at a web address. It takes the app's place: no tap allows a new window. */
export function h5WxPay(address: string): void {
  if (/^https?:/i.test(address)) location.assign(address)
}
