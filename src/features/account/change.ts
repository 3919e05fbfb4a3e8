import { usePage, useTimers } from '../../engine/page'
import { navigateBack } from '../../engine/stack'
import { done, type Change } from '../../platform/change'
import { toast } from '../../ui/feedback'
import { forGood, useBusy } from '../../ui/useBusy'

/** Sends a new number or password. Then back to the settings, past the security list, which shows the old state. */
export function useChange() {
  const { isOnly, leave } = usePage()
  const { leaveAfter } = useTimers()
  const { busy, once } = useBusy()

  /** `find` looks whether it was changed. */
  const send = (request: () => Promise<Change>, find?: () => Promise<boolean>) =>
    once(async () => {
      if (!(await done(request(), { find }))) return
      toast('修改成功', { icon: 'success' })
      leaveAfter(1500, () => (isOnly() ? leave() : navigateBack(2)))
      return forGood
    })

  return { busy, send }
}
