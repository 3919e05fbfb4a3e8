import type { Outcome } from '../device'
import { toast } from '../ui/feedback'
import { networkTrouble } from './request'

/** What WeChat has answered. Without WeChat the user is told so; what they refuse there needs no message. */
export function answerOfWeChat<T>(outcome: Outcome<T>): T | undefined {
  if (outcome.ok) return outcome.value
  if (outcome.reason === 'notInstalled' || outcome.reason === 'unsupported') toast('未检测到微信')
  if (outcome.reason === 'offline') toast(networkTrouble, { icon: 'error' })
  return undefined
}
