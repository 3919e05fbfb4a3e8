import { shallowReactive } from 'vue'
import { cityAt, deepAddress, getCityList, type LetterGroup, type Place } from '../../domain/place/cities'
import { usePage } from '../../engine/page'
import { chosenPlace, choosePlace, findForUser, phoneLocation, type ChosenPlace } from '../../platform/location'
import { onlyNewest } from '../../platform/newest'
import { reportPosition } from './api'

/** The city whose content the home page shows, and the ways to choose it; each ends in `sendAddMethod`. */
export function useCity(sendAddMethod: () => Promise<unknown>) {
  const page = usePage()
  const { begin } = onlyNewest()
  const city = shallowReactive({
    cityCode: '',
    cityText: '',
    /** Of the chosen district, if any; a city where the phone is stands for one. */
    districtAdcode: '',
    title: '',
    /** Where the phone is. */
    located: phoneLocation(),
    cityIndexList: [] as LetterGroup[],
    hotCityList: [] as Place[],
    /** The list of places is open. */
    cityPopup: false,
  })

  async function _initAddress(): Promise<void> {
    const { code, data } = await getCityList()
    if (code !== 1) return
    city.hotCityList = data.hot_list
    city.cityIndexList = deepAddress(data.list.province)
  }

  /** Shows a place, which all other pages then go by. */
  function show(place: ChosenPlace): Promise<unknown> {
    begin()
    choosePlace(place)
    const { cityCode, areaCode, name, is_cooperate } = place
    city.cityCode = cityCode
    city.districtAdcode = place.spot || areaCode !== cityCode ? areaCode : ''
    city.cityText = name
    city.title = is_cooperate ? `Lumiq-${name.replace(/[市区县]/g, '')}站` : 'Lumiq'
    // The default city is named in the window's title alone.
    page.setTitle(place.picked || place.spot ? city.title : 'Lumiq-杭州站')
    return sendAddMethod()
  }

  const showAgain = () => show(chosenPlace())

  /** Shows the city where the phone is, or its district. */
  function selectNowCity(): Promise<unknown> {
    city.cityPopup = false
    const { located } = city
    const { city: found, district } = cityAt(city.cityIndexList, located)
    if (!located || !found) return showAgain()

    const { lng, lat, adcode, name } = located
    const { id: areaCode, gcj02_lng, gcj02_lat } = district ?? found
    const at = district ? { lng: gcj02_lng, lat: gcj02_lat } : { lng, lat }
    void reportPosition({ ...at, adcode, district_adcode: areaCode })
    const named = district?.is_cooperate ? district : found
    return show({
      cityCode: found.id,
      areaCode,
      name: named.name,
      is_cooperate: named.is_cooperate,
      lng,
      lat,
      spot: { adcode, name },
    })
  }

  /** Shows a place picked from the list. */
  function selectCity({ id, parent_id, level, name, is_cooperate, gcj02_lng: lng, gcj02_lat: lat }: Place) {
    city.cityPopup = false
    return show({ cityCode: level === 3 ? parent_id : id, areaCode: id, name, is_cooperate, lng, lat, picked: true })
  }

  /** Finds out where the phone is, and shows the city there. That can take long: a place picked meanwhile stays. */
  async function getLocation(): Promise<void> {
    const isNewest = begin()
    // The position is looked up in the list, which a start without a connection has missed.
    const listed = Promise.allSettled([city.cityIndexList.length || _initAddress()])
    const found = await findForUser()
    await listed
    if (found) city.located = found
    if (isNewest()) await (found ? selectNowCity() : showAgain())
  }

  return { city, _initAddress, showAgain, selectNowCity, selectCity, getLocation }
}
