import { config } from '../../base/config'
import { device } from '../../device'
import { clientVal } from '../../platform/request'
import { session } from '../../platform/session'

/* The operator's hotel and meal sites. Their addresses carry the token: never log one. */

declare module '../../device/types' {
  interface Stored {
    /** Only ever handed on to the hotel site. */
    userLocation: string
  }
}

const encoded = (value: object) => encodeURIComponent(JSON.stringify(value))

/** The site reads these values undecoded, so only the signs that would end one are escaped. */
const kept = (value: string) => value.replace(/[&#%]/g, encodeURIComponent)

/** "" where no site is configured. */
function siteAddress(base: string, path: string, fields: Record<string, string>): string {
  const applet = encoded({ token: session.token, client: clientVal(), version: config.version })
  const query = Object.entries({ applet, ...fields }).flatMap(([key, value]) => (value ? `${key}=${value}` : []))
  return base && base + path + (path.includes('?') ? '&' : '?') + query.join('&')
}

export function hotelAddress(path: string): string {
  const stored = (key: 'userLocation' | 'cityCode' | 'cityText' | 'locationType') =>
    kept(String(device.storage.get(key) ?? ''))
  const location = device.storage.get('hotelLocation') || device.storage.get('location')
  return siteAddress(config.HOTEL_URL, path, {
    location: location ? kept(JSON.stringify(location)) : '',
    userLocation: stored('userLocation'),
    cityCode: stored('cityCode'),
    cityText: stored('cityText'),
    locationType: stored('locationType') || '1',
  })
}

export const mealAddress = (otherParams: object): string =>
  siteAddress(config.MEAL_URL, '', { otherParams: encoded(otherParams) })
