/*
 * Drives the checkout page through the app against a simulated server and compares what the bar
 * shows with what is charged. A test usually opens the app, fills a cart or calls `buyNow`, waits
 * for a priced amount, taps, and then reads the cashier's amounts or the recorded calls. Awaiting
 * the shown amount before the next tap matters, because prices arrive asynchronously. Failures are
 * staged by replacing, holding back or losing answers, and by moving `Date.now`.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { openApp } from '../../../tests/app'
import { barShows, charged, lastCall, taps, tellsItsOrder } from '../../../tests/checkout'
import { holdBack } from '../../../tests/holdBack'
import { loseAnswer, refuseDone } from '../../../tests/loseAnswer'
import { cropPhoto, photo } from '../../../tests/photo'
import { signInAgain } from '../../../tests/signInAgain'
import { getCoupon } from '../../domain/coupon/coupons'
import type { PayInfo } from '../../domain/pay/records'
import type { CheckoutEntry } from '../../domain/settlement/entries'
import { useXsCartStore } from '../../domain/settlement/xsCart'
import { addToCart } from '../../domain/shop/cartRequests'
import { navigateTo } from '../../engine/stack'
import { post } from '../../platform/calls'
import { myRequest } from '../../platform/request'

const checkout = 'onlinePages/pages/xh_order/xs_order_sure'
type App = Awaited<ReturnType<typeof openApp>>

/**
 * `opening` is spread last, so a test can replace the start page or the sign-in as well as add
 * answers.
 */
const start = (opening?: Parameters<typeof openApp>[0]) =>
  openApp({ at: 'pages/H5/user_download', signedIn: true, ...opening })

/**
 * The goods id is the item id without its last two digits: 500201 gives 5002. `more` comes last
 * and may override the entry's own fields.
 */
function buyNow(item_id: number, shop_id: number, num: number, more: Partial<CheckoutEntry> = {}) {
  const goods = [{ goods_id: Math.floor(item_id / 100), item_id, shop_id, num }]
  navigateTo(checkout, { data: { type: 'shopPay', goods, ...more } as CheckoutEntry })
}

/** 79.80 + 6.00 freight - 1.59 VIP - 3.00 platform coupon - 7.52 points = 73.69, paid by the welfare card. */
const buyTangerines = () => buyNow(500201, 9001, 2)

/**
 * Taps through a sheet and expects its confirm button to be gone, so that the next step doesn't
 * meet a sheet that is still open.
 */
async function confirm(app: App, ...texts: string[]) {
  await taps(app, ...texts, '确定')
  await app.misses('确定')
}

// Puts the real clock back after the tests that replace `Date.now`; otherwise later sales would be
// judged by a frozen time.
afterEach(() => vi.restoreAllMocks())

test('a cart of two shops is charged as shown, with a coupon, a card and a remark at one of them', async () => {
  // The tax list fails from the start, and the order still has to go through.
  const app = await start({ answers: { 'order/taxlist': { code: 0, msg: '税费暂不可查' } } })
  const cartIds = await app.world.act<number[]>('fillCart', { items: '500201x3,503501x1' })
  navigateTo(checkout, { data: { type: 'shopCart', cartIds } })
  await app.sees('已选推荐优惠')
  await barShows('241.20')
  await app.type('选填', '放门口')
  await app.tap('确认支付')

  expect(await charged(app)).toEqual({ cash: '241.20', cards: '83.08' })
  expect(app.query!.payInfo).toMatchObject({ orderType: 'trade', from: 'xsOrder', cartStatus: true })
  const sent = await lastCall(app, 'order/submit_order')
  // The shop without a remark is left out instead of being sent with an empty one.
  expect(sent.remark).toBe('[{"shop_id":"9001","remark":"放门口"}]')
  expect(sent).not.toHaveProperty('goods')
})

test('a coupon that was spent meanwhile is neither told nor ordered', async () => {
  const app = await start()
  const cartIds = await app.world.act<number[]>('fillCart', { items: '500201x3' })
  navigateTo(checkout, { data: { type: 'shopCart', cartIds } })
  await app.sees('已选推荐优惠')
  // The last real answer is reused with its discount set to zero, so the rest of the price stays
  // plausible. Switching the points off then triggers the pricing that receives it.
  const settled = (await app.world.record()).calls.findLast(({ name }) => name === 'order/settlement')!
  await app.world.answer('order/settlement', { data: { ...(settled.answer?.data as object), discount_amount: '0.00' } })
  await taps(app, '积分', '不使用积分')
  await app.misses('已选推荐优惠')
  await taps(app, '确定', '会员卡支付')
  // Polled because the order may not have been sent right after the tap; until then there is no
  // call to read a field from.
  await expect.poll(async () => (await lastCall(app, 'order/submit_order'))?.coupon_id).toBe('')
})

test("what is added to a row in its shop's page is on screen before it is charged", async () => {
  const app = await start()
  const cartIds = await app.world.act<number[]>('fillCart', { items: '500201x1' })
  navigateTo(checkout, { data: { type: 'shopCart', cartIds } })
  await app.sees('x1')
  navigateTo('onlinePages/pages/store/index', { id: 9001 })
  await addToCart(500201, 1)
  await app.back()
  // 73.69 is the price of two pieces, so the bar proves that the added one was priced on return,
  // before the tap.
  await barShows('73.69')
  await app.tap('会员卡支付')
  expect(await charged(app)).toEqual({ cash: '0.00', cards: '73.69' })
})

test.each([
  ['receives one', () => getCoupon(90011), '￥5'],
  ['reaches the threshold of one', () => addToCart(500201, 2), '满99元可用'],
])("a shop's coupon can be chosen once the buyer %s in its page", async (_, step, coupon) => {
  const app = await start()
  const cartIds = await app.world.act<number[]>('fillCart', { items: '500201x1' })
  navigateTo(checkout, { data: { type: 'shopCart', cartIds } })
  await app.sees('暂无可用优惠券')
  navigateTo('onlinePages/pages/store/index', { id: 9001 })
  await step()
  await app.back()
  await app.sees('1 张可用')
  await confirm(app, '店铺券', coupon)
  await app.sees('已选推荐优惠')
})

test('the end of a flash sale brings the ordinary price, also while another one runs on', async () => {
  const app = await start()
  const now = Date.now()
  // Sale ends are in seconds while `Date.now` is in milliseconds. One sale ends after 600 seconds
  // and the other after 6000.
  const goods = [600, 6000].map((left) => ({ is_seckill: 1, seckill_end_times: now / 1000 + left }))
  // Served once, so the next pricing gets the server's ordinary answer.
  await app.world.answer('order/settlement', { data: { shop: [{ goods }], total_amount: '9.90' } }, { times: 1 })
  buyTangerines()
  await barShows('9.90')
  // At 601 seconds the first sale is over and the second still runs. Waiting for the last sale to
  // end would leave 9.90 on screen.
  vi.spyOn(Date, 'now').mockReturnValue(now + 601_000)
  await app.sees('￥79.80')
})

// The first row moves the clock on to 606 seconds. The second leaves it at 600.5, so that the tap
// itself has to bring the new pricing.
test.each([
  ['a moment later', 606_000, () => undefined],
  ['by a tap that would order', 600_500, (app: App) => app.tap('确认支付')],
])('a sale that ends only after the phone’s clock says so is asked about again %s', async (_, later, step) => {
  const app = await start()
  const now = Date.now()
  const goods = [{ is_seckill: 1, seckill_end_times: now / 1000 + 600 }]
  // Two sale answers: one for the opening and one for the question asked at 600.5 seconds, when
  // the server still names the sale price. The third gets the ordinary price.
  await app.world.answer('order/settlement', { data: { shop: [{ goods }], total_amount: '9.90' } }, { times: 2 })
  buyTangerines()
  await barShows('9.90')
  const clock = vi.spyOn(Date, 'now').mockReturnValue(now + 600_500)
  await expect.poll(() => app.world.calls('order/settlement')).toHaveLength(2)
  await app.rests()
  clock.mockReturnValue(now + later)
  await step(app)
  await app.sees('￥79.80')
  // The tap at the outdated price must end in a new price, not in an order.
  expect(await app.world.calls('order/submit_order')).toEqual([])
})

test('a sale price that arrives after the end of its sale is asked for again', async () => {
  const app = await start()
  // The sale ended a second before its price arrives, so there is no later moment to wait for: the
  // answer itself has to prompt the next question.
  const goods = [{ is_seckill: 1, seckill_end_times: Date.now() / 1000 - 1 }]
  await app.world.answer('order/settlement', { data: { shop: [{ goods }], total_amount: '9.90' } }, { times: 1 })
  buyTangerines()
  await app.sees('￥79.80')
})

async function moveAddress(app: App) {
  const { data: faraway } = await myRequest<object>({ url: 'useraddress/detail', data: { id: 503 } })
  // Address 502 takes over the content of 503. Its id has to follow the spread, or 503 would be
  // written onto itself. The chosen id stays the same here, so a comparison of ids alone would
  // miss the new freight.
  await post('useraddress/update', { ...faraway, id: 502 })
  await app.back()
}

test.each([
  ['another address', (app: App) => app.tap('林国栋')],
  ['an edited address', moveAddress],
])('%s brings its own freight, also in the details', async (_, change) => {
  const app = await start()
  buyTangerines()
  await barShows('73.69')
  await app.tap('138****0001')
  await change(app)
  // Freight rises from 6.00 to 10.00, and 73.69 with it to 77.69.
  await barShows('77.69')
  await app.tap('运费')
  await app.sees('运费：￥10.00')
})

test('points that a dropped coupon sets free are priced before they are charged', async () => {
  const app = await start()
  buyTangerines()
  await confirm(app, '平台券', '不使用平台券')
  // Without the coupon 84.21 is due before points. The old 7.52 would leave 76.69, but the freed
  // points raise the deduction to 7.82 and leave 76.39. `readPoints` hands the larger number back
  // as wanted, so it is priced before it counts.
  await barShows('76.39')
  await app.tap('会员卡支付')
  expect(await charged(app)).toEqual({ cash: '0.00', cards: '76.39' })
})

test('points that are off are told without what they were worth in another price', async () => {
  const app = await start()
  buyTangerines()
  await barShows('73.69')
  // The points are switched off across a new sign-in, and their worth of 7.52 must still be told
  // afterwards.
  await signInAgain(app, () => confirm(app, '积分', '不使用积分'))
  await barShows('81.21')
  await app.sees('抵扣 7.52 元')
  await confirm(app, '平台券', '不使用平台券')
  // The bracket closes right after the number of points: 7.52 belonged to the price with the
  // coupon and no longer holds.
  await app.sees(/本单可用 \d+积分 \)/)
})

test('a dismissed sheet changes nothing but the platform coupon, and each row of the points sets its own value', async () => {
  const app = await start()
  buyTangerines()
  await taps(app, '平台券', '不使用平台券', '关闭')
  await app.misses('选择平台券')
  // The platform coupon is dropped at once, although its sheet was closed without confirming.
  await barShows('76.39')
  await taps(app, '会员卡', '不使用会员卡')
  await app.sees('-￥0.00')
  // Closing throws the card choice away; the final charge of 84.21 to the card shows that it
  // stayed in use.
  await app.tap('关闭')
  await app.misses('选择会员卡')
  await taps(app, '积分', '不使用积分')
  await barShows('84.21')
  // A further tap on these words must leave the points off. If it toggled them, the 7.82 would be
  // deducted again.
  await app.tap('不使用积分', 1)
  await confirm(app)
  await app.tap('会员卡支付')
  expect(await charged(app)).toEqual({ cash: '0.00', cards: '84.21' })
})

test('the recommended platform coupon stays away from an advance-funded card, and is priced once that is dropped', async () => {
  const app = await start()
  await app.world.act('bindSmartCard')
  buyTangerines()
  await taps(app, '一卡通饭卡', '餐补仅限', '好的知道了')
  await confirm(app, '单位垫资额度')
  // 50.00 below the 84.21 that is due without coupon and points. The request checked next confirms
  // that both were left out, along with the welfare card.
  await barShows('34.21')
  expect(await lastCall(app, 'order/settlement')).toMatchObject({ platform_coupon_id: '0', card: '[]', credit: '0' })
  await confirm(app, '一卡通饭卡', '不使用一卡通')
  // The coupon comes back by itself, 84.21 less 3.00, while the points stay off.
  await barShows('81.21')
  await app.sees('-￥3.00')
})

test('bonded goods want papers that the server has accepted, and the cashier gets none of them', async () => {
  const app = await start()
  async function upload(side: string) {
    // The photo is lined up before the tap, since the tap is what asks for one.
    app.picks(await photo())
    await app.tap(side)
    await cropPhoto(app)
  }
  buyNow(509101, 9003, 1)
  await app.tap('确认支付')
  await app.sees('请完善实名认证信息')
  await upload('上传身份证人像面')
  await app.sees('已选择身份证人像面')
  await app.tap('确定')
  await app.sees('请上传证件的反面')
  await upload('上传身份证国徽面')
  await app.sees('已选择身份证国徽面')

  // One failed save: the papers are complete on the phone but not accepted, so the page still asks
  // for them. The next confirm reaches the working server.
  await app.world.override('user/saveCertificationOther', { status: 502, body: 'Bad Gateway', times: 1 })
  await app.tap('确定')
  await app.sees('您的网络异常！')
  await app.sees('去设置')
  await confirm(app)
  await app.sees(/\*{11}\d{3}/)
  await confirm(app, '积分', '不使用积分')
  await barShows('92.00')
  await app.tap('确认支付')
  expect((await charged(app)).cash).toBe('92.00')
  expect(useXsCartStore().xsOrderData).toMatchObject({ total_amount: '92.00' })
  // The order kept for the cashier has its total but no identity fields and no paths of uploaded
  // pictures.
  expect(JSON.stringify(useXsCartStore().xsOrderData)).not.toMatch(/id_card|uploads/)
})

test('papers that are refused or left unsaved let no order out', async () => {
  const app = await start()
  buyNow(508101, 9003, 1)
  // The first round sends papers that are refused, the second closes the sheet unsaved. The sheet
  // is opened just once, because a refusal leaves it open, with the number gone.
  for (const leave of ['确定', '关闭']) {
    if (leave === '确定') await app.tap('去设置')
    await app.type('请输入真实姓名', 'X')
    await app.type('请输入身份证号', '330108199902140626')
    await app.tap(leave)
    await app.misses('330108199902140626')
  }
  await app.tap('确认支付')
  await app.sees('请完善实名认证信息')
  expect(await app.world.calls('order/submit_order')).toEqual([])
})

test('recuperation goods need a contact, and neither address nor freight', async () => {
  const app = await start()
  buyNow(1010101, 101, 1, { shopTypePay: 'isRecuperation' })
  await app.type('请输入您的姓名', '林小满')
  // Too short for the mobile pattern, so the first tap is answered with a message. The full number
  // typed later replaces it.
  await app.type('请输入您的手机号', '138')
  await app.tap('会员卡支付')
  await app.sees('手机号不正确')
  await app.type('请输入您的手机号', '13800000001')
  await app.tap('会员卡支付')
  await charged(app)
  expect(await lastCall(app, 'order/submit_order')).toMatchObject({
    distribution_type: '3',
    carrier: '{"carrier_name":"林小满","carrier_mobile":"13800000001"}',
  })
  // Goods that aren't sent anywhere must not ask for freight at all.
  expect(await app.world.calls('order/getshippingfee')).toEqual([])
})

test('without an address nothing is ordered', async () => {
  // This stored token belongs to an account without a delivery address.
  const app = await start({ stored: { token: 'token-achu' } })
  buyTangerines()
  await app.sees('添加收货地址')
  await app.tap('确认支付')
  await app.sees('请填写收货地址')
})

test('an order that is made while the address book lies above leads to the cashier on return, with its own goods', async () => {
  const app = await start()
  buyTangerines()
  await barShows('73.69')
  // The order's answer is held until the address book lies above the checkout, so it arrives while
  // another page is on top.
  const letGo = holdBack('order/submit_order')
  await taps(app, '会员卡支付', '138****0001')
  await app.sees('林国栋')
  letGo()
  await app.sees('订单已提交，请到我的订单中支付')
  // A second checkout with other goods now shares the app with the finished order. The first must
  // still reach the cashier with its own amount and goods.
  buyNow(503501, 9002, 1)
  await app.sees('明前西湖龙井')
  await app.back()
  await app.back()
  expect(await charged(app)).toEqual({ cash: '0.00', cards: '73.69' })
  await app.tap('订单详情')
  await app.sees('临海涌泉蜜桔')
})

test('whoever leaves the checkout while the order is made, and orders again, is led to the first one', async () => {
  const app = await start()
  buyTangerines()
  await barShows('73.69')
  const letGo = holdBack('order/submit_order')
  await app.tap('会员卡支付')
  // Leaves only once the request is under way; going back sooner might test a checkout that never
  // ordered.
  await letGo.asked
  await app.back()
  buyTangerines()
  await barShows('73.69')
  await app.tap('会员卡支付')
  letGo()
  await app.tap('去支付')
  expect(await charged(app)).toEqual({ cash: '0.00', cards: '73.69' })
  // The second tap on pay waited for the first order and offered to pay it, so a single request
  // went out.
  expect(await app.world.calls('order/submit_order')).toHaveLength(1)
})

test('an order whose answer was lost is found by the next tap, not made again', async () => {
  const app = await start()
  buyTangerines()
  await barShows('73.69')
  await app.rests()
  loseAnswer('order/submit_order')
  // The lookup that would settle the order's fate is lost as well. The order stays in doubt until
  // the next tap asks again.
  loseAnswer('order/lists')
  await app.tap('会员卡支付')
  await app.sees('您的网络异常！')
  await app.rests()
  await app.tap('会员卡支付')
  expect(await charged(app)).toEqual({ cash: '0.00', cards: '73.69' })
  expect(await app.world.calls('order/submit_order')).toHaveLength(1)
})

test('an order that was refused before anybody could look for it is looked for by the next tap', async () => {
  const app = await start()
  // It has emptied the cart, so that nothing is priced any more.
  const cartIds = await app.world.act<number[]>('fillCart', { items: '500201x2' })
  navigateTo(checkout, { data: { type: 'shopCart', cartIds } })
  await barShows('73.69')
  await app.rests()
  refuseDone('order/submit_order', '请稍后再试')
  // The refusal is shown while the order list is still held back, so the user can tap again before
  // anything is known about the order that was in fact made.
  const letGo = holdBack('order/lists')
  await app.tap('会员卡支付')
  await app.sees('请稍后再试')
  letGo()
  await taps(app, '会员卡支付', '去支付')
  expect(await charged(app)).toEqual({ cash: '0.00', cards: '73.69' })
  expect(await app.world.calls('order/submit_order')).toHaveLength(1)
})

// The two orders hold the same goods and differ in their address, so the consignee at the end
// tells which one was found.
test.each(['unpaid', 'paid'])(
  'beside an older %s order of the same goods, the one just sent is paid',
  async (older) => {
    const app = await start()
    buyTangerines()
    await app.tap('会员卡支付')
    await charged(app)
    if (older === 'paid') {
      await app.sees(/^支付剩余时间/)
      await app.tap('立即支付')
      await app.sees('支付成功')
    }
    await app.back()

    buyTangerines()
    await taps(app, '138****0001', '林国栋')
    await app.isAt(checkout)
    await app.rests()
    // This attempt fails outright and the next loses its answer. The lookup must not mistake the
    // older order for the one just sent.
    await app.world.override('order/submit_order', { status: 502, body: 'Bad Gateway', times: 1 })
    await app.tap('会员卡支付')
    await app.sees('您的网络异常！')
    await app.rests()
    loseAnswer('order/submit_order')
    await app.tap('会员卡支付')
    expect(await tellsItsOrder(app)).toMatchObject({ consignee: '林国栋' })
  },
)

test('an order in doubt is asked about once other choices are ordered, and shown as it was sent', async () => {
  const app = await start()
  buyTangerines()
  await barShows('73.69')
  await app.rests()
  loseAnswer('order/submit_order')
  loseAnswer('order/lists')
  await app.tap('会员卡支付')
  await app.sees('您的网络异常！')
  await app.rests()
  await taps(app, '138****0001', '林国栋')
  await barShows('77.69')
  await taps(app, '会员卡支付', '去支付')
  // The order in doubt was sent at 73.69. The address chosen since then costs 77.69, which must
  // not be shown or charged for it.
  expect(await charged(app)).toEqual({ cash: '0.00', cards: '73.69' })
  await tellsItsOrder(app)
})

test('an order that came to cost more, since its coupon was used elsewhere, is described as the server has it', async () => {
  const app = await start()
  buyTangerines()
  await app.tap('会员卡支付')
  await charged(app)
  // Taken while the cashier is still on top, since the query read here is that of the page on
  // screen.
  const { orderId: order_id } = app.query!.payInfo as PayInfo
  await app.back()
  buyTangerines()
  await barShows('73.69')
  // Pays the first order after the second checkout was priced, so the shown 73.69 no longer
  // matches what the server will make of it.
  await post('pay/unifiedpay', { pay_way: 1, from: 'order', order_id })
  await app.tap('会员卡支付')
  await tellsItsOrder(app)
  await app.misses('￥73.69')
})

test('shop coupons that failed to come are not called none', async () => {
  const app = await start()
  await app.world.answer('order/orderCouponlist', { code: 0, msg: '请稍后' })
  buyTangerines()
  await app.sees('加载失败，点击重试')
  // An empty override lifts the failure, so the tap on the row can load the list again.
  await app.world.override('order/orderCouponlist', {})
  await app.tap('店铺券')
  await app.sees('满99元可用')
})

test('an expired sign-in takes no papers away, and its page stays closed once it is left', async () => {
  const app = await start()
  buyNow(508101, 9003, 1)
  await app.tap('去设置')
  await app.type('请输入真实姓名', '林小满')
  await app.type('请输入身份证号', '330108199902140626')
  await app.world.answer('user/saveCertificationOther', { code: 401 })
  await app.tap('确定')
  await app.isAt('otherPages/pages/login/index')
  // Counted before going back: a new pricing on return would raise the number and could lead to
  // the sign-in page once more.
  const { length } = await app.world.calls('order/settlement')
  await app.back()
  expect(await app.sees('请输入身份证号')).toHaveProperty('value', '330108199902140626')
  expect(await app.world.calls('order/settlement')).toHaveLength(length)
})
