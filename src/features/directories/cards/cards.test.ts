import { expect, test } from 'vitest'
import { openApp } from '../../../../tests/app'
import { device } from '../../../device'
import { defaultCity } from '../../../platform/location'

const outlets = 'packagePageA/pages/suit/suit_card/suit_outlets'
const directory = 'packagePageA/pages/index/invest/outlets_invest_list/outlets_invest_list'

type App = Awaited<ReturnType<typeof openApp>>
const lastAsked = (app: App, endpoint = 'card/cardShopLists') =>
  expect.poll(async () => (await app.world.calls(endpoint)).at(-1))

test("a card's shops narrow by class and by region", async () => {
  const app = await openApp({ at: outlets, query: { card_type: 0, shop_id: 115 }, stored: { location: defaultCity } })
  await app.sees('黄龙羽毛球馆')
  await app.tap('美食餐饮')
  await app.misses('黄龙羽毛球馆')
  await app.tap('面馆')
  await app.sees('玉泉路老面馆')
  await app.misses('龙井人家')

  await app.tap('全部地区')
  await app.tap(/^拱墅区$/)
  await app.sees('桥西慢咖啡')
  await lastAsked(app).toMatchObject({ district_id: '330105', one_class: '0', lng: '120.141978' })
  await app.misses('当前定位')

  // The stored place is a city's, which no district matches.
  await app.tap(/^拱墅区$/)
  await app.tap(/^杭州市$/)
  await lastAsked(app).toMatchObject({ city_id: '330100' })

  await app.tap('请输入店铺名称搜索')
  await app.isAt('packagePageA/pages/suit/suit_card/serach')
  await app.type('请输入店铺名称搜索', '拾光')
  await app.tap('搜索')
  await app.sees('Tovani商城')
  await lastAsked(app).toMatchObject({ keywords: '拾光', shop_id: '115', city_id: '330100' })
  expect(device.storage.get('storeSearchList')).toEqual(['拾光'])
  await app.tap('拾光生活馆')
  await app.isAt('onlinePages/pages/store/index')
})

test('the shops are measured anew once the phone is found in the popup above them', async () => {
  const app = await openApp({ at: outlets, query: { card_type: 0, shop_id: 101 }, phone: { refused: ['location'] } })
  await lastAsked(app).toMatchObject({ lng: defaultCity.lng })
  await app.world.set({ phone: { refused: [], position: { lng: 120.13, lat: 30.24 } } as never })
  await app.tap('全部地区')
  await app.tap('重新定位')
  await lastAsked(app).toMatchObject({ lng: '120.13' })
})

test('a card without classes asks for no shops', async () => {
  const query = { isEasyCard: true, EasyConfigId: 7 }
  const app = await openApp({ at: outlets, query, answers: { 'card/jointShopClass': { data: [] } } })
  await app.sees('没搜索到结果')
  await lastAsked(app, 'card/jointShopClass').toMatchObject({ is_easy_card: '1', EasyConfigId: '7', shop_id: '' })
  expect(await app.world.calls('card/cardShopLists')).toEqual([])
})

test("the directory finds the phone's city, and leads to a recharge and to a travel shop", async () => {
  const app = await openApp({ at: directory })
  await app.sees('12店通用，享多重联合会员')
  expect(device.storage.get('cityCode')).toBe('330100')
  await app.tap('充100元送10元')
  await app.isAt('packagePageA/pages/index/invest/invest_list')
  expect(app.query).toEqual({ shopId: '120' })

  await app.back()
  await app.type('请输入店铺名称', '梅家坞')
  await app.tap('搜索')
  await app.isAt('packagePageA/pages/index/invest/outlets_invest_list/list-search')
  await app.tap('梅家坞山居')
  await app.isAt('page_other/pages/travel/shop_home')
})

test('a search that waits for the phone to find its city opens once', async () => {
  const place = Promise.withResolvers<{ ok: false; reason: 'failed' }>()
  const app = await openApp({ at: directory, device: { place: { here: () => place.promise } } })
  const search = await app.sees('搜索')
  search.click()
  search.click()
  place.resolve({ ok: false, reason: 'failed' })
  await app.sees('一米阳光花艺')
  expect(app.stack).toEqual([directory, 'packagePageA/pages/index/invest/outlets_invest_list/list-search'])
})

test('without a location the directory shows the default city, and online shops beside it', async () => {
  const app = await openApp({ at: directory, phone: { refused: ['location'] } })
  await app.sees('一米阳光花艺')
  await app.tap('Tovani商城')
  await app.tap('进口好物')
  await app.misses('狮峰茶酒行')
  await app.tap('环球优选保税店')
  await app.isAt('onlinePages/pages/store/index')
})
