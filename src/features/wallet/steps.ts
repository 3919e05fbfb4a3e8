import { computed, watch } from 'vue'
import type { WalletPage } from '../../domain/wallet/webPage'
import { useTimers } from '../../engine/page'
import { done, type Change } from '../../platform/change'
import { useLoad } from '../../platform/useLoad'
import { toast } from '../../ui/feedback'
import { getWalletUser } from './api'

/** The number that SMS codes go to. The page works without it. */
export function useMobile(page: WalletPage) {
  const user = useLoad(() => getWalletUser(page))
  watch(
    () => user.refusal,
    // A missing sign-in is said by the keyboard's place, with the way to it.
    (msg) => msg && !user.needsSignIn && toast(msg),
  )
  return computed(() => user.data?.mobile)
}

/** The wallet tells nobody which password it has. */
const mayHold = async () => toast('没有收到结果，新密码可能已经生效')

/** A page's last request: says that it went well, and leaves once that has been read. */
export function useFinish(leave: () => unknown) {
  const { leaveAfter } = useTimers()
  return async (change: Promise<Change>, text: string, find?: () => Promise<boolean>): Promise<boolean> => {
    if (!(await done(change, find ? { find } : { ifUnknown: mayHold }))) return false
    toast(text, { icon: 'success' })
    leaveAfter(800, leave)
    return true
  }
}
