/*
 * Turns positions and keywords into addresses and places by asking the map service over HTTP. Each
 * exported query gives `look` a path, its parameters and a reader; `look` checks the settings,
 * sends the request, checks the status and runs the reader. A reader may throw on an answer it
 * can't use, since `look` turns that into a `failed` outcome.
 */
import { config } from '../../base/config'
import type { Outcome, Place, PlacePosition, Position } from '../types'
import { http } from './net'
import { attempt, no } from './outcome'

/*
 * A browser has no map of its own: AMap's web service, version 3, knows the addresses and the places.
 */

type Fields = Record<string, unknown>

/** The service writes an absent text as `[]`. */
const text = (value: unknown) => (typeof value === 'string' ? value : '')
/**
 * Longitude goes first, rounded to six decimals: lng 116.4 and lat 39.9 give
 * "116.400000,39.900000".
 */
const point = ({ lng, lat }: Position) => `${lng.toFixed(6)},${lat.toFixed(6)}`

async function look<T>(
  what: string,
  details: Record<string, string>,
  read: (answer: Fields) => T,
): Promise<Outcome<T>> {
  const missing = (['mapUrl', 'MAP_WEBAPI_KEY'] as const).filter((name) => !config[name])
  if (missing.length) {
    // The app runs without places, so this doesn't hold up its start.
    console.error(`settings.js 缺少配置：${missing.join('、')}`)
    return no('unsupported')
  }
  const query = new URLSearchParams({ key: config.MAP_WEBAPI_KEY, ...details })
  const answer = await http({ url: `${config.mapUrl}${what}?${query}`, method: 'GET', headers: {}, timeout: 10_000 })
  if (!answer.ok) return answer
  // Parsing happens inside `attempt`, so a reply that isn't JSON ends as `failed`, too.
  return attempt(async () => {
    const fields = JSON.parse(answer.value.text) as Fields
    // A refusal arrives in the body, whatever the HTTP status; its `info` becomes the outcome's
    // message.
    if (String(fields.status) !== '1') throw new Error(text(fields.info))
    return read(fields)
  })
}

export const addressAt = (at: Position): Promise<Outcome<PlacePosition>> =>
  look('geocode/regeo', { location: point(at) }, ({ regeocode }) => {
    const { province, city, citycode, adcode, district, building, neighborhood, township } = (
      regeocode as { addressComponent: Fields }
    ).addressComponent
    // An absent code comes as `[]`, which `text` makes empty. The whole lookup then fails, so a
    // successful one always has an `adcode`.
    if (!text(adcode)) throw new Error('No address there')
    return {
      lng: at.lng,
      lat: at.lat,
      name: text((building as Fields)?.name) || text((neighborhood as Fields)?.name) || text(township),
      address: {
        province: text(province),
        // A municipality is its own city.
        city: text(city) || text(province),
        citycode: text(citycode),
        adcode: text(adcode),
        district: text(district),
      },
    }
  })

/** Tips also name bus lines and mere words, which lie nowhere. */
const placesOf = (found: unknown): Place[] =>
  (found as Fields[])
    .filter(({ location }) => text(location))
    .map(({ id, name, address, adcode, adname, district, location, distance }) => {
      // "116.4,39.9" gives lng 116.4 and lat 39.9. The filter above has already dropped the empty
      // ones.
      const [lng = 0, lat = 0] = text(location).split(',').map(Number)
      return {
        id: text(id) || text(location),
        name: text(name),
        address: text(address),
        adcode: text(adcode),
        district: text(adname) || text(district),
        lng,
        lat,
        distance: text(distance) ? Number(distance) : undefined,
      }
    })

export const around = (at: Position, keywords = '') =>
  look('place/around', { location: point(at), keywords, extensions: 'all' }, ({ pois }) => placesOf(pois))

/**
 * Without `near`, location and city are sent empty.
 */
export const tips = (keywords: string, near?: PlacePosition) =>
  look(
    'assistant/inputtips',
    { keywords, location: near ? point(near) : '', city: near?.address.adcode ?? '' },
    (answer) => placesOf(answer.tips),
  )
