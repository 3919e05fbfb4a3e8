import { onShown } from '../engine/page'
import { session } from './session'

/**
 * `onShown` for a request that needs a sign-in. After the first show it waits for one: whoever has just backed out of the
 * sign-in page would be sent there again.
 */
export function onShownSignedIn(step: (isAnew: boolean) => unknown): void {
  let wasShown = false
  onShown((isAnew) => {
    const asks = !wasShown || session.token
    wasShown = true
    if (asks) step(isAnew)
  })
}
