import { config } from '../../base/config'
import { device, type MiniProgram } from '../../device'
import { toast } from '../../ui/feedback'
import { answerOfWeChat } from '../../platform/wechat'

/*
 * Hands the user over to the apps that take the money. What became of the payment is asked of the server afterwards.
 */

/** The version of the operator's mini program that belongs to this deployment. */
export const miniProgramType = () => (config.env === 'dev' ? 2 : 0)

/** Launches a WeChat mini program, the operator's own by default; answers with WeChat's report when it has opened. */
export async function wxPay(target: Partial<MiniProgram> = {}): Promise<string | undefined> {
  return answerOfWeChat(
    await device.wechat.launchMiniProgram({
      id: target.id || config.miniProgramId,
      path: target.path || '/pages/index/index',
      type: target.type ?? miniProgramType(),
    }),
  )
}

/** Opens Alipay at the gateway address of a payment. */
export async function aliPay(address: string): Promise<void> {
  const outcome = await device.alipay.openAddress(address)
  if (!outcome.ok && outcome.reason === 'notInstalled') toast('未检测到支付宝')
}

const paymentFields = ['appId', 'timeStamp', 'nonceStr', 'package', 'signType', 'paySign']

/** WeChat's own payment sheet, for the app's web build inside WeChat. */
export const wxH5Pay = (params: Record<string, string>) =>
  device.wechat.pay(Object.fromEntries(paymentFields.map((field) => [field, params[field] ?? ''])))

/** A payment of the web build that goes on at a web address. It takes the app's place: no tap allows a new window. */
export function h5WxPay(address: string): void {
  if (/^https?:/i.test(address)) location.assign(address)
}
