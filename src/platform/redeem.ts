import { readAnew } from '../engine/stack'
import { ask, toast } from '../ui/feedback'
import { look, lostAnswer, type Change } from './change'
import { withoutAnswer, type ApiResult } from './request'
import { unsettled } from './unsettled'

/*
 * Codes that work once, of printed cards and of coupons. After a lost answer such a code is refused as used, though this
 * very user has used it: the phone remembers the try.
 */

/** Too little of the code to redeem it. */
const tryOf = (code: string) => ({ kind: 'code', key: code.slice(4).slice(-4) })

/** Whether an earlier try got no answer. */
export const wasTried = (code: string): boolean => Boolean(unsettled.find(tryOf(code)))

/** Where it is known what became of the code. */
export const forgetTry = (code: string): void => unsettled.clear(tryOf(code))

/** Where the page that sent a code has been left: says so in passing, and has the page on screen read what it brought. */
export function tellLate(text: string): void {
  toast(text, { icon: 'success' })
  readAnew()
}

export async function redeem<T>(code: string, send: (code: string) => Promise<Change<T>>): Promise<Change<T>> {
  const before = wasTried(code)
  unsettled.note(tryOf(code))
  const ended = await send(code)
  if (ended.is === 'done' || (ended.is === 'refused' && !before)) forgetTry(code)
  return ended
}

/** For a look at what a code brings, before and after it is sent. Without an answer soon, the code is sent all the same. */
export const glance = <T>(request: () => Promise<ApiResult<T>>) => look(request, 3000).catch(withoutAnswer)

/** After the refusal of a code that `wasTried`. True when the user goes to see what it has brought. */
export const offerToLook = (refusal: string, confirmText: string) =>
  ask({ title: '提示', content: `${refusal}\n${lostAnswer}`, confirmText })
