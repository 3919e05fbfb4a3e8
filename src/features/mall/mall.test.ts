import { afterEach, expect, test, vi } from 'vitest'
import { openApp } from '../../../tests/app'
import { setInFront } from '../../engine/stack'
import { soldPercent } from './flashSale'
import type { FlashGoods } from './api'
// Compiled beforehand, so that the first test doesn't wait for it.
import './MallPage.vue'

const mall = 'onlinePages/pages/velmoraShop/index'
const list = 'onlinePages/pages/velmoraShop/list'
const inSeconds = (seconds: number) => Date.now() / 1000 + seconds
const flashRow = { goods_id: 7, goods_name: '秒杀蜜桔', seckill_price: '9.9', stock: '30', seckill_total: 10 }

afterEach(() => vi.restoreAllMocks())

test('the mall opens on its home, and a column shows its own goods', async () => {
  const app = await openApp({ at: mall })
  await app.sees('距结束')
  await app.sees('第3名')
  await app.tap('全球购')
  await expect
    .poll(async () => (await app.world.calls('vorlix/home/columnGoodsList')).at(-1))
    .toMatchObject({ column_id: '4', page_no: '1' })
  await app.tap('可水洗原木抽纸')
  await app.isAt('onlinePages/pages/velmoraShop/detail')
  expect(app.query).toEqual({ id: '5041' })
})

test('opened at a category only that tab loads, once; its last entry leads to all of its classes', async () => {
  const app = await openApp({ at: mall, query: { data: { from: 'classify', fromId: 21 } } })
  await app.tap('更多')
  await app.tap('热带风味')
  await app.isAt(list)
  await app.sees('海南贵妃芒')
  expect(await app.world.calls('vorlix/search/goodsSearchList')).toMatchObject([
    { search_type: 'class', keywords: '212' },
  ])
  expect(await app.world.calls('vorlix/home/typeList')).toEqual([])

  await app.back()
  await app.tap('关闭')
  await app.tap('首页', 1)
  await app.sees('领券中心')
  await app.tap(/^新鲜水果$/)
  expect(await app.world.calls('vorlix/Classify/brandList')).toHaveLength(1)
})

test('without categories the home is still there, and without flash-sale goods no entry leads to them', async () => {
  const app = await openApp({
    at: mall,
    query: { data: { from: 'classify', fromId: 21 } },
    answers: { 'vorlix/home/homeClassifyList': { code: 0, msg: '分类维护中' }, 'vorlix/home/spikeData': { data: {} } },
  })
  await app.sees('分类维护中')
  await app.sees('领券中心')
  await app.misses('限时秒杀')
})

test.each([
  [{ jump_type: 'brand_info', extra: 4 }, 'onlinePages/pages/velmoraShop/brand-detail', { id: '4' }],
  [{ jump_type: 'active_list_hot' }, 'onlinePages/pages/velmoraShop/hotSale', {}],
  [{ jump_type: 'goods_info', extra: '' }, mall, {}],
  [{ jump_type: 'all_class', link_type: 2, link: '' }, 'otherPages/pages/otherweb/index', { url: '' }],
] as const)('the entry %o', async (link, path, query) => {
  const app = await openApp({
    at: mall,
    answers: { 'vorlix/home/typeList': { data: [{ name: '入口', link_type: '1', ...link }] } },
  })
  await app.tap('入口')
  await app.isAt(path)
  expect(app.query).toEqual(query)
})

test('all categories: menu and pane follow each other, also when the activity areas fail', async () => {
  const app = await openApp({
    at: 'onlinePages/pages/classfiy/index',
    answers: { 'vorlix/Classify/activityArea': { code: 0, msg: '活动维护中' } },
  })
  await app.sees('活动维护中')
  // The areas get a second try once the classes are here.
  await app.sees('居家日用')
  await app.rests()
  await app.tap('居家日用')
  const pane = document.querySelector('.side-menu .pane')!
  const group = (await app.sees('清洁收纳')).closest('section')!
  await expect
    .poll(() => Math.abs(group.getBoundingClientRect().top - pane.getBoundingClientRect().top))
    .toBeLessThan(3)

  pane.dispatchEvent(new WheelEvent('wheel'))
  pane.scrollTo({ top: pane.scrollHeight })
  await expect.poll(() => app.find('餐饮卡券')!.closest('button')!.ariaSelected).toBe('true')
  await app.tap(/^代金券$/)
  await app.sees('湖畔小笼馆 100元代金券')
})

test.each([
  [30, 10, '25.00'],
  [1, 0, '0.00'],
  [0, 0, '100'],
])('with %i left and %i sold a flash sale stands at %s', (stock, seckill_total, percent) => {
  expect(soldPercent({ stock, seckill_total } as FlashGoods)).toBe(percent)
})

test('the flash sale leaves when it runs out, but not when it was over before', async () => {
  const app = await openApp({ at: mall })
  await app.sees('距结束')
  await app.world.answer('vorlix/home/spikeData', {
    data: { end_time_int: inSeconds(-5), lists: [flashRow], count: 1 },
  })
  await app.tap('限时秒杀')
  await app.sees('已售 25.00%')
  expect(app.find('秒杀活动已结束')).toBeUndefined()
  await app.back()

  await app.isAt(mall)
  await app.world.answer('vorlix/home/spikeData', {
    data: { end_time_int: inSeconds(600), lists: [flashRow], count: 1 },
  })
  await app.tap('限时秒杀')
  await app.sees('已售 25.00%')
  vi.spyOn(Date, 'now').mockReturnValue(inSeconds(601) * 1000)
  await app.sees('秒杀活动已结束')
  await app.isAt(mall)

  // The app is taken out again the next day.
  setInFront(false)
  vi.spyOn(Date, 'now').mockReturnValue(inSeconds(86_400) * 1000)
  const next = { end_time_int: inSeconds(600), lists: [{ ...flashRow, goods_name: '次日蜜桔' }], count: 1 }
  await app.world.answer('vorlix/home/spikeData', { data: next })
  setInFront(true)
  await app.sees('次日蜜桔')
})

test('a brand keeps its header while it is sorted, and a failed first load can be tried again', async () => {
  const app = await openApp({ at: mall })
  await app.world.answer('vorlix/goods/brandDetails', { code: 0, msg: '稍后再试' }, { times: 1 })
  await app.tap('品牌馆')
  await app.sees('稍后再试')
  await app.tap('重新加载')
  await app.sees('从田间到餐桌')
  await app.world.answer('vorlix/goods/brandDetails', {
    data: { goods_list: { lists: [{ id: 1, name: '最贵的米' }], count: 1 } },
  })
  await app.tap('价格')
  await app.sees('最贵的米')
  await app.sees('从田间到餐桌')
  expect((await app.world.calls('vorlix/goods/brandDetails')).at(-1)).toMatchObject({ field: 'price', sort: 'desc' })
})

test.each([
  [0, 'packagePageA/pages/index/card/card_detail', { shopData: { id: '10112', shopType: 3, shopId: '101' } }],
  [1, 'onlinePages/pages/velmoraShop/detail', { id: '10112' }],
] as const)("a merchant's goods in the points mall, with is_recuperate %i", async (is_recuperate, path, query) => {
  const row = {
    id: 10112,
    name: '小笼',
    shop_id: 101,
    shop: { shoptype: '1' },
    shop_way: 0,
    spec_type: 2,
    is_recuperate,
  }
  const app = await openApp({
    at: 'onlinePages/pages/velmoraShop/integral',
    query: { from: 'home' },
    answers: { 'vorlix/goods/integralPreferred': { data: { data: [row], count: 1 } } },
  })
  await app.tap('5000分以下')
  await app.tap('小笼')
  await app.isAt(path)
  expect(app.query).toEqual(query)
  const asked = await app.world.calls('vorlix/goods/integralPreferred')
  expect(asked.at(-1)).toMatchObject({ field: 'between', quite: '0,5000', scenes: 'home' })
})

test('favourites say why they stay shut, and open in the page of their kind', async () => {
  const app = await openApp({ at: 'onlinePages/pages/collect/index', signedIn: true })
  await app.tap('眉县翠香猕猴桃')
  await app.sees('商品库存不足')
  await app.tap('招牌肉蟹煲2-3人餐')
  await app.isAt('packagePageA/pages/index/card/card_detail')
  await app.back()
  await app.tap('店铺')
  await app.tap('山里人家土产铺')
  await app.sees('店铺已冻结')
  await app.tap('拾光生活馆')
  await app.isAt('onlinePages/pages/store/index')
  expect(app.query).toEqual({ id: '9007' })
})

test('a favourite that is cleared on its own page leaves the list', async () => {
  const app = await openApp({ at: 'onlinePages/pages/collect/index', signedIn: true })
  await app.tap('防泼水双肩电脑包')
  await app.tap('收藏')
  await app.sees('取消收藏')
  await app.back()
  await app.sees('眉县翠香猕猴桃')
  await app.misses('防泼水双肩电脑包')
})

test('the flash sale is shared under its own title where the server has none', async () => {
  const titles: unknown[] = []
  const share = async ({ title }: { title?: string }) => {
    titles.push(title)
    return { ok: true, value: undefined } as const
  }
  const answers = { 'share/shareCommon': { code: 0 } }
  const app = await openApp({ at: 'onlinePages/pages/velmoraShop/seckill', answers, device: { wechat: { share } } })
  await app.tap('分享')
  await app.tap('微信好友')
  await expect.poll(() => titles).toEqual(['Tovani秒杀|超多好物超低价'])
})
