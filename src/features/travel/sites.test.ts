import { expect, test, vi } from 'vitest'
import { openApp } from '../../../tests/app'
import { device } from '../../device'
import { toPayCheck } from '../../domain/pay/routes'
import { navigateTo, switchTab } from '../../engine/stack'

const hotel = 'pages/my/hotelWebview'
const blank = 'otherPages/pages/testUrl/webViewUrl'

const framed = () => document.querySelector('iframe')?.src.split('/#/')[1] ?? ''
const handed = () => Object.fromEntries(new URLSearchParams(framed().split('?')[1]))

test.each([
  [{ hotelId: '1&applet=x', id: 2 }, 'pages/hotel/detail?hotelId=1%26applet%3Dx&applet='],
  [{ orderList: 0 }, 'pages/order/index?applet='],
  [{ shopId: 5 }, '?applet='],
  [{ type: 'order', orderId: 7 }, 'pages/order/pay/payResult?orderId=7&status=false&type=order&applet='],
])('the hotel site is opened for %j', async (query, start) => {
  const hotelLocation = { cityName: 'A&B #1 5%' }
  await openApp({ at: hotel, query, signedIn: true, stored: { hotelLocation, location: { cityName: '别处' } } })
  await expect.poll(() => framed().slice(0, start.length)).toBe(start)
  expect(handed()).toMatchObject({ location: JSON.stringify(hotelLocation), locationType: '1' })
  expect(JSON.parse(handed().applet!).token).toBe('token-xiaoman')
})

test('the hotel site stays as it was left, wherever the phone was found meanwhile', async () => {
  const app = await openApp({ at: hotel, signedIn: true })
  await expect.poll(framed).toContain('applet')
  const frame = document.querySelector('iframe')
  device.storage.set('hotelLocation', { lng: 120, lat: 30, cityCode: '330106', cityName: '杨公堤' })
  navigateTo(blank)
  await app.back()
  expect(document.querySelector('iframe')).toBe(frame)
})

test('without a configured site the token goes nowhere', async () => {
  const app = await openApp({ at: hotel, signedIn: true, settings: { HOTEL_URL: '' } })
  await app.sees('网页无法打开')
})

test('the return check of a paid stay ends on its order at the site, and the my tab counts it', async () => {
  const app = await openApp({ at: blank, signedIn: true })
  const { id } = await app.world.act<{ id: number }>('payable', { from: 'hotel', cash: 88 })
  navigateTo(hotel, { id })
  await app.tap('微信支付')
  await app.sees('待入住')
  toPayCheck({ from: 'hotel', orderId: id })
  await app.tap('查看订单详情')
  await app.sees('￥88')
  expect([app.path, app.query]).toEqual([hotel, { id: String(id) }])
  switchTab('pages/my/index')
  await app.sees('待入住 2')
})

test('the meal site opens once the sign-in is confirmed, also on a later show', async () => {
  const app = await openApp({ at: blank, signedIn: true })
  await app.world.answer('user/info', { code: 0, msg: '请稍后' }, { times: 1 })
  navigateTo('packagePageC/pages/meal/mealWebview', { brand_id: 3 })
  await app.sees('请稍后')
  expect(framed()).toBe('')
  navigateTo(blank)
  await app.back()
  await app.sees('小满，你好')
  expect(handed().otherParams).toBe('{"brand_id":"3"}')
})

test('whoever leaves a hotel’s map lands on the page before', async () => {
  const app = await openApp({ at: blank })
  const openMap = vi.spyOn(device.place, 'openMap').mockResolvedValueOnce({ ok: true, value: undefined })
  const data = { latitude: '30.2', longitude: '120.1', address: '湖畔', hotelAddressTip: '南山路' }
  navigateTo('packagePageC/pages/hotel/openLocation', { data })
  await app.isAt(blank)
  expect(openMap).toHaveBeenCalledWith({ lat: 30.2, lng: 120.1, name: '湖畔', address: '南山路' })
  openMap.mockRestore()
})
