/*
 * Puts chosen widgets on the home page by answering `home/getPages` with them, then checks what
 * they draw and where a tap leads. `openBuilt` fills in the parts that a test leaves out and waits
 * for the first widget. Target pages are bare texts, so their path and query are what counts.
 * Sizes and texts are read from the real layout, which is why these tests need a browser.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import { openApp } from '../../../../tests/app'
import type { Widget } from '../api'

/**
 * Taken from the function itself, so the options here follow any change there; `NonNullable`
 * removes the undefined of an argument that can be left out.
 */
type Opening = NonNullable<Parameters<typeof openApp>[0]>

const Elsewhere = () => '别的页面'
const detail = 'onlinePages/pages/velmoraShop/detail'
const image = `data:image/svg+xml,${encodeURIComponent('<svg xmlns="http://www.w3.org/2000/svg" width="300" height="200"/>')}`

/** The home page with these widgets on it. */
async function openBuilt(widgets: Partial<Widget>[], opening: Opening = {}) {
  // The widget is spread last, so a test can override each default, `show` included.
  const content = widgets.map((widget) => ({ show: true, styles: {}, content: {}, ...widget }))
  const app = await openApp({
    ...opening,
    pages: { [detail]: Elsewhere, ...opening.pages },
    answers: { 'home/getPages': { data: { common: {}, content } }, ...opening.answers },
  })
  // Waits for one widget only. Where several are built, a test has to poll for the rest itself.
  await expect.poll(() => document.querySelector('.widget-root')).toBeTruthy()
  return app
}
const find = (selector: string) => [...document.querySelectorAll<HTMLElement>(`.widget-root ${selector}`)]

test('entries lead to the pages that the operator has chosen', async () => {
  const link = (id: string) => ({ type: 'shop', link_type: 1, path: `/${detail}?id=${id}` })
  // One entry carries the fields of all these widgets at once, such as `url` for a picture and
  // `title` for a text. The id is the widget's name, so the query shows which one has led there.
  const entries = (id: string) => ({ data: [{ id, url: image, name: id, title: id, money: 1, link: link(id) }] })
  // The group of goods has no `link`; its goods lead to the detail page by their id alone.
  const widgets = [
    { name: 'banner', content: entries('banner') },
    { name: 'rubik', content: { style: 5, ...entries('rubik') } },
    { name: 'navigation', content: { style: 1, ...entries('navigation') } },
    { name: 'graphic', content: entries('graphic') },
    { name: 'coupon', content: entries('coupon') },
    { name: 'title', content: { title: 'title', link: link('title') } },
    { name: 'goodsgroup', content: { style: 2, data: [{ id: 'goodsgroup', image }] } },
  ]
  const app = await openBuilt(widgets)
  // Some drawers come later, with their code.
  await expect.poll(() => document.querySelectorAll('.widget-root')).toHaveLength(widgets.length)
  for (const [index, { name }] of widgets.entries()) {
    const root = document.querySelectorAll('.widget-root')[index]!
    // The widgets differ in what can be tapped, so the first picture, article, link or heading is
    // taken.
    await userEvent.click(root.querySelector('.picture, article, [role="link"], h2')!)
    await app.isAt(detail)
    expect(app.query).toEqual({ id: name })
    await app.back()
    await app.isAt('pages/index/index')
  }
})

test('a widget without entries leaves the page standing, and a switch set to "0" is off', async () => {
  // A null among the goods must be passed over without losing the one after it.
  const goods = [null, { id: 1, name: '龙井', sell_price: 99 }]
  const app = await openBuilt([
    { name: 'rubik', content: { style: 1, data: {} } },
    { name: 'rubik', content: { style: 4, data: null } },
    { name: 'banner', content: { data: [null] } },
    { name: 'navigation', content: { row: null, data: [{ name: '签到' }] } },
    { name: 'tabs', content: { data: [{ name: '新品', data: {} }] } },
    { name: 'goodsgroup', content: { style: 2, show_title: '1', show_price: '0', data: goods } },
  ])
  for (const text of ['签到', '新品', '龙井']) await app.sees(text)
  // The text "0" is truthy in JavaScript, so a bare check of the switch would show this price.
  expect(app.find('￥99')).toBeUndefined()
})

// The counts are the children of each cell: the middle one has none, yet is still there, so the
// third picture doesn't move up.
test('an empty entry of a cube keeps its cell', async () => {
  await openBuilt([{ name: 'rubik', content: { style: 4, data: [{ url: image }, {}, { url: image }] } }])
  expect(find('.cells > div').map((cell) => cell.childElementCount)).toEqual([1, 0, 1])
})

test('a cube lays out its pictures', async () => {
  // Per layout: how many entries, and each cell's share of the width and height.
  // prettier-ignore
  const cases: [style: number, entries: number, cells: [number, number][]][] = [
    [1, 2, [[1, 1]]],
    [2, 3, [[0.33, 1], [0.33, 1], [0.33, 1]]],
    [3, 2, [[0.5, 1], [0.5, 1]]],
    [4, 2, [[0.49, 1], [0.49, 0.46], [0.49, 0.46]]],
    [5, 3, [[0.5, 0.5], [0.5, 0.5], [1, 0.5]]],
    [6, 3, [[1, 0.5], [0.5, 0.5], [0.5, 0.5]]],
    [7, 3, []],
  ]
  // All layouts stand on one page, in the order of the cases, so the blocks found can be compared
  // with them by position. Style 1 gets two entries but draws one cell, and style 7 draws a block
  // without cells.
  await openBuilt(
    cases.map(([style, entries]) => ({
      name: 'rubik',
      content: { style, data: Array.from({ length: entries }, () => ({ url: image })) },
      styles: { padding_horizontal: 15 },
    })),
  )
  const sharesOf = (block: HTMLElement) =>
    [...block.children].map((cell) => {
      const [part, whole] = [cell, block].map((element) => element.getBoundingClientRect())
      // Each cell is measured against its block, so the result doesn't depend on the width of the
      // window. Two decimals absorb fractions: a third becomes 0.33.
      return [part!.width / whole!.width, part!.height / whole!.height].map((share) => Number(share.toFixed(2)))
    })
  await expect.poll(() => find('.cells').map(sharesOf)).toEqual(cases.map(([, , cells]) => cells))
})

test('a flash sale shows what is sold, counts down to its end, and makes room for the next at the next show', async () => {
  // The share is sold / (sold + stock), cut down to a whole number: 29 of 100 shows 28%, as 0.29 *
  // 100 is 28.999999999999996 in floating point. A stock of "71" has to count as a number, since
  // 29 + "71" would join to "2971". With 0 and 0 there is nothing to divide by, and the goods
  // don't count as sold out.
  const cases: [sold: number, stock: number | string, shown: string, mark: string][] = [
    [29, 71, '28%', '抢'],
    [29, '71', '28%', '抢'],
    [0, 5, '0%', '抢'],
    [10, 0, '100%', '抢光'],
    [0, 0, '0%', '抢'],
  ]
  const lists = cases.map(([seckill_total, stock], index) => ({ goods_id: index, seckill_total, stock }))
  const end_time_int = Math.floor(Date.now() / 1000) + 3
  // Without fake timers this fixes the date alone, and timers run on. The clock stands exactly
  // three seconds before the end, so "03" can't be missed on a slow machine.
  vi.setSystemTime((end_time_int - 3) * 1000)
  // Registered at once, so the real clock comes back even if a check below fails.
  onTestFinished(() => void vi.useRealTimers())
  const content = { style: 1, show_title: true, show_sell: true, data: { lists, end_time_int } }
  const app = await openBuilt([{ name: 'seckill', content }])
  expect(find('.sold').map((line) => line.innerText.trim())).toEqual(cases.map(([, , shown]) => `已售 ${shown}`))
  expect(find('.mark').map((mark) => mark.innerText)).toEqual(cases.map(([, , , mark]) => mark))
  await app.sees('这里是商品标题')
  await app.sees('03')
  // The start has a message of its own.
  await expect.poll(() => app.world.calls('homeCityList')).toHaveLength(1)
  // The clock jumps to the end, and the widget has to notice it at its next tick.
  vi.setSystemTime(end_time_int * 1000)
  await app.sees('秒杀活动已结束')
  await app.misses('03')

  // The ids are 0 to 4 in the order of the list, so this one has to open the goods with the id 3.
  // The sale is over by now, but its goods can still be opened.
  await app.tap('这里是商品标题', 3)
  await app.isAt(detail)
  expect(app.query).toEqual({ id: '3' })

  const next = { ...content, data: { lists: [{ goods_id: 9, goods_name: '下一场' }], end_time_int: end_time_int + 9 } }
  const built = { common: {}, content: [{ name: 'seckill', show: true, styles: {}, content: next }] }
  // Set while another page is open, so the next sale can only appear through the load that coming
  // back starts.
  await app.world.answer('home/getPages', { data: built })
  await app.back()
  await app.sees('下一场')
})

test('goods of a group show their promotion, and a button only where there is room', async () => {
  const ActivityInfoData = { activity_icon: image, activity_price: 59 }
  // prettier-ignore
  const data = [
    { id: 1, image, name: '促销', sell_price: 99, max_price: 129, lineation_price: 109, gift_integral: 0, ActivityInfoData },
    { id: 2, image, name: '平常', sell_price: 99, max_price: 129, lineation_price: 109, gift_integral: 5 },
  ]
  const shown = { show_title: true, show_price: true, show_scribing_price: true, show_btn: true, btn_text: '买' }
  await openBuilt([2, 4].map((style) => ({ name: 'goodsgroup', content: { ...shown, style, data } })))
  const texts = find('article p').map((line) => line.innerText.replace(/\s+/g, ' '))
  // With a promotion the price is 59 beside `max_price`; without one it is 99 beside
  // `lineation_price`. Zero points are not mentioned. The first two texts are of style 2, which
  // leaves out the button although it is switched on; the last two are of style 4.
  expect(texts).toEqual(['￥59 ￥129', '￥99 ￥109 赠5积分', '￥59 ￥129 买', '￥99 ￥109 赠5积分 买'])
})

test('at most six merchants sell recharge cards here, each opened by its kind', async () => {
  // The two ids differ, 1 and 901 for the first merchant, so the queries below show which one a
  // page was given.
  const merchant = (id: number, more = {}) => ({ id, shop_id: 900 + id, shoptype: 1, name: `商家${id}`, ...more })
  // Seven merchants, one more than may be shown. The first three differ in kind, and the others
  // only fill the list.
  const list = [
    merchant(1, { recharge_list: [{ recharge_amount: '500', gift_amount: '50' }, { recharge_amount: '9' }] }),
    merchant(2, { is_recuperation: 1 }),
    merchant(3, { shoptype: 2 }),
    ...[4, 5, 6, 7].map((id) => merchant(id)),
  ]
  const shop = 'packagePageA/pages/index/card/card_list_sj'
  const travel = 'page_other/pages/travel/shop_home'
  const online = 'onlinePages/pages/store/index'
  const app = await openBuilt([{ name: 'blank' }, { name: 'title2', content: { title: '充值' } }], {
    pages: { [shop]: Elsewhere, [travel]: Elsewhere, [online]: Elsewhere },
    answers: { 'shop/getShopList': { data: { list } } },
  })
  await app.sees('充500送50')
  expect(find('li')).toHaveLength(6)

  // Only these fields matter here; others in the data are let through.
  const data = (shopId: string) => ({ data: expect.objectContaining({ shopId, from: 'other', goodList: [] }) })
  for (const [name, path, query] of [
    ['商家1', shop, data('1')],
    ['商家2', travel, data('2')],
    ['商家3', online, { id: '903' }],
  ] as const) {
    await app.tap(name)
    await app.isAt(path)
    expect(app.query).toEqual(query)
    await app.back()
    await app.isAt('pages/index/index')
  }
})

test('the search bar scans the codes of this platform only', async () => {
  const card = 'otherPages/pages/flCard/add'
  const till = 'otherPages/pages/aggregate-pay/aggregate-pay'
  let code = ''
  let refuse = () => {}
  // The promise stays open until `refuse` is called, so the explanation can be seen while the
  // question waits. The function given to a promise runs at once, so `refuse` is already the real
  // one by the first tap.
  let allowed = new Promise<boolean>((answer) => (refuse = () => answer(false)))
  const app = await openBuilt([{ name: 'search2' }], {
    pages: { [card]: Elsewhere, [till]: Elsewhere },
    device: {
      permission: { ask: () => allowed },
      // Reads `code` when called, so a later assignment changes what the next scan yields.
      scan: async () => ({ ok: true, value: code }),
    },
  })
  const base = `${app.world.base}api/qrCodeVorlix/`

  await app.tap('扫一扫')
  await app.sees('相册/摄像头使用权限说明')
  refuse()
  await app.misses('相册/摄像头使用权限说明')
  expect(app.path).toBe('pages/index/index')

  allowed = Promise.resolve(true)
  // The last part of the path decides the page. The query must hold the code exactly as scanned,
  // with "%2B" not decoded.
  for (const [scanned, path] of [
    [`${base}Shop?lianLianId=3&shopId=7`, till],
    [`${base}WelfareCard?key=a%2Bb`, card],
  ] as const) {
    code = scanned
    await app.tap('扫一扫')
    await app.isAt(path)
    expect(app.query).toEqual({ q: scanned })
    await app.back()
    await app.isAt('pages/index/index')
  }
  // The path looks right but the host is another, so the page must refuse it with a message.
  code = 'https://other.example/qrCodeVorlix/Shop'
  await app.tap('扫一扫')
  await app.sees('请扫描Tovani商城提供的二维码')
})
