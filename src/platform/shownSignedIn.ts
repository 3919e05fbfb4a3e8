import { inject } from 'vue'
import { onOutdated, onShown, pageKey } from '../engine/page'
import { session } from './session'

/**
 * `keepFresh` for a request that needs a sign-in. After the first show it waits for one: whoever has just backed out of the
 * sign-in page would be sent there again. `read` is for a step that does more than read.
 */
export function onShownSignedIn(step: () => unknown, read = step): void {
  // A component may be made after that.
  let wasShown = Boolean(inject(pageKey)?.mounted)
  onShown(() => {
    const asks = !wasShown || session.token
    wasShown = true
    if (asks) step()
  })
  onOutdated(() => session.token && read())
}
