import { ask } from '../ui/feedback'
import { lostAnswer, type Change } from './change'
import { unsettled } from './unsettled'

/*
 * Codes that work once, of printed cards and of coupons. After a lost answer such a code is refused as used, though this
 * very user has used it: the phone remembers the try.
 */

/** Too little of the code to redeem it. */
const tryOf = (code: string) => ({ kind: 'code', key: code.slice(4).slice(-4) })

/** Whether an earlier try got no answer. */
export const wasTried = (code: string): boolean => Boolean(unsettled.find(tryOf(code)))

/** The server calls the code unused. */
export const forgetTry = (code: string): void => unsettled.clear(tryOf(code))

export async function redeem<T>(code: string, send: (code: string) => Promise<Change<T>>): Promise<Change<T>> {
  const before = wasTried(code)
  unsettled.note(tryOf(code))
  const ended = await send(code)
  if (ended.is === 'done' || (ended.is === 'refused' && !before)) forgetTry(code)
  return ended
}

/** After the refusal of a code that `wasTried`. True when the user goes to see what it has brought. */
export const offerToLook = (refusal: string, confirmText: string) =>
  ask({ title: '提示', content: `${refusal}\n${lostAnswer}`, confirmText })
