import { device, type PlacePosition } from '../device'
import { engine, later } from '../engine/stack'
import { toast } from '../ui/feedback'

/** A city's telephone code, such as "0571". */
type PhoneCode = `0${string}`
/** An administrative division, such as "330100". */
type DivisionCode = `${1 | 2 | 3 | 4 | 5 | 6 | 7 | 8}${string}`

export interface LocationRecord {
  province: string
  cityName: string
  cityCode: PhoneCode
  adcode: DivisionCode
  district: string
  lng: number | string
  lat: number | string
  /** Of the place, such as a building. */
  name: string
  /** "1" where the phone is, "0" the default city. */
  status: '1' | '0'
}

declare module '../device/types' {
  interface Stored {
    location: LocationRecord
    lngLat: Pick<LocationRecord, 'lng' | 'lat'> & { msg?: string }
    /** The chosen city, its name, and the chosen district or else the city. */
    cityCode: string
    cityText: string
    areaCode: string
    /** Where the hotel site searches. */
    hotelLocation: Pick<LocationRecord, 'lng' | 'lat' | 'cityName'> & { cityCode: string; locationStatus?: 'current' }
    /** 2 once the user has picked a place by hand. */
    locationType: 2
  }
}

export const defaultCity: LocationRecord = {
  province: '浙江省',
  adcode: '330100',
  cityCode: '0571',
  cityName: '杭州市',
  lng: '120.153576',
  lat: '30.287459',
  status: '0',
  district: '',
  name: '',
}

/** The last known location; nothing before the home page has first looked for one. */
export const storedLocation = () => device.storage.get('location')

/** Finds where the phone is, or falls back to the default city, and keeps it for all pages. */
export async function locate(): Promise<LocationRecord> {
  const found = await device.place.here()
  if (found.ok) return keep(toRecord(found.value))
  const from = engine.top
  later(500, () => engine.top === from && toast('获取位置信息失败，请检查设备定位是否开启'))
  return resetLocation()
}

/** Forgets the city chosen earlier, too. */
export function resetLocation(): LocationRecord {
  device.storage.remove('hotelLocation', 'cityText', 'cityCode')
  return keep(defaultCity)
}

function keep(location: LocationRecord): LocationRecord {
  const { lng, lat } = location
  device.storage.set('lngLat', { lng, lat, msg: '兼容处理，后续版本请尽量不要使用' })
  device.storage.set('location', location)
  return location
}

const toRecord = ({ lng, lat, name, address }: PlacePosition): LocationRecord => ({
  province: address.province,
  cityName: address.city,
  cityCode: address.citycode as PhoneCode,
  adcode: address.adcode as DivisionCode,
  district: address.district,
  lng,
  lat,
  name,
  status: '1',
})
