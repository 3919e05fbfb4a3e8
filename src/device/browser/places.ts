import gcoord, { type CRSTypes } from 'gcoord'
import type { Outcome, PlacePosition, Position } from '../types'
import { addressAt } from './mapService'
import { no, phone, yes } from './outcome'

/** Receivers know positions in WGS84; maps in China show GCJ-02, which is shifted by up to some 700 m. */
function shift({ lng, lat }: Position, from: CRSTypes, to: CRSTypes): Position {
  const [x, y] = gcoord.transform([lng, lat], from, to) as [number, number]
  return { lng: x, lat: y }
}
export const toGcj02 = (at: Position) => shift(at, gcoord.WGS84, gcoord.GCJ02)
export const toWgs84 = (at: Position) => shift(at, gcoord.GCJ02, gcoord.WGS84)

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

// Other apps' browsers may not tell.
const permission = () => navigator.permissions?.query({ name: 'geolocation' }).catch(() => undefined)

export async function isAllowed(): Promise<boolean> {
  const { refused, position } = phone()
  return !refused.includes('location') && (!!position || (await permission())?.state === 'granted')
}

/** Has the browser ask its user now, while the app says what for. Waits for their answer, not for a position. */
export async function mayLocate(): Promise<boolean> {
  if (phone().position) return true
  const told = await permission()
  if (told && told.state !== 'prompt') return told.state === 'granted'
  return new Promise((resolve) => {
    told?.addEventListener('change', () => resolve(told.state === 'granted'))
    // Where nothing is told, the position's coming counts.
    void position('wgs84').then((found) => resolve(found.ok || found.reason !== 'refused'))
  })
}

export async function here(named?: Position): Promise<Outcome<PlacePosition>> {
  const at = named ? yes(named) : await position('gcj02')
  return at.ok ? addressAt(at.value) : at
}

export { around, tips } from './mapService'
