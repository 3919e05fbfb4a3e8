import { expect, test } from 'vitest'
import { openApp } from '../../../../tests/app'
import { platforms } from '../../../domain/channel/channels'
import { isTopicEndpoint } from '../topic/endpoint'
import { arrange } from './windows'

const onTop = (selector: string) => [...document.querySelectorAll<HTMLElement>(`.page:not(.covered) ${selector}`)]
const cards = () => onTop(':is(.channel-card, .wide-card)')
const toEnd = () => onTop('.page-scroll')[0]!.scrollTo(0, 1e6)

test.each(['taobao', 'pdd', 'jd', 'suning', 'kaola', 'vip', 'mogu'])(
  '%s: its feed and a topic both lead to the goods on their cards',
  async (code) => {
    const app = await openApp({ at: platforms[code]!.home })
    async function openFirstCard() {
      await expect.poll(() => cards().length).toBeGreaterThan(0)
      const [card] = cards()
      const [title, price] = ['h3', '.price'].map((part) => card!.querySelector(part)!.textContent.trim())
      card!.click()
      await app.sees('立即下单')
      expect(onTop('.group h1')[0]!.textContent).toBe(title)
      return Number(price!.slice(1))
    }
    const listed = await openFirstCard()
    expect(listed).toBeGreaterThan(0)
    expect(Number(onTop('.prices .price')[0]!.textContent.slice(1))).toBe(listed)

    await app.back()
    await app.tap('母婴好物')
    await expect.poll(() => app.path).toMatch(/speical$/)
    await openFirstCard()
    await app.tap(`返回${platforms[code]!.name}`)
    expect(app.stack).toEqual([platforms[code]!.home])
  },
)

test('a home opens at the wanted category; another starts at page 1 with the cursor so far', async () => {
  const data = { from: 'classfiy', id: 3002, channel_code: 'pdd' }
  const app = await openApp({ at: 'otherPages/pages/pdd/index', query: { data } })
  await expect.poll(() => cards().length).toBe(10)
  expect(onTop('[aria-selected=true]')[0]!.textContent.trim()).toBe('美妆')
  expect(onTop('.page-scroll')[0]!.scrollTop).toBeGreaterThan(200)
  toEnd()
  await app.sees('实在没有了')

  await app.tap('全部分类')
  onTop('.chips .chip')[0]!.click()
  await expect
    .poll(() => app.world.calls('pdd/lists'))
    .toMatchObject([
      { opt_id: '104', page: '1', list_id: '' },
      { opt_id: '104', page: '2', list_id: 'list-1' },
      { opt_id: '0', page: '1', list_id: 'list-2' },
    ])
  // The new goods are read from the first one.
  await expect.poll(() => cards().length).toBe(10)
  const bar = onTop('.category-bar')[0]!.getBoundingClientRect()
  expect(cards()[0]!.getBoundingClientRect().top).toBeGreaterThanOrEqual(bar.bottom - 1)
})

test('Pinduoduo takes a coupon off only while it is to be had and the price reaches it', async () => {
  const one = {
    min_group_price: '2990',
    coupon_discount: 500,
    coupon_min_order_amount: 1000,
    coupon_remain_quantity: 12,
  }
  const goods = [one, { ...one, coupon_remain_quantity: 0 }, { ...one, coupon_min_order_amount: 2990 }]
  await openApp({ at: 'otherPages/pages/pdd/index', answers: { 'pdd/lists': { data: { goods } } } })
  await expect
    .poll(() => cards().map((card) => card.textContent.match(/￥[\d.]+/g)))
    .toEqual([['￥24.9', '￥29.9'], ['￥29.9'], ['￥29.9']])
})

test.each([1, 2])('a price that JD leaves out is never shown as ￥0 on cards of kind %i', async (gType) => {
  const data = [{ priceInfo: { price: 59 } }, { priceInfo: { lowestCouponPrice: 49 } }]
  const app = await openApp({
    at: 'otherPages/pages/jd/speical',
    query: { data: { url: 'jd/lists', gType } },
    answers: { 'jd/lists': { data: { data } } },
  })
  await app.sees('￥49')
  const prices = cards().map((card) => card.textContent.match(/￥[\d.]+/g))
  expect(prices.slice(0, 2)).toEqual([['￥59', '￥59'], ['￥49']])
})

test('Suning drops the last element of every page, and ends at a page of one', async () => {
  const app = await openApp({ at: 'otherPages/pages/suning/index' })
  await expect.poll(() => (toEnd(), app.find('实在没有了'))).toBeTruthy()
  expect(cards()).toHaveLength(16)
  expect(await app.world.calls('suning/search')).toHaveLength(3)
})

test.each([
  ['kaola', 'out/channelCate'],
  ['vip', 'vip/lists'],
])('a home of %s that failed loads again with its %s, and gives way to another platform', async (code, goods) => {
  const refusal = { code: 0, msg: '服务繁忙' }
  const answers = { 'out/index': refusal, [goods]: refusal }
  const app = await openApp({ at: platforms[code]!.home, answers })
  await app.sees('服务繁忙')
  await expect.poll(() => app.world.calls(goods)).toHaveLength(1)
  for (const endpoint of Object.keys(answers)) await app.world.override(endpoint, { times: 0 })
  await app.tap('重新加载')
  await expect.poll(() => cards().length).toBeGreaterThan(0)

  await app.tap('切换平台')
  await app.tap('抖音')
  await app.sees('好物')
  expect(app.stack).toEqual(['otherPages/pages/tiktok/index'])
})

test.each([
  [3, [['left', 1, 2, 3]]],
  [4, [['right', 2, 1, 3]]],
  [
    5,
    [
      ['left', 1, 2, 3],
      ['right', 4, 5, 6],
      ['left', 7],
    ],
  ],
])('windows of type %i', (type, groups) => {
  expect(arrange([1, 2, 3, 4, 5, 6, 7], type).map(({ look, windows }) => [look, ...windows])).toEqual(groups)
})

test('a link can make a topic post to nothing but a list of goods', async () => {
  const crafted = [
    'tb/addCashgift',
    'tb/add_cashgift',
    'jd/Promotion',
    'tb/../user/x',
    'tb/x?s=user/x',
    'https://x/tb/a',
  ]
  expect(crafted.filter(isTopicEndpoint)).toEqual([])

  const data = { title: '专题', url: 'user/setInfo', parma: { nickname: 'x' } }
  const app = await openApp({ at: 'otherPages/pages/vip/speical', query: { data }, signedIn: true })
  await app.sees('暂无商品')
  expect(await app.world.calls('user/setInfo')).toEqual([])
})

test.each([
  ['1', 'pdd/generate', (goods: object[]) => goods],
  ['2', 'pdd/shopGenerate', (goods: object[]) => ({ data: goods })],
])('a Pinduoduo topic of type %s has no page numbers and is asked for once', async (urlType, url, wrap) => {
  const goods = Array.from({ length: 10 }, (_, n) => ({ title: `商品${n}`, itemendprice: 9.9, expectCredit: 1 }))
  const app = await openApp({
    at: 'otherPages/pages/pdd/speical',
    query: { data: { url, urlType, parma: 4 } },
    answers: { [url]: { data: wrap(goods) } },
  })
  await app.sees('实在没有了')
  await app.sees('商品0')
  expect(await app.world.calls(url)).toMatchObject([{ channel_type: '4' }])
})
