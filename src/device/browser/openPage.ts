import type { Outcome } from '../types'
import { done, no } from './outcome'

/** A tab of its own. Browsers open one soon after a tap, and one for each; the answer says whether this one did. */
export function openPage(address: string): Outcome {
  // With "noopener" nobody would learn of a blocked page.
  const page = window.open(address, '_blank')
  if (!page) return no('refused')
  page.opener = null
  return done
}
