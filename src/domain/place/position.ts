import { device, type Outcome, type Position } from '../../device'
import { later } from '../../engine/stack'
import { defaultCity, storedLocation } from '../../platform/location'

export const lastLocation = () => storedLocation() ?? defaultCity

export function lastPosition(): Position {
  const { lng, lat } = lastLocation()
  return { lng: Number(lng), lat: Number(lat) }
}

/** The chosen city's administrative code; "" before there is one. */
export const chosenCity = (): string => String(device.storage.get('cityCode') ?? '')

/** What the phone finds within a moment: nobody waits long for a list, or for ever for an unanswered question. */
export async function foundSoon<T>(looking: Promise<Outcome<T>>): Promise<T | undefined> {
  const outcome = await Promise.race([looking, new Promise<void>((resolve) => later(3000, resolve))])
  return outcome?.ok ? outcome.value : undefined
}

/** Where the phone is, or else where it was last. */
export const findPosition = async (system: 'wgs84' | 'gcj02'): Promise<Position> =>
  (await foundSoon(device.place.position(system))) ?? lastPosition()

/** The stored position; the phone is asked only where there is none. */
export const knownPosition = async (): Promise<Position> => (storedLocation() ? lastPosition() : findPosition('gcj02'))
