import { wxH5Pay, type WeChatFields } from '../../domain/pay/payApps'
import type { Telling } from '../../domain/pay/payment'
import { getIsPaid } from '../../domain/pay/scanned'
import { dataOf } from '../../platform/request'
import { getCodeSync, getOpenId } from '../../platform/wechat'
import { toast } from '../../ui/feedback'
import { payScannedOrder } from './api'

/** Who the user is to WeChat; nothing when either side refuses. */
export async function weChatIds() {
  const code = await getCodeSync()
  return code ? dataOf(getOpenId(code)) : undefined
}

/** Answers with the step that pays a scanned order by WeChat, true when WeChat says so. It wipes the password from `extra`. */
export function scanToPay(extra: Record<string, unknown>): () => Promise<boolean> {
  let ids: Awaited<ReturnType<typeof weChatIds>>
  /** What the password has bought. It works once, so a further try can't ask anew. */
  let granted: WeChatFields | undefined

  async function getFields() {
    ids ??= await weChatIds()
    if (!ids) return undefined
    const { code, msg, data } = await payScannedOrder({ ...extra, openid: ids.open_id, appid: ids.app_id })
    const hadPassword = Boolean(extra.password)
    delete extra.password
    delete extra.random_key
    if (code !== 200) return void toast(msg)
    if (!data.payload.paySign) return void toast('网络异常')
    if (hadPassword) granted = data.payload
    return data.payload
  }

  return async () => {
    const fields = granted ?? (await getFields())
    return fields !== undefined && (await wxH5Pay(fields)).ok
  }
}

/** Says so where the pay service doesn't call it paid, unless `wordless`. */
export async function isScannedPaid(orderSn: string, { quiet, wordless = quiet }: Telling = {}): Promise<boolean> {
  const { code, msg, data: paid } = await getIsPaid(orderSn, quiet)
  if (code === 1 && paid) return true
  if (!wordless) toast(code === 1 ? '支付处理中，请稍后查询' : msg)
  return false
}
