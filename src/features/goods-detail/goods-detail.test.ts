import { expect, onTestFinished, test, vi } from 'vitest'
import { openApp } from '../../../tests/app'
import { loseAnswer } from '../../../tests/loseAnswer'
import { collectGoods } from '../../domain/settlement/onlineCart'
import { changeStatus } from '../../domain/shop/useFollow'
import { navigateTo } from '../../engine/stack'
import { followUpAge } from './comments'
// Compiled before the first test waits for it.
import './GoodsDetailPage.vue'

const at = 'onlinePages/pages/velmoraShop/detail'
const travel = 'page_other/pages/travel/shop_detail'
const details = 'vorlix/goods/goodsDetails'
const checkout = 'onlinePages/pages/xh_order/xs_order_sure'
/** Stands for the pages that the detail leads to. */
const blank = { render: () => null }
const pages = Object.fromEntries(
  [
    checkout,
    'packagePageA/pages/index/order/order_offline_shop',
    'page_other/pages/travel/pay_order',
    'page_other/pages/travel/shop_home',
  ].map((path) => [path, blank]),
)
const open = (id: number, more: Parameters<typeof openApp>[0] = {}) =>
  openApp({ at, query: { id }, signedIn: true, pages, ...more })

/** A goods with one group of sizes: [price, stock] each. */
const goodsWith = (sizes: [string, number][], more = {}) => ({
  data: {
    id: 7,
    name: '手编竹篮',
    shop_id: 9001,
    stock: 9,
    min_price: '8',
    goods_spec: [{ name: '大小', values: sizes.map((_, n) => ({ id: n + 1, value: `${n + 1}号` })) }],
    goods_item: sizes.map(([price, stock], n) => ({ id: 71 + n, goods_id: 7, spec_value_ids: n + 1, price, stock })),
    ...more,
  },
})

test('the chosen item goes into the cart, and only a complete choice does', async () => {
  const app = await open(5004)
  await app.tap('中果,家庭装，1件')
  await app.tap('家庭装')
  await app.tap('加入购物车', 1)
  await app.sees('请选择规格')
  await app.tap('大果')
  await app.tap('礼盒装')
  await app.tap('增加')
  await app.tap('加入购物车', 1)
  await app.sees('添加到购物车成功')
  await app.misses('果径')
  expect(await app.world.calls('cart/add')).toMatchObject([{ item_id: '500404', goods_num: '2' }])
  await expect.poll(async () => (await app.world.calls('cart/num')).length).toBe(2)
  await app.sees('￥57.90')
})

test('the cart’s badge and the heart are right again on coming back', async () => {
  const app = await open(5004)
  expect((await app.sees('收藏')).ariaPressed).toBe('false')
  await app.tap('购物车')
  await app.isAt('pages/cart/otherPageCart')
  await app.world.answer('cart/num', { data: { num: 120 } })
  await collectGoods('5004')
  await app.back()
  await app.sees('99+')
  await expect.poll(() => app.find('收藏')!.ariaPressed).toBe('true')

  await changeStatus.goods(5004)
  await app.tap('收藏')
  await app.sees('收藏成功')
  await expect.poll(() => app.find('收藏')!.ariaPressed).toBe('true')
})

test('a coupon received on the page is handed to the checkout', async () => {
  const app = await open(5002)
  await app.tap('领券')
  await app.tap('领取')
  await app.sees('领取成功')
  await app.back()
  await app.misses('5元优惠券')
  await app.tap('立即购买')
  await app.tap('确定')
  await app.isAt(checkout)
  expect(app.query!.data).toEqual({
    type: 'shopPay',
    goods: [{ goods_id: '5002', item_id: '500201', shop_id: '9001', num: 1 }],
    shopId: '9001',
    couponId: '90011',
  })
})

test('without an item in stock nothing is bought, whatever the goods says of its own stock', async () => {
  const app = await open(7, { answers: { [details]: goodsWith([['9', 0]]) } })
  await app.tap('立即购买')
  await app.tap('确定')
  await app.sees('库存不足')
  expect(app.path).toBe(at)
})

test('when the flash sale ends, the ordinary prices come and the choice stays, however late the server ends it', async () => {
  const now = Date.now()
  const sizes = (first: string, second: string): [string, number][] => [
    [first, 5],
    [second, 5],
  ]
  const sale = { activity: { type: 1, end_time: now / 1000 + 600 } }
  const app = await open(7, { answers: { [details]: goodsWith(sizes('10', '9.9'), sale) } })
  await app.sees('距离活动结束仅剩')
  await app.tap('2号，1件')
  await app.tap('1号')
  await app.tap('增加')
  const clock = vi.spyOn(Date, 'now').mockReturnValue(now + 601_000)
  await expect.poll(() => app.world.calls(details)).toHaveLength(2)
  await app.rests()
  await app.world.answer(details, goodsWith(sizes('20', '19')))
  await app.sees('￥20').finally(() => clock.mockRestore())
  await app.misses('距离活动结束仅剩')
  await app.sees('1号，2件')
  expect(await app.world.calls(details)).toHaveLength(3)
})

test('goods whose flash sale has ended stay, though the answer to that is lost', async () => {
  const now = Date.now()
  const sale = { activity: { type: 1, end_time: now / 1000 + 600 } }
  const app = await open(7, { answers: { [details]: goodsWith([['9.9', 5]], sale) } })
  await app.sees('距离活动结束仅剩')
  loseAnswer(details)
  const clock = vi.spyOn(Date, 'now').mockReturnValue(now + 601_000)
  onTestFinished(() => clock.mockRestore())
  await app.sees('您的网络异常！')
  await app.rests()
  await app.sees('￥9.9')
})

test('a promotion that has ended has no days left', async () => {
  const activity = { type: 3, info: { activity_end_time: Date.now() / 1000 - 3 * 86_400 } }
  const app = await open(7, { answers: { [details]: goodsWith([['9', 5]], { activity }) } })
  await app.sees(/^0天$/)
})

test('side requests fail alone', async () => {
  const refused = { code: 0, msg: '服务繁忙' }
  const answers = { 'shop/getShopCustomerService': refused, 'vorlix/goods/goodsCouponList': refused }
  const app = await open(5002, { answers })
  await app.sees('服务繁忙')
  await app.sees('临海涌泉蜜桔')
  await app.misses(/^客服$/)
})

test('another try brings the coupons too', async () => {
  const app = await openApp({ at: 'pages/H5/user_download' })
  for (const endpoint of [details, 'vorlix/goods/goodsCouponList'])
    await app.world.override(endpoint, { status: 502, body: 'Bad Gateway', times: 1 })
  navigateTo(at, { id: 5002 })
  await app.sees('重新加载')
  await app.rests()
  await app.tap('重新加载')
  await app.sees('满99减10')
})

test.each([
  [{ id: 1, q: 'https://a.example/g?id=5002' }, '5002'],
  [{ id: 1, q: 'https://a.example/g?id=2', scene: 'id%3D5002%26t%3D1' }, '5002'],
  [{ id: 5002, q: 'https://a.example/g?id=../5002' }, ''],
])('a scanned or shared code names the goods: %j', async (query, goods_id) => {
  const app = await openApp({ at, query })
  await app.sees(goods_id ? '临海涌泉蜜桔' : '商品不存在或已下架')
  expect(await app.world.calls(details)).toMatchObject([{ goods_id }])
  if (!goods_id) await app.isAt('pages/index/index')
})

test('the heart flips once, however fast it is tapped', async () => {
  const app = await open(5002)
  const heart = await app.sees('收藏')
  const before = heart.ariaPressed
  heart.click()
  heart.click()
  await expect.poll(() => heart.ariaPressed).not.toBe(before)
  expect(await app.world.calls('goods_collect/changeStatus')).toHaveLength(1)
})

test('a voucher is bought through the checkout of single offers', async () => {
  const app = await open(5116)
  await app.tap('立即抢购')
  await app.isAt('packagePageA/pages/index/order/order_offline_shop')
  expect(app.query!.shopOrderData).toEqual({
    goods_id: '5116',
    item_id: '511601',
    shop_id: '9005',
    num: 1,
    goodName: '杭城食光餐饮券',
    marketPrice: '50.00',
    orderType: 'cardCoupon',
  })
})

test("a stay is marked for the checkout, and its shop takes the page's place", async () => {
  const app = await open(12801)
  await app.tap('立即购买')
  await app.tap('去下单')
  await app.isAt(checkout)
  expect(app.query!.data).toMatchObject({ shopTypePay: 'isRecuperation' })
  await app.back()
  await app.tap('关闭')
  await app.tap('店铺首页')
  expect(app.stack).toEqual(['page_other/pages/travel/shop_home'])
  expect(await app.world.calls('cart/num')).toEqual([])
})

test('the travel page tells the points of the chosen item, and leads to the travel checkout', async () => {
  const app = await open(12804, { at: travel })
  await app.sees('69800积分全额兑换')
  await app.tap('立即购买')
  await app.tap('周末通用')
  await app.sees('70800积分全额兑换')
  await app.tap('去下单')
  await app.isAt('page_other/pages/travel/pay_order')
  expect(app.query!.data).toEqual({
    type: 'shopPay',
    goods: [{ goods_id: '12804', item_id: '1280402', shop_id: '128', num: 1 }],
    couponId: '',
  })
})

test('without comments there are two tabs, and the second leads to the description', async () => {
  // Coupons that came during the scroll would move its goal.
  const app = await open(5005, { answers: { 'vorlix/goods/goodsCouponList': { data: { lists: [] } } } })
  await app.sees('贮存方式：')
  const area = document.querySelector('.area')!
  area.scrollTo(0, 300)
  await app.tap(/^详情$/)
  await expect.poll(() => app.find('详情')!.ariaSelected).toBe('true')
  await app.misses(/^评价/)
})

test('the comments open over the page, and the back control closes only them', async () => {
  const app = await open(5004)
  await app.tap('好评度')
  await app.sees('3天后追评')
  await app.back()
  await app.misses('商品评价')
  expect(app.path).toBe(at)
})

test.each([
  [0, ''],
  [90, '1分钟'],
  [30 * 3600, '1天'],
  [65 * 86_400, '2月'],
  [400 * 86_400, '1年'],
  [-5, ''],
])('a follow-up after %i seconds is %j later', (seconds, age) => {
  expect(followUpAge('2026-03-01 08:00:00', new Date(2026, 2, 1, 8).getTime() / 1000 + seconds)).toBe(age)
})

test('refused coupons are told, though their list lies in a closed popup', async () => {
  const app = await open(5004, { answers: { 'vorlix/goods/goodsCouponList': { code: 0, msg: '优惠券维护中' } } })
  await app.sees('优惠券维护中')
})
