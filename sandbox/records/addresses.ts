/*
 * Keeps each world's delivery addresses and looks them up for one person. The seeded rows hold
 * only an adcode, which regionAt expands into province, city and district when a world's list is
 * first asked for. addressOf searches only what addressesOf returns, so the id of somebody else's
 * address finds nothing.
 */
import { records, type Person, type World } from '../kit'
import { cities, cityCodeOf, placeOf, provinces } from './cities'

export interface AddressRecord {
  id: number
  person: number
  contact: string
  telephone: string
  province: string
  city: string
  district: string
  /** Adcodes. */
  province_id: string
  city_id: string
  district_id: string
  address: string
  is_default: 0 | 1
  longitude: string
  latitude: string
}

/** The three levels above and at a district, or a city that has none. */
export function regionAt(adcode: string) {
  const city = cities.find(({ id }) => id === cityCodeOf(adcode))
  // The seeded rows spread this result, and spreading undefined adds nothing, so an unknown city
  // there would leave out the region fields without an error.
  if (!city) return undefined
  const district = city.id === adcode ? undefined : placeOf(adcode)
  return {
    province: provinces.find(({ id }) => id === city.parent_id)!.name,
    city: city.name,
    district: district?.name ?? '',
    province_id: city.parent_id,
    city_id: city.id,
    district_id: district?.id ?? '',
  }
}

/**
 * Ids follow the order of the rows, from 501 on, so a row put in between shifts the later ones.
 */
export const addresses = records<AddressRecord[]>(() =>
  (
    [
      [10086, '林小满', '13800000001', '330108', '江南大道228号星光大厦A座1706', 0, '120.210862', '30.208126'],
      [10086, '林小满', '13800000001', '330106', '文三路259号桂花苑3幢2单元501室', 1, '120.132571', '30.276402'],
      [10086, '林国栋', '13905740218', '330203', '柳汀街118号月湖花园12幢302室', 0, '121.541209', '29.868713'],
      [10089, '许立夏', '13800000004', '330105', '体育场路333号武林公寓802室', 1, '120.163974', '30.276813'],
    ] as const
  ).map(([person, contact, telephone, adcode, address, is_default, longitude, latitude], index) => ({
    id: 501 + index,
    person,
    contact,
    telephone,
    ...regionAt(adcode)!,
    address,
    is_default,
    longitude,
    latitude,
  })),
)

export const addressesOf = (world: World, person: Person) => addresses(world).filter((one) => one.person === person.id)

/** The person's address of this id; without an id the default one, or else the first. */
export function addressOf(world: World, person: Person, id?: string | number): AddressRecord | undefined {
  const own = addressesOf(world, person)
  // A missing id or "0" counts as none: person 10086 then gets 502, the default. An id that isn't
  // found gives undefined, not the default.
  return Number(id) ? own.find((one) => one.id === Number(id)) : (own.find((one) => one.is_default) ?? own[0])
}
