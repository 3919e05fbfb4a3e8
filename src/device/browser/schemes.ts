import type { Outcome, Position } from '../types'
import { done, no, phone } from './outcome'

/*
 * What a phone's browser can open by itself: apps that have an address of their own.
 */

/** A browser doesn't tell whether an app is there. One that is takes the front within this time. */
const patience = 2500

export function openScheme(address: string): Promise<Outcome> {
  // A web address would take our place.
  if (/^https?:/i.test(address)) {
    window.open(address, '_blank', 'noopener')
    return Promise.resolve(done)
  }
  return new Promise((resolve) => {
    const waiting = new AbortController()
    const end = (outcome: Outcome) => {
      waiting.abort()
      resolve(outcome)
    }
    // The system's question whether to open the app takes the focus too.
    addEventListener('blur', () => end(done), waiting)
    document.addEventListener('visibilitychange', () => document.hidden && end(done), waiting)
    setTimeout(() => end(no('notInstalled')), patience)
    window.open(address, '_top')
  })
}

export const alipayScheme = (gateway: string) =>
  `alipays://platformapi/startapp?saId=10000007&qrcode=${encodeURI(gateway)}?_s=web-other`

export function mapScheme({ lng, lat, name }: Position & { name: string }): string {
  const label = encodeURIComponent(name)
  return phone().platform === 'ios'
    ? `maps://?ll=${lat},${lng}&q=${label}`
    : `geo:${lat},${lng}?q=${lat},${lng}(${label})`
}
