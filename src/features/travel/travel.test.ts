import { expect, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import { openApp } from '../../../tests/app'
import { lastCall, taps } from '../../../tests/checkout'
import { navigateTo } from '../../engine/stack'
import { tagSorting } from './travelShop'

const home = 'page_other/pages/travel/shop_home'
const tagged = 'page_other/pages/travel/shop_home2'
const results = 'page_other/pages/travel/search_res'
const stored = { location: { lng: 120.1, lat: 30.2, status: '1' } }

test('shops are narrowed by a tag and a word, and one of them is opened and followed', async () => {
  const app = await openApp({ at: 'page_other/pages/travel/index', signedIn: true, stored })
  await app.sees('梅家坞山居')
  // The shops name their kinds too, and may come before the tags.
  await expect.poll(() => document.querySelector('.tags')?.textContent).toContain('酒店')
  await app.tap(/^酒店$/)
  await app.misses('梅家坞山居')
  await app.type('输入关键词搜索', '茶园')
  await app.tap('搜索')
  await app.sees('没搜索到结果')
  await taps(app, '酒店', '梅家坞山居', '收藏')
  await app.sees('已收藏')
  await app.sees('茶园景观大床房一晚')
  expect(await lastCall(app, 'shop/getTravelShopLists')).not.toHaveProperty('category_id')
})

test('the guide’s category is the one shown, and further pages keep the word of the first', async () => {
  const row = (id: number) => ({ id, name: `线路${id}`, stock: 0, min_price: '199.00' })
  const trips = 'goods_category/recuperationClassGoodsList'
  const app = await openApp({
    at: 'page_other/pages/travel/index_old',
    query: { data: { id: 505, from: 'classfiy' } },
    answers: { [trips]: { data: Array.from({ length: 10 }, (_, id) => row(id)) } },
  })
  await app.sees('￥199.00')
  expect(app.find('补货中')).toBeUndefined()
  await app.world.answer(trips, { data: {} })
  await app.type('输入关键词搜索', '还没搜')
  document.querySelector('.list-footer')!.scrollIntoView()
  await app.sees('实在没有了')
  expect(await lastCall(app, trips)).toMatchObject({ second_cate_id: '505', page_no: '2', keywords: '' })
})

test('a scanned shop loads although its service lookup is refused, and a refused permission dials nothing', async () => {
  const [call, ask] = [vi.fn(), vi.fn(async () => false)]
  const app = await openApp({
    at: home,
    query: { shopId: 129, q: encodeURIComponent('https://lumiq.example/shop?shop_id=128') },
    device: { call, permission: { ask } as never },
    answers: { 'shop/getShopCustomerService': { code: 0, msg: '客服不在' }, 'shop/shopGoodsLists': { data: {} } },
  })
  await app.sees('梅家坞山居')
  await app.sees('到这去')
  await taps(app, '展开全部', '收起', '电话')
  expect(ask).toHaveBeenCalledWith('call_phone')
  expect(call).not.toHaveBeenCalled()
})

test('one tap searches once, in the first category; going back doesn’t search', async () => {
  const app = await openApp({ at: tagged, query: { shopId: 128 }, stored })
  await taps(app, '游玩体验')
  await app.sees('采茶炒茶半日体验')
  await app.type('搜索店内商品', '套房')
  await app.tap('搜索')
  await app.sees('竹海茶山套房一晚')
  expect(app.stack).toEqual([tagged, results])
  await app.type('搜索店内商品', '别的')
  await app.tap('返回')
  await app.isAt(tagged)
  expect(await lastCall(app, 'shop/shopGoodsLists')).toMatchObject({ keywords: '套房', shop_cate_id: '511' })
})

test('a tap beside a sheet that takes the focus from the search box searches, and crashes no browser', async () => {
  const app = await openApp({ at: tagged, query: { shopId: 128 } })
  await app.type('搜索店内商品', '套房')
  await app.tap('分享')
  await userEvent.click((await app.sees('分享到')).closest('.popup')!, { position: { x: 195, y: 300 } })
  await app.isAt(results)
})

test('a shop without categories is searched without one', async () => {
  const app = await openApp({ at: results, query: { data: { shop_id: 128, keywords: '套房' } } })
  await app.sees('竹海茶山套房一晚')
  expect(await lastCall(app, 'shop/shopGoodsLists')).not.toHaveProperty('shop_cate_id')
})

test('an emptied search lists everything, once', async () => {
  const app = await openApp({ at: results, query: { data: { shop_id: 128, keywords: '套房' } } })
  await app.sees('竹海茶山套房一晚')
  await app.type('搜索店内商品', '')
  const field = app.find('搜索店内商品')!
  field.blur()
  await app.sees('采茶炒茶半日体验')
  field.focus()
  field.blur()
  await new Promise((leave) => setTimeout(leave, 50))
  expect(await app.world.calls('shop/shopGoodsLists')).toHaveLength(2)
})

test('short tags keep their order, and long ones follow by length', () => {
  const tags = [3, 9, 2, 8, 5].map((length) => ({ id: '', name: '字'.repeat(length) }))
  expect(tagSorting(tags).map(({ name }) => name.length)).toEqual([3, 2, 5, 8, 9])
})

test.each([home, tagged] as const)('one retry brings back all of %s', async (at) => {
  const app = await openApp({ at: 'pages/H5/user_download', stored })
  await app.world.set({ down: true })
  navigateTo(at, { shopId: '128' })
  await app.sees('重新加载')
  await app.world.set({ down: false })
  await app.tap('重新加载')
  await app.sees('满80减8')
  await app.sees('茶园景观大床房一晚')
})
