import { expect, test } from 'vitest'
import { openApp } from '../../tests/app'
import { device } from '../device'
import { defaultCity, locate, storedLocation } from './location'

const at = 'otherPages/pages/testUrl/webViewUrl'
const msg = '兼容处理，后续版本请尽量不要使用'

test('keeps where the phone is', async () => {
  await openApp({ at, phone: { position: { lng: 120.094012, lat: 30.925534 } } })
  const here = { province: '浙江省', cityName: '湖州市', cityCode: '0572', adcode: '330502', district: '吴兴区' }
  expect(await locate()).toMatchObject({ ...here, name: '湖州南太湖', status: '1' })
  expect(storedLocation()).toMatchObject(here)
  expect(device.storage.get('lngLat')).toEqual({ lng: 120.094012, lat: 30.925534, msg })
})

test('falls back to the default city and forgets the chosen one', async () => {
  const app = await openApp({
    at,
    phone: { refused: ['location'] },
    stored: { cityCode: '330500', cityText: '湖州市' },
  })
  expect(await locate()).toEqual(defaultCity)
  expect(storedLocation()).toEqual(defaultCity)
  expect(device.storage.get('lngLat')).toEqual({ lng: '120.153576', lat: '30.287459', msg })
  expect(device.storage.get('cityCode') ?? device.storage.get('cityText')).toBeUndefined()
  await app.sees('获取位置信息失败，请检查设备定位是否开启')
})
