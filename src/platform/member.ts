import { device } from '../device'

/**
 * Keeps whose the sign-in is, where a slow line didn't tell in time when it was made: nameless, they would pass for somebody
 * else at the next one, and find nothing of their own.
 */
export function nameMember({ sn, mobile }: { sn?: string; mobile?: string }): void {
  if (!sn || device.storage.get('memberNumber')) return
  device.storage.set('memberNumber', sn)
  if (device.storage.get('signedInAs') === 'unknown') device.storage.set('signedInAs', mobile || sn)
}
