import { expect, test, vi } from 'vitest'
import { openApp } from '../../../tests/app'
import { device, type MapOptions, type Outcome, type PlacePosition } from '../../device'
import { browserDevice } from '../../device/browser'
import { setInFront } from '../../engine/stack'

const list = 'packagePageA/pages/index/card/card_list'
const map = 'packagePageA/pages/index/map/map'
const stored = { cityCode: '330100' }
const defaultPosition = { lng: '120.153576', lat: '30.287459' }

type App = Awaited<ReturnType<typeof openApp>>
const lastAsked = (app: App) => expect.poll(async () => (await app.world.calls('shop/getShopList')).at(-1))

test("a category's merchants are sorted, and filtered only once the filter is confirmed", async () => {
  const app = await openApp({ at: list, query: { data: { id: 1, name: '美食餐饮' } }, stored })
  await app.sees('南宋胡记羊汤面')
  await app.tap('筛选')
  await app.tap('店内消费')
  await app.tap('自提')
  await app.tap('关闭')
  await app.tap('价格')
  await lastAsked(app).toMatchObject({ shop_cate_id: '1', field: 'price', sort: 'desc', shop_method: '1,2,3' })

  await app.tap('筛选')
  await app.tap('店内消费')
  await app.tap('自提')
  await app.tap('确定')
  await lastAsked(app).toMatchObject({ shop_method: '1', page_no: '1' })
  await app.tap('推荐')
  await app.sees('湖畔小笼馆·湖滨店')
  await app.misses('南宋胡记羊汤面')
  await lastAsked(app).not.toHaveProperty('sort')

  await app.type('店铺名称或店内商品', '没有这家')
  await app.tap('搜索')
  await app.sees('没搜索到结果')
})

test('a list does not wait for a position that never comes', async () => {
  const app = await openApp({ at: list, device: { place: { here: () => new Promise(() => undefined) } } })
  await lastAsked(app).toMatchObject(defaultPosition)
  await app.sees('湖畔小笼馆·湖滨店')
})

test('a list that comes back after a journey is measured from where the phone is by then', async () => {
  const app = await openApp({ at: list, phone: { position: { lng: 120.13, lat: 30.24 } } })
  await lastAsked(app).toMatchObject({ lng: '120.13' })
  await app.rests()
  setInFront(false)
  await app.world.set({ phone: { position: { lng: 120.2, lat: 30.24 } } as never })
  vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 601_000)
  setInFront(true)
  await lastAsked(app).toMatchObject({ lng: '120.2', page_no: '1' })
})

test('a marker opens its card, which shows the way and leads to the shop', async () => {
  const ways: unknown[] = []
  const openMap = async (place: unknown) => (ways.push(place), { ok: true as const, value: undefined })
  const app = await openApp({ at: map, stored, device: { place: { openMap } } })
  await app.tap('杨公堤素面馆')
  await app.sees('10:00-21:30')
  await app.sees('<612m')
  await app.tap('导航')
  expect(ways).toMatchObject([{ lng: 120.1331, lat: 30.2451, name: '杨公堤素面馆' }])
  await app.tap(/^(营业中|休息)$/)
  await app.isAt('packagePageA/pages/index/card/card_list_sj')
})

test('the markers follow the category, a search and the moved map', async () => {
  let options: MapOptions
  const mapView: typeof device.place.mapView = (element, given) =>
    browserDevice.place.mapView(element, (options = given))
  const app = await openApp({ at: map, stored, device: { place: { mapView } } })
  await app.sees('杨公堤素面馆')
  await app.tap('商家列表')
  await app.tap('人气')
  await lastAsked(app).toMatchObject({ field: 'user_num', sort: 'desc', page_size: '8' })
  await app.tap('关闭')
  await app.tap('咖啡茶饮')
  await lastAsked(app).toMatchObject({ shop_cate_id: '2', field: 'distance', sort: 'asc' })
  await app.misses('杨公堤素面馆')

  await app.tap('搜索商品/商家名称')
  await app.tap('羽毛球馆')
  await app.sees('黄龙羽毛球馆')
  expect(app.stack).toEqual([map])
  await lastAsked(app).not.toHaveProperty('shop_cate_id')

  options!.onDragged!({ lng: 120.2, lat: 30.2 })
  await lastAsked(app).toMatchObject({ lng: '120.2', lat: '30.2', keywords: '羽毛球馆' })
})

test('a map that is moved before the phone is found stays where it was put', async () => {
  let options: MapOptions | undefined
  const place = Promise.withResolvers<Outcome<PlacePosition>>()
  const mapView: typeof device.place.mapView = (element, given) =>
    browserDevice.place.mapView(element, (options = given))
  const app = await openApp({ at: map, stored, device: { place: { mapView, here: () => place.promise } } })
  await expect.poll(() => options).toBeTruthy()
  options!.onDragged!({ lng: 120.2, lat: 30.2 })
  const address = { province: '浙江省', city: '杭州市', citycode: '0571', adcode: '330106', district: '西湖区' }
  place.resolve({ ok: true, value: { lng: 120.13, lat: 30.24, name: '', address } })
  await lastAsked(app).toMatchObject({ lng: '120.2', lat: '30.2' })
})

test('near markers gather, and part on a tap', async () => {
  const near = [0, 1, 2].map((n) => ({
    id: n + 1,
    name: `<i>店${n}`,
    longitude: 120.1307 + n / 2000,
    latitude: 30.241,
  }))
  const app = await openApp({ at: map, stored, answers: { 'shop/getShopList': { data: { list: near, count: 3 } } } })
  await app.tap('3')
  await app.sees(/^<i>店[02]$/)
})

test('with the location refused and no categories, the map shows the default city', async () => {
  const answers = { 'shop_category/getList': { code: 0, msg: '分类维护中' } }
  const app = await openApp({ at: map, stored, answers, phone: { refused: ['location'] } })
  await app.sees('检测到您没打开获取位置权限，请去设置打开')
  await lastAsked(app).toMatchObject(defaultPosition)
  await app.sees('一米阳光花艺')
})
