/*
 * Walks through the mall's search and result lists in an opened app, checking what is on screen,
 * what is stored and which fields are requested. The tests act through `app`, then use `searches`
 * or `asksShop` to wait for the newest request for a first page. Those helpers return the whole
 * request, so that a test can also check that a field is absent. One-time answers have to be set
 * after the requests that they aren't meant for.
 */
import { expect, test } from 'vitest'
import { openApp } from '../../../tests/app'
import { device } from '../../device'
// Compiled beforehand, so that the first test doesn't wait for them.
import './GoodsListPage.vue'
import './SearchPage.vue'

type App = Awaited<ReturnType<typeof openApp>>

const search = 'onlinePages/pages/velmoraShop/search'
const list = 'onlinePages/pages/velmoraShop/list'
const box = '搜索商品名或粘贴宝贝标题'
/**
 * A category's list: 32 is what the server matches, and the word is what the search box shows and
 * a test taps.
 */
const imports = { data: { searchType: 'class', keywords: 32, word: '进口好物', from: 'category' } }

/** Waits until the newest request for a first page has these fields, and answers with all of its fields. */
async function asks(app: App, endpoint: string, fields: object) {
  // Requests for later pages are passed over, since a list may go on loading while the test looks.
  const newest = async () => (await app.world.calls(endpoint)).findLast((call) => call.page_no === '1')
  await expect.poll(newest).toMatchObject(fields)
  return newest()
}
const searches = (app: App, fields: object) => asks(app, 'vorlix/search/goodsSearchList', fields)
const asksShop = (app: App, fields: object) => asks(app, 'vorlix/shop/shopGoodsSetList', fields)

test('a text arrives whole, is remembered, and can be edited from its list', async () => {
  const app = await openApp({ at: search, stored: { searchList1: ['草莓'] } })
  // Unencoded, these characters would split or cut off the query of an address.
  await app.type(box, 'a&b=#?')
  await app.tap('搜索')
  await app.sees('没有搜索到结果')
  await searches(app, { search_type: 'keywords', keywords: 'a&b=#?' })
  expect(app.find('筛选')).toBeDisabled()

  await app.tap('a&b=#?')
  await app.isAt(search)
  await app.tap(/^草莓$/)
  await app.sees('丹东99草莓')
  // A remembered word that is used again moves to the front instead of being stored twice.
  expect(device.storage.get('searchList1')).toEqual(['草莓', 'a&b=#?'])
})

test('a filter that finds nothing can be undone; one that is not confirmed is dropped', async () => {
  const app = await openApp({ at: list, query: imports })
  await app.sees(/^￥/)
  await app.tap('筛选')
  await app.tap(/^韩国$/)
  await app.tap('关闭')
  await app.misses('全部筛选')

  // The list has already shown prices, so its opening request can't use up this single empty
  // answer.
  await app.world.answer('vorlix/search/goodsSearchList', { data: { lists: {}, count: 0 } }, { times: 1 })
  await app.tap('筛选')
  await app.tap(/^日本$/)
  await app.tap(/^法国$/)
  await app.tap('确定')
  await app.sees('没有搜索到结果')
  // Two ids for the two confirmed origins: the one that was ticked before closing the sheet would
  // have made a third.
  expect(await searches(app, { origin_id: '5,4' })).not.toHaveProperty('brand_id')

  await app.misses('全部筛选')
  await app.tap('筛选')
  await app.tap('重置')
  await app.tap('确定')
  await app.sees(/^￥/)
  // Empty fields match any request for a first page. It is the wait for a price, after an empty
  // list, that shows the reset list has been answered.
  expect(await searches(app, {})).not.toHaveProperty('origin_id')
})

test("a search from a category's list takes its place, without its order and filters", async () => {
  const app = await openApp({ at: list, query: imports })
  await app.tap('价格')
  await searches(app, { field: 'price', sort: 'desc' })
  await app.sees('￥899.00')
  await app.tap('筛选')
  await app.tap(/^日本$/)
  await app.tap('确定')
  await app.tap('进口好物')
  await app.tap(/^草莓$/)
  await app.sees('丹东99草莓')
  // One entry means that neither the search page nor the first list was left underneath.
  expect(app.stack).toEqual([list])
  const sent = await searches(app, { search_type: 'keywords', keywords: '草莓', field: 'is_recommend', sort: 'asc' })
  expect(sent).not.toHaveProperty('origin_id')
})

test("a search in a shop's category looks through the whole shop, and eight are remembered", async () => {
  const app = await openApp({
    at: 'onlinePages/pages/store/searchList',
    query: { data: { id: 9001, shop_cate_id: 22, page_size: 500 } },
    stored: { storeSearch: [...'一二三四五六七八'] },
  })
  await app.sees('原切牛排套餐')
  // The 500 from the query isn't passed on; the list asks for its own 10.
  await asksShop(app, { shop_id: '9001', shop_cate_id: '22', page_size: '10' })
  await app.tap('搜索店内商品')
  await app.tap(/^草莓$/)
  await app.sees('丹东99草莓')
  // Eight words were stored, so the new one in front pushes out the last, "八".
  expect(device.storage.get('storeSearch')).toEqual(['草莓', ...'一二三四五六七'])
})

test("a shop's hot sales ask for sales from the top, whichever way the price was sorted", async () => {
  const app = await openApp({ at: 'onlinePages/pages/store/hot_sale', query: { shop_id: 9001 } })
  await app.tap('价格')
  await asksShop(app, { type: 'is_hot_sale', field: 'price', sort: 'asc' })
  await app.tap('销量')
  await asksShop(app, { field: 'sales', sort: 'desc' })
})

test('a list whose record is garbled says so', async () => {
  const app = await openApp({ at: list, query: { data: '{"keywords":' } })
  await app.sees('链接有误')
})
