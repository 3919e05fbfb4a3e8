import { device } from '../device'
import { toast } from '../ui/feedback'

/** `what` names it in the message, such as "会员号". */
export async function toCopy(text: string, what = ''): Promise<void> {
  device.vibrate()
  const { ok } = await device.clipboard.write(text)
  toast(`复制${what}${ok ? '成功' : '失败'}`)
}
