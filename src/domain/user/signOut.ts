import { homePath, later } from '../../engine/stack'
import { forgetPages, forgetPerson } from '../../platform/forget'
import { dropStores } from '../../platform/stores'

/**
 * Leaves nothing of the signed-in person to the next one. The sign-in ends at once; after `ms`, the time to read why,
 * the app starts anew at the home page.
 */
export function signOut(ms: number): void {
  forgetPerson()
  later(ms, () => {
    forgetPages(homePath)
    dropStores()
  })
}
