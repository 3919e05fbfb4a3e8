import { expect, test } from 'vitest'
import { openApp } from '../../tests/app'
import { device, type Outcome } from '../device'
import { chosenPlace, choosePlace, findPhone, standpoint } from './location'
import { searchArea } from './nearby'

const at = 'otherPages/pages/testUrl/webViewUrl'
const msg = '兼容处理，后续版本请尽量不要使用'
const stored = (...keys: string[]) => keys.map((key) => device.storage.get(key as never))
const deqing = { cityCode: '330500', areaCode: '330521', name: '德清县', lng: '119.977512', lat: '30.542517' }

test('where the phone is found changes no chosen place, and one that is lost loses nothing', async () => {
  const app = await openApp({ at, phone: { position: { lng: 120.094012, lat: 30.925534 } } })
  choosePlace({ ...deqing, is_cooperate: true, picked: true })
  const here = { cityName: '湖州市', cityCode: '0572', adcode: '330502', name: '湖州南太湖', status: '1' }
  expect(await findPhone()).toMatchObject({ value: here })
  await app.world.set({ phone: { refused: ['location'] } as never })
  expect(await findPhone()).toMatchObject({ ok: false })
  expect(standpoint()).toMatchObject(here)
  expect(stored('location', 'lngLat')).toMatchObject([here, { lng: 120.094012, lat: 30.925534, msg }])
  expect(stored('cityCode', 'cityText', 'areaCode', 'locationType')).toEqual(['330500', '德清县', '330521', 2])
})

test('a phone that has kept only the public keys keeps its place', async () => {
  const { cityCode, areaCode, name: cityText, lng, lat } = deqing
  const hotelLocation = { lng, lat, cityCode, cityName: cityText }
  await openApp({ at, stored: { cityCode, areaCode, cityText, hotelLocation, locationType: 2 } })
  expect(chosenPlace()).toMatchObject(deqing)
})

test('lists ask a phone that gives no position once, and then measure from the chosen place', async () => {
  let asked = 0
  const here = async (): Promise<Outcome<never>> => (asked++, { ok: false, reason: 'failed' })
  await openApp({ at, device: { place: { here } }, stored: { cityCode: '330500' } })
  await searchArea()
  expect(await searchArea()).toEqual({ adcode: '330500', lng: 120.153576, lat: 30.287459 })
  expect(asked).toBe(1)
})

test.each([
  ['looked for again', 120.094012, []],
  ['left in peace where that would ask its user', 120.2, ['location']],
])('a phone that was found before is %s, and no list waits for it', async (_, lng, refused) => {
  const location = { lng: '120.2', lat: '30.25', status: '1', cityName: '杭州市' }
  const phone = { position: { lng: 120.094012, lat: 30.925534 }, refused }
  const app = await openApp({ at, phone, stored: { location, chosenPlace: { ...deqing, picked: true } } })
  expect(await searchArea()).toEqual({ adcode: '330500', lng: 120.2, lat: 30.25 })
  await app.rests()
  await expect.poll(async () => (await searchArea()).lng).toBe(lng)
  expect(chosenPlace()).toMatchObject(deqing)
})
