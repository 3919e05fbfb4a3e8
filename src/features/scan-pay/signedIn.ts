import { usePage } from '../../engine/page'
import { navigateTo } from '../../engine/stack'
import { session } from '../../platform/session'

/**
 * For a page that is of no use without a sign-in. Answers whether there is one; otherwise it opens the sign-in page, and
 * leaves when the user has come back from there without.
 */
export function useSignInGate(): () => boolean {
  const { isOnTop, leave } = usePage()
  let asked = false

  function send() {
    if (!isOnTop.value) return
    if (asked) return leave()
    asked = true
    navigateTo('otherPages/pages/login/index')
  }

  return () => {
    // Not in the middle of the step that shows this page.
    if (!session.token) queueMicrotask(send)
    return Boolean(session.token)
  }
}
