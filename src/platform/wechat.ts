import { device, type Outcome } from '../device'
import { toast } from '../ui/feedback'
import { record, text } from './clean'
import { myRequest, networkTrouble } from './request'

/** What WeChat has answered. Without WeChat the user is told so; what they refuse there needs no message. */
export function answerOfWeChat<T>(outcome: Outcome<T>): T | undefined {
  if (outcome.ok) return outcome.value
  if (outcome.reason === 'notInstalled' || outcome.reason === 'unsupported') toast('未检测到微信')
  if (outcome.reason === 'offline') toast(networkTrouble, { icon: 'error' })
  return undefined
}

/** A WeChat login code; nothing when WeChat or the user refuses. */
export async function getCodeSync(): Promise<string | undefined> {
  return answerOfWeChat(await device.wechat.loginCode())
}

export const getOpenId = (code: string) =>
  myRequest({ url: 'account/getOpenId', method: 'POST', data: { code }, as: record({ open_id: text, app_id: text }) })

export async function getUserOpenId(): Promise<{ open_id: string } | undefined> {
  const code = await getCodeSync()
  if (!code) return undefined
  const answer = await getOpenId(code)
  return answer.code === 1 ? answer.data : undefined
}
