import { toast } from '../../ui/feedback'
import { isKnown } from '../../ui/format'

/** Whether all these sums are known. Nothing is ordered or paid while one isn't, and the user is told. */
export function areKnown(...sums: (string | number | undefined)[]): boolean {
  const all = sums.every(isKnown)
  if (!all) toast('暂时无法获取金额，请稍后重试')
  return all
}
