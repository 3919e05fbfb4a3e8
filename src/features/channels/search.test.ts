import { expect, test, vi } from 'vitest'
import { openApp } from '../../../tests/app'
import { device } from '../../device'

const results = 'otherPages/pages/search/search_res'
const searching = (searchInputVal: string, channel_code: string, channel_name: string) =>
  ({ at: results, query: { data: { searchInputVal, from: 'search', channel_code, channel_name } } }) as const

const inView = (selector: string) => [...document.querySelectorAll(`.pane-scroll:not([inert]) ${selector}`)]
const prices = () => inView('.channel-card .price').map((price) => Number(price.textContent.slice(1)))

test('a search from a home starts at its platform, asks each other once, and can be edited', async () => {
  const app = await openApp({ at: 'otherPages/pages/jd/index' })
  await app.tap('搜索优惠')
  await app.tap('露营')
  await app.sees('综合')
  await expect.poll(() => prices().length).toBeGreaterThan(0)
  expect(await app.world.calls('tb/supersearch')).toEqual([])
  for (const tab of ['淘宝', '京东', '淘宝']) await app.tap(tab)
  await expect.poll(() => prices().length).toBe(10)

  inView('.list-footer')[0]!.scrollIntoView()
  await expect.poll(() => prices().length).toBe(12)
  expect(await app.world.calls('tb/supersearch')).toMatchObject([
    { keyword: '露营', client: '1', min_id: '1', tb_p: '1' },
    { min_id: '11', tb_p: '2' },
  ])
  await app.tap('露营')
  await app.isAt('otherPages/pages/search/search')
  expect(device.storage.get('searchList')).toEqual(['露营'])
}, 30_000)

test.each([
  ['taobao', '淘宝'],
  ['pdd', '拼多多'],
  ['jd', '京东'],
  ['suning', '苏宁'],
  ['vip', '唯品会'],
  ['kaola', '考拉'],
  ['mogu', '蘑菇街'],
])('%s sorts by price, first downwards', async (code, name) => {
  const app = await openApp(searching('婴儿', code, name))
  for (const way of [-1, 1]) {
    await app.tap('到手价')
    const leads = () => way * (prices().at(-1)! - prices()[0]!)
    await expect.poll(leads).toBeGreaterThan(20)
  }
})

test('price and points each keep their own direction', async () => {
  const app = await openApp(searching('草莓', 'pdd', '拼多多'))
  for (const button of ['综合', '到手价', '赠分比', '到手价']) await app.tap(button)
  const firstPages = async () => (await app.world.calls('pdd/lists')).filter(({ page }) => page === '1')
  await expect.poll(async () => (await firstPages()).map(({ sort_type }) => sort_type)).toEqual(['0', '4', '2', '3'])
})

test('a failed first search runs again when its tab is chosen again; finding nothing brings suggestions', async () => {
  const app = await openApp({
    ...searching('没有的', 'vip', '唯品会'),
    answers: { 'vip/search': { code: 0, msg: '繁忙' } },
  })
  await app.sees('重新加载')
  await app.world.override('vip/search', { times: 0 })
  await app.tap('淘宝')
  await app.sees('没搜索到结果')
  expect(app.find('猜你喜欢')).toBeUndefined()
  await app.tap('唯品会')
  await app.sees('猜你喜欢')
  expect(inView('.sort-bar')).toEqual([])
})

test("the guide never shows one platform's text under another's name, and hands its links on", async () => {
  const opens = async () => ({ ok: true, value: undefined }) as const
  const [browser, call] = [vi.fn(opens), vi.fn(opens)]
  const at = 'otherPages/pages/search/main_strategy'
  const app = await openApp({ at, query: { data: 'jd' }, device: { open: { browser }, call } })
  await app.tap('下载京东')
  await app.tap('400-800-1234')
  expect([browser.mock.calls, call.mock.calls]).toEqual([[[expect.stringContaining('code=jd')]], [['tel:4008001234']]])

  await app.world.answer('out/channel', { code: 0, msg: '繁忙' })
  await app.tap('淘宝')
  await app.sees('繁忙')
  await app.misses('下载京东')
})
