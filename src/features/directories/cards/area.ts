import { device } from '../../../device'
import { getCityList } from '../../../domain/place/cities'
import { chosenCity, foundSoon, lastLocation } from '../../../domain/place/position'
import { dataOf } from '../../../platform/request'

export type Area = Awaited<ReturnType<typeof findArea>>

/** The chosen city; before there is one, that where the phone is, or else was last. */
export async function findArea() {
  const last = lastLocation()
  if (chosenCity()) {
    const { lng, lat } = device.storage.get('lngLat') ?? last
    return { adcode: chosenCity(), lng, lat }
  }
  const here = await foundSoon(device.place.here())
  const cities = here && (await dataOf(getCityList()).catch(() => undefined))
  const city = cities?.list.province.flatMap((one) => one.city).find((one) => one.city_code === here?.address.citycode)
  if (!here || !city) return { adcode: `${last.adcode.slice(0, 4)}00`, lng: last.lng, lat: last.lat }
  device.storage.set('cityCode', city.id)
  return { adcode: city.id, lng: here.lng, lat: here.lat }
}
