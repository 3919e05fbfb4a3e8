/*
 * Plays the cashier from the scanned code to the result page against a simulated pay service, and
 * checks both what the user sees and what the service was asked or has booked. Shared helpers open
 * the cashier, type amounts and choose a way to pay; a test then disturbs one step with an answer
 * that is changed, held back or lost. Much of this guards one rule: no second order or charge
 * while the fate of the one before is in doubt. A disturbance has to be in place before the tap
 * that causes its call.
 */
import { expect, test } from 'vitest'
import { openApp, restartApp } from '../../../../tests/app'
import { holdBack } from '../../../../tests/holdBack'
import { loseAnswer } from '../../../../tests/loseAnswer'
import { typeWalletPassword } from '../../../../tests/wallet'
import { followPayments, restFromPayments } from '../../../domain/pay/follow'
import { navigateTo, reLaunch, setInFront } from '../../../engine/stack'
import { forgetPerson } from '../../../platform/forget'
import { session } from '../../../platform/session'
import { unsettled } from '../../../platform/unsettled'
import { afterKey } from './amount'

const cashier = 'otherPages/pages/aggregate-pay/aggregate-pay'
const result = 'otherPages/pages/aggregate-pay/aggregate-pay-complete'
const service = (name: string) => `pay/api/pay/${name}`

type Opening = NonNullable<Parameters<typeof openApp>[0]>

/**
 * Going back from the cashier ends on the transfer page opened here. The act named by `before`
 * runs first, so that the cashier already meets its effect on its first load.
 */
async function openCashier(code: 'member' | 'plain' | 'writeOff', opening: Opening = {}, before?: string) {
  const app = await openApp({ at: 'page_other/pages/app_order/transfer_pay', signedIn: true, ...opening })
  if (before) await app.world.act(before, { status: '2' })
  const q = await app.world.act<string>('holdCode', { code })
  navigateTo(cashier, { q })

  const bodies = async (name: string) => (await app.world.calls(service(name))).map(({ body }) => JSON.parse(body!))
  // Keys add to the amount that stands there: 1, 2 and 0 typed in three separate calls make 120.
  async function type(keys: string) {
    await app.tap(/^付款金额/)
    for (const key of keys)
      [...document.querySelectorAll<HTMLElement>('.keypad button')].find((one) => one.innerText === key)!.click()
  }
  async function enter(amount: string) {
    await type(amount)
    await app.tap('确定')
    // The pattern has no anchor, so it accepts the plain pay button as well as the one for a
    // member card.
    await app.sees(/支付\(￥/)
  }
  async function payBy(way: string) {
    await app.tap(/支付\(￥/)
    await app.tap(way)
    await app.tap('立即支付')
  }
  return { app, bodies, type, enter, payBy }
}

/** WeChat, for tests that play the way there and back themselves. */
function fakeWeChat() {
  const records: { amount: string; extra: Record<string, unknown> }[] = []
  const launchMiniProgram = async ({ path }: { path: string }) => {
    // The order travels as JSON in the `data` parameter of the path, which is all that WeChat gets
    // to see of it.
    records.push(JSON.parse(new URLSearchParams(path.split('?')[1]).get('data')!))
    setInFront(false)
    return { ok: true as const, value: '' }
  }
  async function comeBack(visits: number) {
    // Waits for the launch before coming to the front; otherwise the app could return before it
    // has left.
    await expect.poll(() => records).toHaveLength(visits)
    setInFront(true)
  }
  return { records, comeBack, device: { wechat: { launchMiniProgram } } }
}

test.each([
  ['005', '0'],
  ['0.5', '0.5'],
  ['.', ''],
  ['123456.7.89', '12345.78'],
])('the keys %s make "%s"', (keys, amount) => {
  // Each key is judged against the amount so far. In 123456.7.89 the 6 would be a sixth digit, the
  // second point is one too many and the 9 a third decimal, which leaves 12345.78.
  expect([...keys].reduce(afterKey, '')).toBe(amount)
})

test('trouble that the service tells of after the cashier was left stays untold', async () => {
  const refused = { code: 500, data: null }
  const names = ['ongoing-order', 'card-recharge']
  const answers = Object.fromEntries(names.map((name) => [service(name), refused]))
  const app = await openApp({ at: 'page_other/pages/app_order/transfer_pay', signedIn: true, answers })
  const q = await app.world.act<string>('holdCode', { code: 'plain' })
  const held = names.map(holdBack)
  navigateTo(cashier, { q })
  // Both questions must be on their way before the page is left, or there would be no late answers
  // to test.
  await Promise.all(held.map(({ asked }) => asked))
  await app.back()
  held.forEach((release) => release())
  // Only after the released answers have been dealt with does the absence of the message prove
  // anything.
  await app.rests()
  expect(app.find('网络异常')).toBeUndefined()
})

test('a late top-up offer moves nothing that is aimed at', async () => {
  const app = await openApp({ at: 'page_other/pages/app_order/transfer_pay', signedIn: true })
  const q = await app.world.act<string>('holdCode', { code: 'member' })
  // Holding the offer back gives time to measure the row of points without it; the row must then
  // stay at the same height.
  const letOfferCome = holdBack(service('card-recharge'))
  navigateTo(cashier, { q })
  const points = await app.sees('使用积分')
  const { top } = points.getBoundingClientRect()
  letOfferCome()
  await app.sees('去充值')
  expect(points.getBoundingClientRect().top).toBeCloseTo(top, 0)
})

test('coupons, card and points are priced, and Alipay takes the rest of the same order at the second try', async () => {
  const { app, bodies, enter, payBy } = await openCashier('writeOff')
  // The amount ends in a bare point on purpose: the pricing body below must carry it as 200.
  await enter('200.')
  await app.sees('支付(￥60.50)')
  await app.tap('使用积分')
  await app.tap(/^本单可用/)
  await app.sees('支付(￥41.80)')
  expect(await bodies('assign-query-pay')).toMatchObject([{ orderAmount: '200', cardPayStatus: 1, isUseCard: 1 }])
  await app.type('填写备注', '备注')
  await payBy('支付宝支付')
  await app.tap('取消')
  await app.tap('重新支付（￥200.00）')
  await app.tap('确认付款')

  await app.sees('-￥126.50（湖畔小笼馆·湖滨店会员卡）')
  await app.sees(/^湖畔小笼馆·湖滨店$/)
  expect(app.stack.slice(1)).toEqual([cashier, result])
  // One order serves both tries, as cancelling in Alipay only leaves it unfinished. Its 1870
  // points are the 18.70 between 60.50 and 41.80.
  expect(await bodies('app-tradecreate')).toMatchObject([
    { orderAmount: 200, pointUsed: 1870, payMethodsArr: ['ALIPAY_APP', 'BALANCE'], orderRemarks: '%E5%A4%87%E6%B3%A8' },
  ])
  // The card held 1286.50 and paid 126.50, which leaves 1160.00; Alipay took the other 41.80.
  expect(await app.world.act('books')).toMatchObject({ cards: '1160.00', taken: ['alipay 41.80'] })
  await app.back()
  await app.sees('请向商家出示此码进行核销')
})

test('only the newest price of what is typed and chosen can be paid', async () => {
  const { app, bodies, type, enter, payBy } = await openCashier('member')
  await enter('1')
  // This answer belongs to the amount 12 and comes after 120 has been priced. If it were still
  // accepted, the button would show 7.77.
  await app.world.override(service('default-query-pay'), {
    answer: { code: 200, msg: '', data: { money: '7.77' } },
    delay: 700,
    times: 1,
  })
  await type('2')
  await app.tap('确定')
  await type('0')
  await app.tap('支付')
  await app.sees('会员卡支付(￥117.00)')
  // Outlasts the delay, so that the late price has had its chance to do harm before the test goes
  // on.
  await new Promise((resolve) => setTimeout(resolve, 700))

  // Pricing without the card fails once. The next tap on the button must fetch that price and not
  // pay, which is why there is still no order further down.
  await app.world.answer(service('assign-query-pay'), { code: 400, msg: '系统繁忙' }, { times: 1 })
  await app.tap('使用会员卡支付')
  await app.tap('不使用会员卡')
  await app.sees('系统繁忙')
  await app.tap('支付')
  await app.sees('支付(￥117.00)')
  expect(await bodies('app-tradecreate')).toEqual([])
  await payBy('支付宝支付')
  await app.tap('确认付款')
  await app.isAt(result)
  expect(await app.world.act('books')).toMatchObject({ cards: '1286.50', taken: ['alipay 117.00'] })
})

test('a refused order is priced anew, and then pays the price on screen', async () => {
  const { app, enter, payBy } = await openCashier('member')
  await enter('120')
  await app.sees('会员卡支付(￥117.00)')
  // Spends 800 from the same card between pricing and paying, so that the price on screen no
  // longer holds.
  await app.world.act('cardTill', { amount: '800', password: 'no' })
  await app.tap('会员卡支付(￥117.00)')
  await app.sees('订单金额有变化，请重新确认')
  await app.sees('支付(￥57.00)')
  await payBy('支付宝支付')
  await app.tap('确认付款')
  await app.isAt(result)
  // 1286.50 less 800 leaves 486.50. The new price takes 60.00 of the 117.00 from the card, ending
  // at 426.50, and 57.00 from Alipay.
  expect(await app.world.act('books')).toMatchObject({ cards: '426.50', taken: ['alipay 57.00'] })
})

test('a better platform coupon than the priced one is priced before it can be paid', async () => {
  const { app, enter } = await openCashier('writeOff')
  await app.sees('店铺券')
  // The default price comes with coupon 7003 at 190.00, so 187.00 can only appear after a further
  // pricing.
  await app.world.answer(service('default-query-pay'), { code: 200, data: { money: '190.00', couponListId: 7003 } })
  await enter('200')
  await app.sees('支付(￥187.00)')
})

test('an advance-funded all-in-one card and a member card drop each other', async () => {
  const { app, bodies, enter } = await openCashier('member', {}, 'easyCard')
  await enter('25')
  await app.tap('一卡通饭卡')
  await app.tap('单位垫资额度')
  await app.tap('确定')
  await app.sees('支付(￥0.00)')
  await app.tap('使用会员卡支付')
  await app.tap('龙井人家会员卡')
  await app.sees('会员卡支付(￥22.50)')
  // One pricing for each choice, and each turns the other means off. `cardPayStatus` is 0 in the
  // second although points are used, because the tap was on the card and not on the points.
  expect(await bodies('assign-query-pay')).toMatchObject([
    { isUseCard: 0, isUseEwallet: 1 },
    { isUseCard: 1, isUseEwallet: 0, isUsePoint: 1, cardPayStatus: 0 },
  ])
})

test('a card pays with the wallet password; a wrong one or none leaves the button alive', async () => {
  const { app, bodies, enter } = await openCashier('member')
  await enter('303')
  await app.tap('会员卡支付(￥300.00)')
  await app.isAt('otherPages/pages/setting/lianlianH5WebView')
  // Leaving the password page ends the attempt before an order is made, and the button has to work
  // again afterwards.
  await app.back()
  await app.tap('会员卡支付(￥300.00)')
  await typeWalletPassword(app, '258037')
  await app.sees('支付密码错误')
  await app.tap('会员卡支付(￥300.00)')
  await typeWalletPassword(app)
  await app.sees('支付成功')
  await app.misses('实付现金')
  // Of the three attempts only the one with the right password gets as far as the charge.
  expect(await bodies('app-pay')).toHaveLength(1)
  // 1286.50 less a single 300.00.
  expect(await app.world.act('books')).toMatchObject({ cards: '986.50' })
})

test('a resumed order asks for its password again', async () => {
  const { records, comeBack, device } = fakeWeChat()
  const { app, bodies, enter, payBy } = await openCashier('member', { device })
  await enter('1003')
  await payBy('微信支付')
  await typeWalletPassword(app)
  await app.tap('去认证')
  await app.isAt('otherPages/pages/setting/realAuthentication')
  // The first attempt ended in the identity check, so nothing may have been handed to WeChat.
  expect(records).toEqual([])

  // From here on the service makes an order, S1, that still needs a payment.
  await app.world.answer(service('app-tradecreate'), { code: 200, data: { app_pay: 1, txn_seqno: 'S1', user_id: 'U' } })
  await app.back()
  await app.tap('确定')
  await payBy('微信支付')
  await typeWalletPassword(app)
  await comeBack(1)
  await app.tap('重新支付')
  await typeWalletPassword(app)
  await comeBack(2)
  for (const record of records)
    expect(record).toMatchObject({ amount: '140.00', extra: { orderSn: 'S1', user_id: 'U' } })
  // An order doesn't keep its password, so paying again asks for it anew and each launch carries a
  // key of its own.
  expect(new Set(records.map(({ extra }) => extra.random_key)).size).toBe(2)
  // The attempt that ended in the identity check and the one that made S1; resuming S1 creates
  // nothing.
  expect(await bodies('app-tradecreate')).toHaveLength(2)
})

test('nobody is told "paid" before the pay service knows it', async () => {
  const { app, enter, payBy } = await openCashier('plain')
  // The user pays, but the pay service doesn't learn of it until the news is let through.
  await app.world.act('channelNews', { arrives: 'held' })
  await enter('18')
  await payBy('支付宝支付')
  await app.tap('确认付款')
  await app.sees('支付宝付款')
  await app.misses('您有未完成支付的订单')
  await app.tap('我已付款，查看订单')
  await app.sees(/^暂无法获取该笔订单付款结果/)
  await app.tap('关闭', 1)
  await app.world.act('channelNews', { arrives: 'now' })
  // Has the news looked for now that the service can know of the payment.
  followPayments()
  await app.sees('-￥18.00')
  // Once the result is shown, no note may stay behind that would hold up the next payment.
  expect(unsettled.payments()).toEqual([])
})

test('a payment whose news comes late is told of in place of a second order', async () => {
  const { app, bodies, enter, payBy } = await openCashier('plain')
  await app.world.act('channelNews', { arrives: 'held' })
  await enter('18')
  await payBy('支付宝支付')
  await app.tap('确认付款')
  await app.sees('支付宝付款')
  // With the following at rest, the late news is met only when a second order is tried.
  restFromPayments()
  await app.tap('关闭')
  await app.world.act('channelNews', { arrives: 'now' })
  await enter('18')
  await payBy('支付宝支付')
  await app.sees('￥18.00 的订单已支付')
  await app.tap('查看订单')
  await app.sees('-18.00')
  // The second attempt stopped at the news, before it could make an order.
  expect(await bodies('app-tradecreate')).toHaveLength(1)
})

test.each([
  { code: 400, data: 'error' },
  { code: 200, data: false },
])('%j is no word that the order before is paid', async (answer) => {
  const { app, enter, payBy } = await openCashier('plain', { phone: { missing: ['wechat'] } })
  await enter('18')
  await payBy('微信支付')
  await app.sees('您有未完成支付的订单')
  await app.tap('关闭')
  await app.world.answer(service('query-order'), answer)
  await enter('18')
  await payBy('支付宝支付')
  // Alipay's page shows that the second order was let through: neither a failed query nor a plain
  // false may be taken for a payment.
  await app.sees('确认付款')
})

test('a card payment whose answer got lost is not made again', async () => {
  const { app, bodies, enter } = await openCashier('member')
  await enter('20')
  // Both the charge and the question that follows it go without a usable answer, so the cashier
  // can't tell how the order stands.
  await app.world.override(service('app-pay'), { body: 'Bad gateway', status: 502, times: 1 })
  await app.world.override(service('ongoing-order'), { body: 'Bad gateway', status: 502, times: 1 })
  await app.tap('会员卡支付(￥20.00)')
  await app.sees('网络异常')
  // The order still counts as sent, so this tap asks the service about it first and is offered the
  // same order instead of a new one.
  await app.tap('会员卡支付(￥20.00)')
  await app.tap('重新支付（￥20.00）')
  await app.sees('支付成功')
  expect(await bodies('app-tradecreate')).toHaveLength(1)
})

test('whoever leaves while the order is made pays nothing, and finds it unfinished', async () => {
  const { app, bodies, enter } = await openCashier('member')
  await enter('20')
  const letThrough = holdBack(service('app-tradecreate'))
  await app.tap('会员卡支付(￥20.00)')
  await letThrough.asked
  await app.back()
  letThrough()
  await expect.poll(() => bodies('app-tradecreate')).toHaveLength(1)
  await app.rests()
  navigateTo(cashier, { q: await app.world.act<string>('holdCode', { code: 'member' }) })
  await app.sees('重新支付（￥20.00）')
  // The order exists, but the cashier was no longer on top when the answer came, so the charge was
  // never started.
  expect(await bodies('app-pay')).toEqual([])
  expect(await app.world.act('books')).toMatchObject({ cards: '1286.50' })
})

test('whoever leaves while a card is charged hears of it', async () => {
  const { app, enter } = await openCashier('member')
  await enter('20')
  // Unlike an order in the making, a charge that has been asked for goes through after the page is
  // left, so the user has to be told elsewhere.
  const letThrough = holdBack(service('app-pay'))
  await app.tap('会员卡支付(￥20.00)')
  await letThrough.asked
  await app.back()
  letThrough()
  await app.sees('￥20.00 的订单已支付')
  await app.tap('查看订单')
  await app.sees('-20.00')
})

test('news that comes after a sign-out is told to nobody else', async () => {
  const { app, enter } = await openCashier('plain', {}, 'easyCard')
  await enter('20')
  const letThrough = holdBack(service('app-tradecreate'))
  await app.tap('支付(￥0.00)')
  await letThrough.asked
  forgetPerson()
  // The token now differs from the one noted before the order was sent, which makes the cashier
  // drop the answer when it arrives.
  session.token = 'token-achu'
  reLaunch('pages/my/index')
  letThrough()
  await expect.poll(() => app.world.calls(service('app-tradecreate'))).toHaveLength(1)
  await app.rests()
  expect(unsettled.payments()).toEqual([])
})

test('a payment whose answer was lost is pointed out before the next, also once the app has restarted', async () => {
  const { app, enter } = await openCashier('plain', {}, 'easyCard')
  await enter('20')
  // The order's number is lost with the answer. What survives the restart is a note without a
  // number, and that is enough to warn before the next payment.
  loseAnswer(service('app-tradecreate'))
  await app.tap('支付(￥0.00)')
  await app.sees('您的网络异常！')

  const again = await restartApp(cashier, { q: await app.world.act<string>('holdCode', { code: 'plain' }) })
  await enter('20')
  await again.tap('支付(￥0.00)')
  await again.sees('上一笔付款没有收到结果，可能已经扣款')
  await again.tap('查看订单')
  await again.sees('-20.00')
  await again.back()
  await again.tap('确定')
  await again.tap('支付(￥0.00)')
  // The warning doesn't forbid: whoever chooses to go on gets to pay.
  await again.tap('继续付款')
  await again.isAt(result)
})

test("the service's word is enough to call an order paid", async () => {
  const { app, enter } = await openCashier('member')
  // An `app_pay` of 0 ends the payment before the order number is checked, so an answer without
  // one still counts as paid.
  await app.world.answer(service('app-tradecreate'), { code: 200, data: { app_pay: 0 } })
  await enter('20')
  await app.tap('会员卡支付(￥20.00)')
  await app.sees('支付成功')
})

test('without WeChat the order waits as unfinished', async () => {
  const { app, enter, payBy } = await openCashier('plain', { phone: { missing: ['wechat'] } })
  await enter('18')
  await payBy('微信支付')
  // A launch that fails makes the cashier ask for unfinished orders at once, which brings up the
  // second message.
  await app.sees('未检测到微信')
  await app.sees('您有未完成支付的订单')
})

test('a write-off shop shows the code of a waiting order, and there is a way back from it', async () => {
  const { app } = await openCashier('writeOff', {}, 'storeOrder')
  await app.sees(/^核销码$/)
  await app.back()
  await app.sees('出示核销码')
  // The second call shows that the cashier has loaded its data again on return.
  await expect.poll(() => app.world.calls(service('initialize-query-pay'))).toHaveLength(2)
  expect(app.path).toBe(cashier)
})

test('the sign-in page opens once; back without one, the cashier is left', async () => {
  const { app } = await openCashier('plain', { stored: { token: 'run-out' } })
  await app.isAt('otherPages/pages/login/index')
  await app.back()
  // Had the cashier opened the sign-in page a second time, going back would not have reached this
  // page.
  await app.isAt('page_other/pages/app_order/transfer_pay')
})

test('a result that cannot be loaded claims nothing, and keeps its ways on', async () => {
  const app = await openApp()
  navigateTo(result, { data: { txn_seqno: 'none' } })
  await app.sees('重新加载')
  await app.misses('支付成功')
  await app.tap('完成')
  await app.isAt('pages/index/index')
})

test.each(['user/info', 'ongoing-order', 'query-order'])(
  'back from paying without an answer to %s, the user is asked about the order',
  async (endpoint) => {
    const { app, enter, payBy } = await openCashier('plain')
    await enter('18')
    await payBy('支付宝支付')
    await app.sees('确认付款')
    // The payment itself succeeds; only one answer that the cashier needs on return is missing. It
    // still holds the order as sent, and so asks the user.
    loseAnswer(endpoint)
    await app.tap('确认付款')
    const paid = await app.sees('我已付款，查看订单')
    // Keeps the news from opening the result by itself, so that the click has to do it.
    restFromPayments()
    paid.click()
    await app.sees('-￥18.00')
  },
)
