import type { Outcome, Position } from '../types'
import { done, no, phone } from './outcome'

/*
 * What a phone's browser can open by itself: apps that have an address of their own.
 */

/** A browser doesn't tell whether an app is there. One that is takes the front within this time. */
const patience = 2500

export function openScheme(address: string): Promise<Outcome> {
  return new Promise((resolve) => {
    const waiting = new AbortController()
    const end = (outcome: Outcome) => {
      waiting.abort()
      clearTimeout(timer)
      resolve(outcome)
    }
    let timer = setTimeout(() => end(no('notInstalled')), patience)
    document.addEventListener('visibilitychange', () => document.hidden && end(done), waiting)
    // The system may ask first, which takes the focus. After a yes, the app is in front a moment later.
    addEventListener('blur', () => clearTimeout(timer), waiting)
    addEventListener('focus', () => (timer = setTimeout(() => end(no('cancelled')), 1000)), waiting)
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
