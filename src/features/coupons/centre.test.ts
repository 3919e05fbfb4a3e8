import { afterEach, expect, test, vi } from 'vitest'
import { openApp, restartApp } from '../../../tests/app'
import { holdBack } from '../../../tests/holdBack'
import { loseAnswer, sendTwice } from '../../../tests/loseAnswer'
// Compiled beforehand, so that the first test doesn't wait for it.
import './CouponCentrePage.vue'

const centre = 'onlinePages/pages/velmoraShop/get-coupon-centre'
const exchange = 'onlinePages/pages/velmoraShop/exchange-coupon'
const rush = 'coupon/platformCouponList'

const rushOf = (endsIn: number, coupon: object = {}) => ({
  data: {
    time_list: [{ status: 1, end_time_int: Date.now() / 1000 + endsIn }],
    lists: [
      { id: 5, name: '神券', money: 77, is_shop: 1, is_get: 1, is_receive_status: 'use', how_to_use: 1, ...coupon },
    ],
  },
})

afterEach(() => vi.restoreAllMocks())

test('a rush coupon is received and then used; a sold-out one sends nothing', async () => {
  const app = await openApp({ at: centre, signedIn: true })
  await app.tap('已抢光')
  await app.sees('优惠券已抢光，下次早一点来哦！')
  await app.tap(/^领取$/)
  await app.tap('去使用')
  await app.isAt('onlinePages/pages/velmoraShop/index')
  expect(await app.world.calls('coupon/getCoupon')).toMatchObject([{ coupon_id: '5' }])
  expect((await app.world.calls(rush))[0]).toMatchObject({ addcode: '330100' })
})

test.each([
  [{ shop_type: 0 }, 'pages/index/index'],
  [{ shop_type: 2, online_scenes: 1 }, 'packagePageA/pages/index/card/card_list'],
  [{ shop_type: 1, online_scenes: 2 }, 'packagePageA/pages/my/coupon/shop-coupon-detail'],
  [{ shop_type: 1, shop_id: 9001 }, 'packagePageA/pages/my/coupon/shop-coupon-detail'],
] as const)('a received rush coupon with %o is used at %s', async (coupon, path) => {
  const app = await openApp({ at: centre, signedIn: true, answers: { [rush]: rushOf(600, coupon) } })
  await app.tap('去使用')
  await app.isAt(path)
})

test('coupons that are tapped one after the other are received, each with one request', async () => {
  const app = await openApp({ at: centre, signedIn: true })
  const offers = () => app.findAll(/^领取$/)
  await app.sees('推荐')
  await app.rests()
  const before = offers().length
  const release = holdBack('coupon/getCoupon')
  for (const nth of [0, 1, 1, 2]) await app.tap(/^领取$/, nth)
  expect(offers().map((button) => button.ariaBusy)).toEqual(offers().map((_, at) => String(at < 3)))
  release()
  await expect.poll(() => offers().length).toBe(before - 3)
  expect(await app.world.calls('coupon/getCoupon')).toHaveLength(3)
})

test("the end of a slot brings the next one's coupons", async () => {
  const app = await openApp({ at: centre, signedIn: true })
  await app.sees('满159元可用')
  await app.world.act('endRushSlot', { seconds: -2 })
  vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 7_200_000)
  await app.sees('满299元可用')
})

test("a slot that is over by the phone's clock isn't asked for again at once", async () => {
  const app = await openApp({ at: centre, answers: { [rush]: rushOf(-60) } })
  await app.sees('￥77')
  await app.sees('店铺新客券')
  expect(await app.world.calls(rush)).toHaveLength(1)
})

test("the category's place outlasts a change of tab, and receiving reloads that category", async () => {
  const app = await openApp({ at: centre, signedIn: true, answers: { [rush]: { data: {} } } })
  await app.sees('抢光了')
  await app.tap('肉蛋水产')
  await app.tap('周边商家')
  await app.sees('清波茶事')
  await app.world.answer('coupon/getCoupon', { code: 0, msg: '手慢了' }, { times: 1 })
  await app.tap(/^领取$/)
  await app.sees('手慢了')
  await app.rests()
  const stamps = app.findAll('已领取').length
  sendTwice('coupon/getCoupon')
  await app.tap(/^领取$/)
  await app.sees('领取成功')
  await expect.poll(() => app.findAll('已领取').length).toBe(stamps + 1)
  await app.rests()
  loseAnswer('coupon/getCoupon')
  await app.tap(/^领取$/)
  await expect.poll(() => app.findAll('已领取').length).toBe(stamps + 2)
  expect((await app.world.calls('coupon/getCouponCenter')).at(-1)).toMatchObject({ shop_type: '1', classify: '2' })

  await app.tap('已领取')
  await app.isAt('packagePageA/pages/my/coupon/coupon-detail')
  expect(app.query).toMatchObject({ couponData: { couponStatus: 2 } })
})

test('a code is exchanged once', async () => {
  const app = await openApp({ at: exchange, signedIn: true })
  await app.tap('立即兑换')
  await app.type('请输入16位兑换码', 'WRONG')
  await app.tap('立即兑换')
  await app.sees('无效券码')
  expect(await app.world.calls('coupon/couponIncorporation')).toHaveLength(1)

  await app.type('请输入16位兑换码', ' LUMIQ 2026 NEWYEAR')
  // The look at what there was before is no condition, and no news.
  loseAnswer('Coupon/myCouponList')
  await app.tap('立即兑换')
  await app.sees('平台券')
  expect(app.find('您的网络异常！')).toBeUndefined()
  await app.sees('满100可用')
  await app.back()
  await app.misses('满100可用')
  await app.tap('立即兑换')
  await app.sees('该兑换码已使用!')
})

test('a code whose coupon came behind a lost answer is not just called used', async () => {
  const app = await openApp({ at: exchange, signedIn: true })
  loseAnswer('coupon/couponIncorporation')
  await app.type('请输入16位兑换码', 'LUMIQ2026NEWYEAR')
  await app.tap('立即兑换')
  await app.sees('您的网络异常！')
  expect(JSON.stringify(localStorage)).not.toContain('2026NEWYEAR')

  const again = await restartApp(exchange)
  await again.type('请输入16位兑换码', 'LUMIQ2026NEWYEAR')
  await again.tap('立即兑换')
  await again.sees(/上一次提交没有收到结果，可能已经成功/)
  await again.tap('查看优惠券')
  await again.isAt('packagePageA/pages/my/coupon/coupon-list')
})

test('an exchanged coupon whose details failed to come can still be opened', async () => {
  const app = await openApp({ at: exchange, signedIn: true })
  await app.world.answer('coupon/getPlatformCouponDetails', { code: 0, msg: '请稍后' }, { times: 1 })
  await app.type('请输入16位兑换码', 'LUMIQ2026TEASHOP')
  await app.tap('立即兑换')
  await app.sees('请稍后')
  await app.sees('优惠券已存入账户：138****0001')
  await app.tap('查看优惠券')
  await app.isAt('packagePageA/pages/my/coupon/coupon-detail')
  expect(app.query).toMatchObject({ couponData: { id: '90022', couponStatus: 2 } })
})
