import { device, type Outcome, type PlacePosition, type Reason } from '../device'
import { engine } from '../engine/stack'
import { toast } from '../ui/feedback'
import { askPermission } from './purpose'

/*
 * Two records say where the user is: the place whose offers they have chosen to see, which only `choosePlace` changes,
 * and where their phone was last found, which only `findPhone` does. Both outlast the app's end.
 */

type Degrees = number | string

export interface ChosenPlace {
  /** Of the city, such as "330100". */
  cityCode: string
  /** Of the district, or else of the city. */
  areaCode: string
  name: string
  is_cooperate: boolean
  lng: Degrees
  lat: Degrees
  /** By hand. */
  picked?: boolean
  /** Where the phone was, for a place that was found by it. */
  spot?: { adcode: string; name: string }
}

export interface LocationRecord {
  province: string
  cityName: string
  /** A telephone code, such as "0571". */
  cityCode: string
  /** Of the district, such as "330106". */
  adcode: string
  district: string
  lng: Degrees
  lat: Degrees
  /** Of the place, such as a building. */
  name: string
  /** "1" where the phone is; "0" for what stands in for it. */
  status: '1' | '0'
}

/** What the operator's sites, and pages of their own, know the two records by. */
interface PublicKeys {
  location: LocationRecord
  lngLat: { lng: Degrees; lat: Degrees; msg: string }
  cityCode: string
  cityText?: string
  areaCode: string
  /** Where the hotel site searches. */
  hotelLocation?: { lng: Degrees; lat: Degrees; cityCode: string; cityName: string; locationStatus?: 'current' }
  /** 2 once the user has picked a place by hand. */
  locationType?: 2
}

declare module '../device/types' {
  interface Stored extends Required<PublicKeys> {
    chosenPlace: ChosenPlace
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

function publicKeys(place: ChosenPlace, phone?: LocationRecord): PublicKeys {
  const { cityCode, areaCode, name, lng, lat, picked, spot } = place
  const location = phone ?? { ...defaultCity, lng, lat }
  return {
    location,
    lngLat: { lng: location.lng, lat: location.lat, msg: '兼容处理，后续版本请尽量不要使用' },
    cityCode,
    areaCode,
    ...(picked && { cityText: name, hotelLocation: { lat, lng, cityCode, cityName: name }, locationType: 2 }),
    ...(spot && {
      cityText: areaCode === cityCode ? name : spot.name,
      hotelLocation: { lat, lng, cityCode: spot.adcode, cityName: spot.name, locationStatus: 'current' },
    }),
  }
}

function keep(place: ChosenPlace, phone?: LocationRecord): void {
  device.storage.remove('cityText', 'hotelLocation', 'locationType')
  device.storage.set('chosenPlace', place)
  for (const [key, value] of Object.entries(publicKeys(place, phone)))
    device.storage.set(key as keyof PublicKeys, value)
}

/** The default city where none was chosen. */
export const chosenPlace = (): ChosenPlace => device.storage.get('chosenPlace') ?? earlierChoice()

/** Earlier versions have kept the public keys alone. */
function earlierChoice(): ChosenPlace {
  const { get } = device.storage
  const cityCode = get('cityCode') || defaultCity.adcode
  const areaCode = get('areaCode') || cityCode
  const { lng, lat } = get('hotelLocation') ?? get('location') ?? defaultCity
  const picked = get('locationType') === 2
  const phone = phoneLocation()
  const name = picked ? get('cityText') : areaCode === phone?.adcode ? phone.district : phone?.cityName
  return { cityCode, areaCode, name: name || defaultCity.cityName, is_cooperate: false, lng, lat, picked }
}

export const choosePlace = (place: ChosenPlace): void => keep(place, phoneLocation())

/** Where the phone was last found, if ever. */
export function phoneLocation(): LocationRecord | undefined {
  const location = device.storage.get('location')
  return location?.status === '0' ? undefined : location
}

/** Asks the phone where it is, and its user before where they haven't decided yet. */
export async function findPhone(): Promise<Outcome<LocationRecord>> {
  if (!(await askPermission('location'))) return { ok: false, reason: 'refused' }
  const found = await device.place.here()
  if (!found.ok) return found
  const location = toRecord(found.value)
  keep(chosenPlace(), location)
  return { ok: true, value: location }
}

export const whyLost = ({ reason }: { reason: Reason }): string =>
  reason === 'refused' ? '获取位置失败' : '获取位置信息失败，请检查设备定位是否开启'

/** For a user who has asked for it: they are told where the phone isn't found. */
export async function findForUser(): Promise<LocationRecord | undefined> {
  const from = engine.top
  const found = await findPhone()
  if (found.ok) return found.value
  if (engine.top === from) toast(whyLost(found))
  return undefined
}

/** Where distances are measured from: the phone, or before it was found the chosen place. */
export const standpoint = (): LocationRecord => publicKeys(chosenPlace(), phoneLocation()).location

const toRecord = ({ lng, lat, name, address }: PlacePosition): LocationRecord => ({
  province: address.province,
  cityName: address.city,
  cityCode: address.citycode,
  adcode: address.adcode,
  district: address.district,
  lng,
  lat,
  name,
  status: '1',
})
