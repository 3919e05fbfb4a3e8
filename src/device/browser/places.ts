import type { Outcome, PlacePosition, Position } from '../types'
import { addressAt } from './mapService'
import { no, phone, yes } from './outcome'

/*
 * Receivers know positions in WGS84; maps in China show GCJ-02, which is shifted by up to some 700 m.
 */

const axis = 6378245
const flatness = 0.006693421622965943

function shift({ lng, lat }: Position): Position {
  const [x, y] = [lng - 105, lat - 35]
  const wave = (value: number, ...parts: [factor: number, length: number][]) =>
    parts.reduce((sum, [factor, length]) => sum + (factor * 2 * Math.sin((value * Math.PI) / length)) / 3, 0)
  const ripple = wave(x, [20, 1 / 6], [20, 1 / 2])
  const north =
    -100 +
    2 * x +
    3 * y +
    0.2 * y * y +
    0.1 * x * y +
    0.2 * Math.sqrt(Math.abs(x)) +
    ripple +
    wave(y, [20, 1], [40, 3], [160, 12], [320, 30])
  const east =
    300 +
    x +
    2 * y +
    0.1 * x * x +
    0.1 * x * y +
    0.1 * Math.sqrt(Math.abs(x)) +
    ripple +
    wave(x, [20, 1], [40, 3], [150, 12], [300, 30])
  const angle = (lat * Math.PI) / 180
  const bend = 1 - flatness * Math.sin(angle) ** 2
  return {
    lng: (east * 180) / ((axis / Math.sqrt(bend)) * Math.cos(angle) * Math.PI),
    lat: (north * 180) / (((axis * (1 - flatness)) / (bend * Math.sqrt(bend))) * Math.PI),
  }
}

const isShifted = ({ lng, lat }: Position) => lng > 72 && lng < 137.9 && lat > 0.8 && lat < 55.9

export function toGcj02(at: Position): Position {
  if (!isShifted(at)) return at
  const by = shift(at)
  return { lng: at.lng + by.lng, lat: at.lat + by.lat }
}

export function toWgs84(at: Position): Position {
  const there = toGcj02(at)
  return { lng: 2 * at.lng - there.lng, lat: 2 * at.lat - there.lat }
}

export async function position(datum: 'wgs84' | 'gcj02'): Promise<Outcome<Position>> {
  const { refused, position: set } = phone()
  if (refused.includes('location')) return no('refused')
  if (set) return yes(datum === 'gcj02' ? set : toWgs84(set))
  return new Promise((resolve) => {
    navigator.geolocation.getCurrentPosition(
      ({ coords: { longitude: lng, latitude: lat } }) =>
        resolve(yes(datum === 'wgs84' ? { lng, lat } : toGcj02({ lng, lat }))),
      (error) => resolve(no(error.code === error.PERMISSION_DENIED ? 'refused' : 'failed', error.message)),
      { timeout: 10_000, maximumAge: 60_000 },
    )
  })
}

/** Has the browser ask its user now, while the app says what for. Waits for their answer, not for a position. */
export async function mayLocate(): Promise<boolean> {
  if (phone().position) return true
  // Other apps' browsers may not tell, so the position's coming counts too.
  const permission = await navigator.permissions?.query({ name: 'geolocation' }).catch(() => undefined)
  if (permission && permission.state !== 'prompt') return permission.state === 'granted'
  return new Promise((resolve) => {
    permission?.addEventListener('change', () => resolve(permission.state === 'granted'))
    void position('wgs84').then((found) => resolve(found.ok || found.reason !== 'refused'))
  })
}

export async function here(named?: Position): Promise<Outcome<PlacePosition>> {
  const at = named ? yes(named) : await position('gcj02')
  return at.ok ? addressAt(at.value) : at
}

export { around, tips } from './mapService'
