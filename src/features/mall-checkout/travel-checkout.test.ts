import { expect, onTestFinished, test, vi } from 'vitest'
import { openApp } from '../../../tests/app'
import { barShows, charged, lastCall, taps } from '../../../tests/checkout'
import { getCoupon } from '../../domain/coupon/coupons'
import { lastAnswer } from '../../../tests/orders'
import { navigateTo } from '../../engine/stack'

type App = Awaited<ReturnType<typeof openApp>>

const start = () => openApp({ at: 'pages/H5/user_download', signedIn: true })

function book(item_id: number, shopId?: number) {
  const goods = [{ goods_id: Math.floor(item_id / 100), item_id, shop_id: Math.floor(item_id / 10_000), num: 1 }]
  navigateTo('page_other/pages/travel/pay_order', { data: { type: 'shopPay', goods, shopId } })
}

async function fillContact(app: App) {
  await app.type('请输入您的姓名', '林小满')
  await app.type('请输入您的手机号', '13800000001')
}

/** 298.00 at a shop where 小满 has a card, and now a coupon of 5; she also holds a platform coupon of 3. */
async function bookWithCardAndCoupon() {
  const app = await start()
  await getCoupon(1151)
  book(1150101)
  await fillContact(app)
  return app
}

test('the server’s coupons put its card aside, and that is priced before it is charged', async () => {
  const app = await bookWithCardAndCoupon()
  await app.sees('确认支付')
  await barShows('261.00')
  await app.tap('确认支付')
  expect(await charged(app)).toEqual({ cash: '261.00', cards: '0.00' })
  const sent = await lastCall(app, 'order/submit_order')
  expect(sent).toMatchObject({ cart_id: '', card: '[]', coupon_id: expect.stringMatching(/^\[\d+\]$/) })
  expect(sent.carrier).toBe('{"carrier_name":"林小满","carrier_mobile":"13800000001"}')
})

test('a card drops the coupons; a shop coupon drops the card, which comes back with the next tap', async () => {
  const app = await bookWithCardAndCoupon()
  await app.sees('确认支付')
  await taps(app, '会员卡', '确定')
  await barShows('268.20')
  await app.sees('优惠券和预付卡不可同时使用')
  await app.rests()
  await taps(app, '店铺券', '￥5')
  await barShows('263.70')
  await app.tap('￥5')
  await barShows('268.20')
  await taps(app, '确定', '会员卡支付')
  expect(await charged(app)).toEqual({ cash: '0.00', cards: '268.20' })
})

test('a tap on an amount that is about to change orders nothing', async () => {
  const app = await start()
  book(1280101)
  await fillContact(app)
  await barShows('428.80')
  await taps(app, '平台券', '不使用平台券')
  // In one go, so that no answer can come between the two.
  for (const button of [await app.sees('关闭'), await app.sees('确认支付')]) button.click()
  await app.sees('订单金额已更新')
  expect(await app.world.calls('order/submit_order')).toEqual([])
  await app.tap('确认支付')
  expect((await charged(app)).cash).toBe('431.80')
})

test('the buyer’s choices outlast a visit to the top-up page, and a failed tax list stops nothing', async () => {
  const app = await start()
  await app.world.answer('order/taxlist', { code: 0, msg: '税费暂不可查' })
  book(1280101, 128)
  await taps(app, '积分', '不使用积分', '确定')
  await barShows('465.00')
  await app.tap('去充值')
  expect(app.query).toEqual({ shopId: '128', from: 'payOrder' })
  const before = (await app.world.calls('order/settlement')).length
  await app.back()
  await expect.poll(async () => (await app.world.calls('order/settlement')).length).toBe(before + 1)
  await app.tap('确认支付')
  await app.sees('请填写姓名')
  await fillContact(app)
  await app.tap('确认支付')
  expect((await charged(app)).cash).toBe('465.00')
})

test('coupons named by their ids alone are ordered, with the papers that the order needs', async () => {
  const app = await start()
  const data = { shop: [], total_amount: '95', discount_amount: '5', is_use_card: 1, postparms: { coupon_id: [77] } }
  await app.world.answer('order/settlement', { data })
  await app.world.answer('order/submit_order', { code: 0, msg: '已约满' })
  book(1280101)
  await fillContact(app)
  await app.tap('确认支付')
  await app.sees('请完善实名认证信息')
  await app.type('请输入身份证号', '330108199902140626')
  await app.tap('确定')
  await app.misses('确定')
  await app.tap('确认支付')
  await app.sees('已约满')
  expect(await lastCall(app, 'order/submit_order')).toMatchObject({
    coupon_id: '[77]',
    id_card: '{"id_card_name":"林小满","id_card_num":"330108199902140626"}',
  })
})

test('the end of a flash sale brings the ordinary price', async () => {
  const app = await start()
  const goods = [{ is_seckill: 1, seckill_end_times: Date.now() / 1000 + 60 }]
  await app.world.answer('order/orderCouponlist', {})
  await app.world.answer('order/settlement', { data: { shop: [{ goods }], total_amount: '9.90' } }, { times: 1 })
  book(1280101)
  await barShows('9.90')
  vi.setSystemTime(Date.now() + 61_000)
  onTestFinished(() => void vi.useRealTimers())
  await barShows('428.80')
})

test('the line of points tells those that are spent, not the most that are allowed', async () => {
  const app = await start()
  const points = { max_credit: 5000, all_shop_credit: 300, usecredit: 300, credit_discount_amount: '3.00' }
  await app.world.answer('order/settlement', { data: points })
  book(1280101)
  await app.sees('本单可用 300积分，抵扣 3.00 元')
})

test('a price that couldn’t be renewed on a return is asked for again before it is ordered', async () => {
  const app = await start()
  book(1280101, 128)
  await fillContact(app)
  await barShows('428.80')
  const priced = await lastAnswer(app, 'order/settlement')
  await app.tap('去充值')
  await app.world.answer('order/settlement', { code: 0, msg: '系统繁忙' })
  await app.back()
  await app.sees('系统繁忙')
  const split = { total_amount: '128.80', allcrad_discount_amount: '300' }
  await app.world.answer('order/settlement', { data: { ...priced, ...split } })
  await app.tap('确认支付')
  await app.sees('订单金额已更新')
  expect(await app.world.calls('order/submit_order')).toEqual([])
})
