import { expect, test } from 'vitest'
import { openApp } from '../../../tests/app'
import { device } from '../../device'
import { navigateTo } from '../../engine/stack'
// Compiled before the first test waits for it.
import './ShopPage.vue'

const at = 'onlinePages/pages/store/index'
const results = 'onlinePages/pages/store/searchList'
const goodsList = 'vorlix/shop/shopGoodsSetList'
const blank = { render: () => null }
const open = (id: number, more: Parameters<typeof openApp>[0] = {}) =>
  openApp({ at, query: { id }, signedIn: true, ...more })

test('a board and a category each lead to their goods', async () => {
  const app = await open(9001, { pages: { [results]: blank } })
  await app.tap('推荐榜')
  await app.tap('查看全部')
  await app.isAt(results)
  expect(app.query!.data).toEqual({ id: '9001', type: 'is_recommend' })
  await app.back()
  await app.tap('全部分类')
  await app.tap('肉蛋水产')
  await app.isAt(results)
  expect(app.query!.data).toEqual({ id: '9001', shop_cate_id: '22' })
})

test('a shop without categories or chat says so', async () => {
  const app = await open(9002)
  await app.tap('客服')
  await app.sees('当前商家没有配置客服')
  await app.misses('全部分类')
})

test('a frozen shop tells why it shows nothing', async () => {
  const app = await open(9004)
  await app.sees('该店铺已被冻结')
  await app.misses('全部宝贝')
})

test('following shows on both panes', async () => {
  const app = await open(9001)
  await app.tap('收藏')
  await app.sees('收藏成功')
  await app.tap('全部分类')
  await app.sees('商品分类')
  expect(app.findAll('已收藏')).toHaveLength(2)
  await new Promise((next) => setTimeout(next, 1000))
  await app.tap('已收藏')
  await app.sees('取消收藏')
  expect(await app.world.calls('shop_follow/changeStatus')).toHaveLength(2)
})

test('a card that was first topped up on a page above shows its balance, and opens by its number', async () => {
  const cardPage = 'packagePageA/pages/my/club-card/club-card-online/club-card-online-detail'
  const recharge = 'packagePageA/pages/index/invest/invest_list'
  // Without a card yet, this one of the shop's two records may say nothing of it.
  const answers = { 'shop/getShopInfo': { data: { id: 9001, card_info: {} } } }
  const app = await open(9001, { pages: { [cardPage]: blank, [recharge]: blank }, answers })
  await app.tap('立即充值')
  await app.isAt(recharge)
  const card_info = { card_no: 'M1', balance: '330.00', status: 1 }
  const data = { id: 9001, card_info, welfareCard: { card_no: 'W1', balance: '550.00', status: 1 } }
  for (const endpoint of ['vorlix/shop/shopDetails', 'shop/getShopInfo']) await app.world.answer(endpoint, { data })
  await app.back()
  await app.sees('￥550.00')
  await app.tap('￥330.00')
  await app.isAt(cardPage)
  expect(app.query).toEqual({ userCardNo: 'M1' })
})

test('a board that breaks takes nothing else with it', async () => {
  const app = await openApp({ at: 'onlinePages/pages/store/info', query: { id: 9001 } })
  await app.world.override(goodsList, { status: 502, body: 'Bad Gateway', times: 1 })
  navigateTo(at, { id: 9001 })
  await app.sees('新品榜')
  await app.sees('临海涌泉蜜桔')
})

test("the platform's coupons come first, and don't keep the shop's last ones from loading", async () => {
  const coupon = (id: number) => ({ id, shop_id: 9001, name: `店铺券${id}`, money: id, is_receive: 1 })
  const lists = Array.from({ length: 10 }, (_, n) => coupon(n + 1))
  const app = await open(9001, { answers: { 'vorlix/shop/shopCoupon': { data: { lists, count: 11 } } } })
  await app.sees('满30减3')
  await expect.poll(() => app.world.calls('vorlix/shop/shopCoupon')).toHaveLength(1)
  await app.world.answer('vorlix/shop/shopCoupon', { data: { lists: [coupon(11)], count: 11 } })
  await app.tap('领券')
  ;(await app.sees('店铺券10')).scrollIntoView()
  await app.sees('店铺券11')
  expect(document.querySelector('.coupon-card')!.textContent).toContain('平台券')
})

test('a received coupon gets its stamp', async () => {
  const app = await open(9002)
  await app.tap('领券')
  await app.sees('店铺新客券')
  await app.sees('平台通用券')
  const stamps = app.findAll('已领取').length
  await app.tap('领取', 1)
  await expect.poll(() => app.findAll('已领取')).toHaveLength(stamps + 1)
  expect(app.path).toBe(at)
})

test.each([
  ['recuperation', 'page_other/pages/travel/shop_home', true],
  ['offline', 'packagePageA/pages/index/card/card_list_sj', false],
] as const)('the scanned code of a %s shop leads to its own page', async (type, path, isRecuperation) => {
  const q = encodeURIComponent(`https://a.example/s?shop_id=128&shop_type=${type}`)
  const app = await openApp({ at, query: { q }, pages: { [path]: blank } })
  await app.isAt(path)
  expect(app.stack).toEqual([path])
  expect(app.query!.data).toMatchObject({ shopId: '128', from: 'other', isRecuperation })
  expect(await app.world.calls('vorlix/shop/shopDetails')).toEqual([])
})

test.each([
  [{ id: 1, q: 'https://a.example/s?shop_id=9003&shop_type=online' }, '9003'],
  [{ from: 'blank', shop_id: 9003 }, '9003'],
  [{ id: 1, scene: 'shop_id%3D9003' }, undefined],
])('a code or link names the shop: %j', async (query, stored) => {
  const app = await openApp({ at, query })
  await app.sees('环球优选保税店')
  expect(device.storage.get('shop_id')).toBe(stored)
})

test('the announcement opens from the home pane', async () => {
  const app = await open(9001)
  await app.tap('立即查看')
  await app.sees('每日16点前付款的订单当天发出')
})

test('the qualification shows after the picture code', async () => {
  const app = await open(9001, { answers: { 'file/checkImageVerificationCode': {} } })
  await app.tap('在售商品')
  await app.tap('企业资质')
  await app.type('请输入验证码', '1234')
  await app.tap('确认')
  await app.sees('工商资质')
  await app.sees('2018-03-15至长期')
})

test("a merchant's licence opens full screen", async () => {
  const shown: string[][] = []
  const app = await openApp({
    at: 'otherPages/pages/storeAuth/storeAuth',
    query: { data: { shopId: 102, type: 1 } },
    device: { files: { preview: async (pictures) => (shown.push(pictures), { ok: true, value: undefined }) } },
  })
  await app.sees('商户信息')
  await app.sees('2038-03-14')
  await app.tap('营业执照')
  expect(shown).toEqual([[expect.stringContaining('licence')]])
})
