import { expect, test } from 'vitest'
import { userEvent } from 'vitest/browser'
import { openApp } from '../../../tests/app'
import { device } from '../../device'

const box = 'packagePageA/pages/index/search/search_index'
const results = 'packagePageA/pages/index/search/search_res_page'
const field = '搜索商品名或粘贴宝贝标题'

const openResults = (searchInputVal: string, more: Parameters<typeof openApp>[0] = {}, from = 'search') =>
  openApp({ at: results, query: { searchData: { from, searchInputVal } }, stored: { cityCode: '330100' }, ...more })
const marked = () => [...document.querySelectorAll('mark')].map((mark) => mark.textContent)

test('words are searched from the box, the history and the hot list, and kept newest first', async () => {
  const app = await openApp({ at: box, stored: { searchList: ['咖啡', '龙井'] } })
  await app.tap('搜索')
  await app.sees('你当前未输入内容')
  expect(app.path).toBe(box)

  await app.tap('龙井')
  await app.isAt(results)
  await app.sees('人家')
  await app.tap('龙井')
  await app.isAt(box)
  await app.type(field, '面')
  await userEvent.keyboard('{Enter}')
  await app.isAt(results)
  await app.back()
  await app.tap('草莓')
  await app.isAt(results)
  expect(device.storage.get('searchList')).toEqual(['草莓', '面', '龙井', '咖啡'])

  await app.back()
  await app.tap('清空搜索记录')
  await app.misses('咖啡')
  expect(device.storage.get('searchList')).toBeUndefined()
})

test('the word is marked as plain text, and nothing becomes markup', async () => {
  const word = '<b>(1+'
  const list = [{ id: 1, name: `${word}和${word}`, search_desc: `<img src=x>${word}` }]
  const app = await openResults(word, { answers: { 'shop/getShopListInquireNews': { data: { list, count: 1 } } } })
  await app.sees('<img src=x>')
  expect(marked()).toEqual([word, word, word])
  expect(document.querySelector('.merchant :is(b, img)')).toBeNull()
})

test('merchants are sorted from the stored position, show their matching goods, and outlast an empty filter', async () => {
  const location = { lng: 120.2, lat: 30.2, adcode: '330108' }
  const app = await openResults('土鸡煲', {
    stored: { cityCode: '330100', location },
    phone: { refused: ['location'] },
  })
  await app.sees('龙井人家')
  await expect.poll(() => document.querySelector('.merchant li')?.textContent).toContain('茶香土鸡煲')
  await app.tap('距离')
  await expect
    .poll(async () => (await app.world.calls('shop/getShopListInquireNews')).at(-1))
    .toMatchObject({ field: 'distance', sort: 'asc', lng: '120.2', lat: '30.2', adcode: '330100' })

  await app.tap('筛选')
  await app.tap('外卖')
  await app.sees('龙井人家')
  await app.tap('确定')
  await app.sees('没搜索到结果')
  await app.sees('猜你喜欢')
  await app.sees('江边蟹煲')

  await app.tap('筛选')
  await app.tap('全选')
  await app.tap('确定')
  await app.misses('没搜索到结果')
  await app.tap('龙井人家')
  await app.isAt('packagePageA/pages/index/card/card_list_sj')
})

test("the mall's tab finds goods and shops, and suggests goods where it finds none", async () => {
  const app = await openResults('龙井', {}, 'clipboard')
  await app.tap('到手价')
  await app.tap('明前西湖龙井')
  await app.isAt('onlinePages/pages/velmoraShop/detail')
  expect(app.query?.id).toMatch(/^\d+$/)
  expect((await app.world.calls('search/vorlixShopSearch')).at(-1)).toMatchObject({ field: 'price', sort: 'desc' })
  expect(await app.world.calls('shop/getShopListInquireNews')).toEqual([])

  await app.back()
  await app.tap('店铺')
  await app.sees('狮峰茶酒行')
  await app.world.answer('search/vorlixShopSearch', { data: {} })
  await app.tap('销量')
  await app.sees('猜你喜欢')
})

test('a single tab opens from the clipboard, also when the platforms are not to be had', async () => {
  const answers = {
    'search/searchClassify': { data: [{ channel_code: 'offline_shop', class_name: '周边商家' }] },
    'out/channel': { code: 0, msg: '渠道维护中' },
  }
  const app = await openResults('羽毛球', { answers }, 'clipboard')
  await app.sees('渠道维护中')
  await app.sees('黄龙')
})

test('a swipe chooses the next tab', async () => {
  const app = await openResults('龙井')
  await app.sees('人家')
  const pager = document.querySelector('.tab-pager')!
  pager.scrollLeft = pager.clientWidth
  await app.sees('明前西湖龙井')
  expect((await app.sees('Tovani商城')).ariaSelected).toBe('true')
})
