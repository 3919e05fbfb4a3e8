import { shallowReactive } from 'vue'
import { device } from '../../device'
import { deepAddress, getCityList, type LetterGroup, type Place } from '../../domain/place/cities'
import { usePage } from '../../engine/page'
import { permissionAuthFunc } from '../../platform/permission'
import { defaultCity, locate, resetLocation, storedLocation, type LocationRecord } from '../../platform/location'
import { toast } from '../../ui/feedback'
import { reportPosition } from './api'

const { storage } = device

/** What other pages read the chosen city by; a store that fails for a moment gets it again. */
function keep(key: 'cityCode' | 'cityText', value: string): void {
  for (let tries = 4; tries > 0 && !storage.set(key, value); tries--);
}

/** The city whose content the home page shows, and the ways to choose it; each ends in `sendAddMethod`. */
export function useCity(sendAddMethod: () => Promise<unknown>) {
  const page = usePage()
  const city = shallowReactive({
    cityCode: defaultCity.adcode as string,
    cityText: defaultCity.cityName,
    districtAdcode: '',
    lng: '' as string | number,
    lat: '' as string | number,
    title: 'Lumiq',
    /** Where the phone is. */
    located: undefined as LocationRecord | undefined,
    cityIndexList: [] as LetterGroup[],
    hotCityList: [] as Place[],
    /** The list of places is open. */
    cityPopup: false,
  })

  function setTitle(place?: Place): void {
    city.title = place?.is_cooperate ? `Lumiq-${place.name.replace(/[市区县]/g, '')}站` : 'Lumiq'
    page.setTitle(city.title)
  }
  /** It may be known only once the user is on another tab, which has nothing to do with it. */
  const tellNoPosition = () => void (page.isOnTop.value && toast('获取位置失败'))
  const closePopup = () => (city.cityPopup = false)
  const keepArea = () => storage.set('areaCode', city.districtAdcode || city.cityCode)

  async function _initAddress(): Promise<void> {
    const { code, data } = await getCityList()
    if (code !== 1) return
    city.hotCityList = data.hot_list
    city.cityIndexList = deepAddress(data.list.province)
  }

  /** Shows the default city. */
  function failAddress(tell: boolean): Promise<unknown> {
    if (tell) tellNoPosition()
    city.cityCode = defaultCity.adcode
    city.cityText = defaultCity.cityName
    setTitle()
    page.setTitle('Lumiq-杭州站')
    keep('cityCode', city.cityCode)
    // The district chosen last stays, but not one of another city.
    if (!String(storage.get('areaCode')).startsWith('3301')) {
      city.districtAdcode = ''
      keepArea()
    }
    return sendAddMethod()
  }

  /** Shows the city where the phone is, as last found. */
  function userGetLocation(): Promise<unknown> {
    const found = storedLocation()
    if (found?.status !== '1') return failAddress(true)
    Object.assign(city, { located: found, lng: found.lng, lat: found.lat })
    storage.remove('locationType')
    storage.set('hotelLocation', found)
    return selectNowCity()
  }

  function selectNowCity(): Promise<unknown> {
    const { located } = city
    closePopup()
    const found = city.cityIndexList.flatMap((group) => group.city).find((one) => one.city_code === located?.cityCode)
    if (!located || !found) return sendAddMethod()

    const { lat, lng, adcode, name } = located
    const district = found.district.find((one) => one.id === adcode)
    const named = district?.is_cooperate ? district : found
    city.cityText = named.name
    city.cityCode = found.id
    city.districtAdcode = (district ?? found).id
    city.located = { ...located, cityName: found.name }
    setTitle(named)
    keep('cityText', district ? name : found.name)
    keep('cityCode', found.id)
    storage.set('hotelLocation', { lat, lng, cityCode: adcode, cityName: name, locationStatus: 'current' })
    keepArea()
    void updateUserLocation(district?.gcj02_lng ?? lng, district?.gcj02_lat ?? lat, adcode)
    return sendAddMethod()
  }

  async function updateUserLocation(lng: string | number, lat: string | number, adcode: string): Promise<void> {
    Object.assign(city, { lng, lat })
    const data = { lng, lat, adcode, district_adcode: city.districtAdcode }
    const { code } = await reportPosition(data)
    if (code === 1) keepArea()
  }

  let picked: Place | undefined
  /** Shows a place picked from the list. */
  function selectCity(place: Place): Promise<unknown> {
    picked = place
    closePopup()
    const isDistrict = place.level === 3
    const { gcj02_lng: lng, gcj02_lat: lat } = place
    city.cityCode = isDistrict ? place.parent_id : place.id
    city.districtAdcode = isDistrict ? place.id : ''
    city.cityText = place.name
    setTitle(place)
    // A real position stays; in its absence the place stands for it.
    const location = storedLocation()
    if (location?.status === '0') {
      Object.assign(city, { lng, lat })
      storage.set('lngLat', { lng, lat })
      storage.set('location', { ...location, lng, lat })
    }
    storage.set('hotelLocation', { lat, lng, cityCode: city.cityCode, cityName: place.name })
    keepArea()
    storage.set('locationType', 2)
    keep('cityCode', city.cityCode)
    keep('cityText', place.name)
    return sendAddMethod()
  }

  /** Finds out where the phone is, and shows the city there. */
  async function getLocation(): Promise<void> {
    picked = undefined
    // The position is looked up in the list, which a start without a connection has missed.
    const listed = Promise.allSettled([city.cityIndexList.length || _initAddress()])
    if (await permissionAuthFunc('location')) await locate()
    else resetLocation()
    await listed
    // That can take long: a place picked meanwhile stays.
    await (picked ? selectCity(picked) : userGetLocation())
  }

  function defaultLocation(): Promise<unknown> {
    resetLocation()
    return failAddress(false)
  }

  return {
    city,
    tellNoPosition,
    _initAddress,
    defaultLocation,
    userGetLocation,
    selectNowCity,
    selectCity,
    getLocation,
  }
}
