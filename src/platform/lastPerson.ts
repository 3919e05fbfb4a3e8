import { device } from '../device'
import { later } from '../engine/stack'
import { record, text } from './clean'
import { myRequest, signedOut } from './request'
import { session } from './session'

/* Who signed in last on this phone. It outlasts a sign-in that expires: the same person finds their own again, and nobody else. */

declare module '../device/types' {
  interface Stored {
    /** What the last person signed in with. */
    signedInAs: string
    /** Their member number, which stays the same however they sign in. */
    memberNumber: string
  }
}

/** In the place of a name that a slow line didn't tell. Nobody is taken for that person later. */
export const unknown = 'unknown'

export function rememberPerson(signedInAs: string | undefined, memberNumber: string): void {
  if (signedInAs) device.storage.set('signedInAs', signedInAs)
  if (memberNumber) device.storage.set('memberNumber', memberNumber)
}

/** Adds what a slow line didn't tell when they signed in. */
export function nameMember({ sn, mobile }: { sn?: string; mobile?: string }): void {
  if (!sn || device.storage.get('memberNumber')) return
  rememberPerson(device.storage.get('signedInAs') === unknown ? mobile || sn : undefined, sn)
}

export const isLastNumber = (memberNumber: string) => memberNumber === device.storage.get('memberNumber')

/** Whose sign-in it is, as the account itself says; nothing where that isn't answered soon. */
export async function memberOf(token: string, ms = 3000) {
  const nobody = { sn: '', mobile: '', nickname: '', hasEnded: false }
  const as = record({ sn: text, mobile: text, nickname: text })
  const asked = myRequest({ url: 'user/info', header: { token }, token: true, redirect: false, as }).then(
    ({ code, data }) => ({ ...(code === 1 ? data : nobody), hasEnded: signedOut.includes(code) }),
    () => nobody,
  )
  return Promise.race([asked, new Promise<typeof nobody>((resolve) => later(ms, () => resolve(nobody)))])
}

/** People change their number, and the way they sign in: what was typed decides only where no member number can. */
export async function isLastPerson(account: string | undefined, { sn, mobile }: { sn: string; mobile: string }) {
  const lastAccount = device.storage.get('signedInAs')
  const lastNumber = device.storage.get('memberNumber')
  if (sn && lastNumber) return sn === lastNumber
  // A number that was only bound can be anybody's.
  if (account === undefined && !sn) return false
  // Of whom WeChat has brought along, only the member number is known.
  if ((!lastAccount && !lastNumber) || [account, mobile].includes(lastAccount)) return true
  if (account !== undefined || !session.token) return false
  // An account's first number ends its old sign-in. Another account's leaves that as it was, still without one.
  const last = await memberOf(session.token)
  return last.hasEnded || last.sn === sn
}
