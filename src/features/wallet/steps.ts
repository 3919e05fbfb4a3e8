import { computed, watch } from 'vue'
import type { WalletPage } from '../../domain/wallet/webPage'
import { useTimers } from '../../engine/page'
import { succeeds, type ApiResult } from '../../platform/request'
import { useLoad } from '../../platform/useLoad'
import { toast } from '../../ui/feedback'
import { getWalletUser } from './api'

/** The number that SMS codes go to. The page works without it. */
export function useMobile(page: WalletPage) {
  const user = useLoad(() => getWalletUser(page))
  watch(
    () => user.refusal,
    (msg) => msg && toast(msg),
  )
  return computed(() => user.data?.mobile)
}

/** A page's last request: says that it went well, and leaves once that has been read. */
export function useFinish(leave: () => unknown) {
  const { leaveAfter } = useTimers()
  return async (answer: Promise<ApiResult>, text: string): Promise<boolean> => {
    if (!(await succeeds(answer))) return false
    toast(text, { icon: 'success' })
    leaveAfter(800, leave)
    return true
  }
}
