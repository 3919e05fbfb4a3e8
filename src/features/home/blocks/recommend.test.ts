import { expect, test } from 'vitest'
import { openApp } from '../../../../tests/app'
import type { Query } from '../../../engine/address'
import { navigateTo } from '../../../engine/stack'
import { findPhone } from '../../../platform/location'
import { useCartStore } from '../../../domain/shop/cart'

/** A home page of the feeds alone. */
const feeds = { 'home/getPages': { data: { common: {}, content: [{ name: 'platform', show: true }] } } }

const page = () => document.querySelector('[data-page="pages/index/index"] .page-scroll')!
const toTheEnd = () => (page().scrollTop = page().scrollHeight)
const texts = (selector: string) => [...page().querySelectorAll(selector)].map((one) => one.textContent!.trim())
const tenGoods = () => expect.poll(() => texts('.product')).toHaveLength(10)
const chosen = () => texts('[role=tab][aria-selected=true] b')[0]
const goods = (name: string, more = {}) => ({ id: 7, name, stock: 1, min_price: '9', ...more })

test('the tab of the merchants goes where there are none, and comes back with them', async () => {
  const app = await openApp({ answers: { ...feeds, 'shop/getShopList': { data: { list: [] } } } })
  await app.sees('精选')
  await app.misses('附近')
  await tenGoods()

  await app.world.override('shop/getShopList', { times: 0 })
  toTheEnd()
  await app.sees('一米阳光花艺')
  expect([chosen(), texts('[role=tab] b')]).toEqual(['附近', ['附近', '精选', '实惠', '进口']])
})

test('a city without merchants says so at once', async () => {
  const none = { 'home/checkShop': { data: { is_show: '0' } }, 'shop/getShopList': { data: {} } }
  const app = await openApp({ answers: { ...feeds, ...none } })
  await tenGoods()
  expect(texts('[role=tab] b')).toEqual(['精选', '实惠', '进口'])
  expect(chosen()).toBe('精选')
  await app.sees('轻轻上拉')
})

test('an answer that comes after another tab was chosen stays out of its feed', async () => {
  const app = await openApp({ answers: feeds })
  await app.sees('一米阳光花艺')
  const slow = { answer: { code: 1, msg: '', data: [goods('慢了一步')] }, delay: 400 }
  await app.world.override('index/recommendGoods', slow)
  await app.world.answer('home/goodGoods', { data: [goods('山核桃')] })
  await app.tap('精选')
  await app.tap('实惠')
  await app.sees('山核桃')
  await new Promise((wait) => setTimeout(wait, 500))
  expect(texts('.product h3')).toEqual(['山核桃'])
  await app.sees('实在没有了')
})

test('a feed chosen while the merchants are still being asked for is read once', async () => {
  const app = await openApp({ at: 'pages/my/index', answers: feeds })
  await app.world.override('home/checkShop', { delay: 600 })
  await app.tap('首页')
  await app.tap('精选')
  await tenGoods()
  await new Promise((wait) => setTimeout(wait, 700))
  expect(await app.world.calls('index/recommendGoods')).toHaveLength(1)
  expect(chosen()).toBe('精选')
})

test('a feed goes on to its end, and a tap on its tab begins it again', async () => {
  const app = await openApp({ answers: feeds })
  await app.sees('一米阳光花艺')
  await app.tap('进口')
  await tenGoods()
  await expect.poll(() => (toTheEnd(), texts('.list-footer').at(-1))).toBe('实在没有了')
  const names = texts('.product h3')
  expect(new Set(names).size).toBe(names.length)
  const pages = (await app.world.calls('home/bondedSupermarket')).map((call) => Number(call.page_no))
  expect(pages).toEqual(pages.map((_, index) => index + 1))
  expect(Math.ceil((names.length + 1) / 10)).toBe(pages.length)

  await app.tap('进口')
  await expect.poll(() => texts('.product h3')).toEqual(names.slice(0, 10))
  const first = page().querySelector('.product')!.getBoundingClientRect()
  const bar = page().querySelector('[role=tablist]')!.getBoundingClientRect()
  expect(first.top - bar.bottom).toBeCloseTo(0, 0)
})

test('the merchants nearby are all measured from one point, the phone’s where it is found in time', async () => {
  const app = await openApp({ answers: feeds })
  await app.sees('一米阳光花艺')
  const elsewhere = async (lng: number) => {
    await app.world.set({ phone: { position: { lng, lat: 30.25 } } as never })
    navigateTo('packagePageA/pages/index/card/card_detail')
    await findPhone()
    await app.back()
    await app.rests()
  }
  const goOn = async (count: number) => {
    await expect.poll(() => (toTheEnd(), texts('article').length)).toBeGreaterThan(count)
  }
  await elsewhere(120.2)
  await goOn(10)
  await elsewhere(120.1)
  await goOn(20)
  const calls = (await app.world.calls('shop/getShopList')).filter(({ field }) => field === 'distance')
  const measured = calls.map(({ page_no, lng }) => `${page_no}: ${lng}`)
  expect(measured.slice(0, 4)).toEqual(['1: 120.153576', '1: 120.2', '2: 120.2', '3: 120.2'])
  const names = texts('article h3')
  expect(new Set(names).size).toBe(names.length)
})

test('goods open where they are sold', async () => {
  const local = { shoptype: '1', shop_id: 101 }
  const offer = 'packagePageA/pages/index/card/card_detail'
  const cases: [item: ReturnType<typeof goods>, path: string, query: Query][] = [
    [goods('商城好物', { shoptype: 2, shop_id: 9 }), 'onlinePages/pages/velmoraShop/detail', { id: '7' }],
    [goods('团购券', { ...local, shop_way: 1 }), offer, { shopData: { id: '7', shopType: 1, shopId: '101' } }],
    [
      goods('一份', { ...local, shop_way: '0', spec_type: 1 }),
      offer,
      { shopData: { id: '7', shopType: 2, shopId: '101' } },
    ],
    [
      goods('大中小', { ...local, shop_way: 0, spec_type: 2 }),
      offer,
      { shopData: { id: '7', shopType: 3, shopId: '101' } },
    ],
    [goods('别的', { ...local, shop_way: 2 }), offer, { shopData: { id: '7', shopType: 1, shopId: '101' } }],
  ]
  const gone = goods('已下架', { ...local, shop_id: 1 })
  const data = [...cases.map(([item]) => item), gone]
  const app = await openApp({ answers: { ...feeds, 'index/recommendGoods': { data } } })
  await app.tap('精选')
  for (const [{ name }, path, query] of cases) {
    await app.tap(name)
    await app.isAt(path as typeof app.path & string)
    expect(app.query, name).toEqual(query)
    await app.back()
    await app.isAt('pages/index/index')
  }
  expect(useCartStore(101).shopInfoData).toMatchObject({ id: '101' })
  await app.tap('已下架')
  await app.sees('商家不存在或已下线')
  expect(app.path).toBe('pages/index/index')
})
