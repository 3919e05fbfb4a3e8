import { read } from '../../platform/calls'
import { flag, id, list, num, record, text, type Clean } from '../../platform/clean'
import type { LocationRecord } from '../../platform/location'

const placeFields = {
  /** Its administrative code, such as "330100". */
  id,
  /** Of a district: its city. */
  parent_id: id,
  name: text,
  /** 2 a city, 3 a district. */
  level: num,
  is_cooperate: flag,
  gcj02_lng: text,
  gcj02_lat: text,
}
const place = record(placeFields)
/** A city, or one of its districts. */
export type Place = Clean<typeof place>

const city = record({ ...placeFields, pinyin: text, city_code: text, district: list(place) })
export type City = Clean<typeof city>

const cityList = record({
  list: record({ province: list(record({ id, name: text, city: list(city) })) }),
  hot_list: list(place),
})
export const getCityList = () => read('homeCityList', {}, cityList)

export interface LetterGroup {
  word: string
  city: City[]
}

/** The cities by the first letter of their names. */
export function deepAddress(provinces: { city: City[] }[]): LetterGroup[] {
  const cities = provinces.flatMap((province) => province.city)
  return [...'ABCDEFGHIJKLMNOPQRSTUVWXYZ']
    .map((word) => ({ word, city: cities.filter(({ pinyin }) => pinyin[0]?.toUpperCase() === word) }))
    .filter((group) => group.city.length > 0)
}

/** The listed city where a phone is, and its district where that is listed too. */
export function cityAt(groups: LetterGroup[], phone?: LocationRecord): { city?: City; district?: Place } {
  const city = groups.flatMap((group) => group.city).find((one) => one.city_code === phone?.cityCode)
  return { city, district: city?.district.find(({ id }) => id === phone?.adcode) }
}
