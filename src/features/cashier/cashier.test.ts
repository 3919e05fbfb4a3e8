import { expect, test } from 'vitest'
import { userEvent } from 'vitest/browser'
import { openApp } from '../../../tests/app'
import { loseAnswer } from '../../../tests/loseAnswer'
import { typeWalletPassword } from '../../../tests/wallet'
import { device, type Outcome } from '../../device'
import type { PayInfo } from '../../domain/pay/records'
import { toVoucherCashier } from '../../domain/pay/routes'
import { useXsCartStore } from '../../domain/settlement/xsCart'
import { settlement } from '../../domain/settlement/settlement'
import { navigateTo, openLink, setInFront } from '../../engine/stack'
import { firstMoment } from '../../ui/firstMoment'

const cashier = 'packagePageA/pages/index/order/order_pay'
const check = 'packagePageA/pages/index/order/app-pay-check'
const success = 'packagePageA/pages/index/pay_order/pay_success'
const failure = 'packagePageA/pages/index/pay_order/pay_error'
const below = 'page_other/pages/app_order/app_check_pay'

type App = Awaited<ReturnType<typeof openApp>>
type Books = { cards: string; points: number; taken: string[] }

/** The cashier of a new order; 小满's cards hold 1286.50. */
async function openCashier(
  order: Record<string, unknown> = {},
  opening: Parameters<typeof openApp>[0] = {},
  more: object = {},
) {
  const app = await openApp({ at: below, signedIn: true, ...opening })
  const { payInfo } = await app.world.act<{ payInfo: PayInfo }>('unpaidOrder', order)
  navigateTo(cashier, { payInfo: { ...payInfo, ...more } })
  await app.sees('订单详情')
  // The world answers in turn, so the details have come after this; a tap before that would ask for them again.
  await app.world.record()
  return { app, payInfo, books: () => app.world.act<Books>('books') }
}

/** A frame starts the whole app once more, which takes a busy machine a while. */
const seesInFrame = (app: App, text: string) => expect.poll(() => app.find(text), { timeout: 20_000 }).toBeTruthy()
const slow = { timeout: 60_000 }

async function payByAlipay(app: App) {
  await app.tap('支付宝支付')
  await app.tap('立即支付')
}

test('cards and points that cover an order are charged once, however often the button is tapped', async () => {
  const { app, books } = await openCashier({ cash: 0, card: 120, points: 500 })
  await app.sees('￥120.00')
  await app.sees('会员卡支付')
  expect(app.find('微信支付')).toBeUndefined()
  const button = await app.sees('立即支付')
  button.click()
  button.click()
  await app.sees('支付成功')
  expect(app.stack).toEqual([below, success])
  expect(await app.world.calls('pay/unifiedpay')).toHaveLength(1)
  expect(await books()).toEqual({ cards: '1166.50', points: 3120, taken: [] })
})

test('WeChat: gives up in the mini program, is told so, and pays with the wallet password', slow, async () => {
  const { app, books } = await openCashier({ cash: 30, card: 200.01 })
  await app.sees('另由会员卡支付 ￥200.01')
  await app.tap('立即支付')
  await seesInFrame(app, '安全键盘')
  await app.tap('关闭小程序')
  await app.sees('订单未支付')
  expect(app.stack).toEqual([below, check])

  await app.tap('打开微信APP付款')
  await seesInFrame(app, '安全键盘')
  await typeWalletPassword(app)
  await app.sees('¥30.00')
  await app.tap('确认支付')
  await app.sees('支付成功')
  await app.tap('返回"LumiqAPP"')
  await app.isAt(success)
  expect((await books()).taken).toEqual(['wechat 30.00'])
})

test('Alipay: gives up, pays again, and waits for a payment that is still on its way', async () => {
  const { app, books } = await openCashier()
  await payByAlipay(app)
  await app.sees('¥38.50')
  await app.tap('取消')
  await app.sees('订单未支付')

  await app.world.act('channelNews', { arrives: 'held' })
  await app.tap('打开支付宝APP付款')
  await app.tap('确认付款')
  await app.sees('支付处理中')
  expect(app.path).toBe(check)
  await app.world.act('channelNews', { arrives: 'now' })
  setInFront(false)
  setInFront(true)
  await app.isAt(success)
  expect((await books()).taken).toEqual(['alipay 38.50'])
})

test('an order that ran out at the cashier isn’t offered to Alipay again', async () => {
  const { app } = await openCashier()
  await app.world.answer('lianlian/payQuery', { code: 0, msg: '订单已取消' })
  await app.world.answer('pay/unifiedpay', { code: 0, msg: '订单已取消' })
  await payByAlipay(app)
  await app.isAt(check)
  await app.sees('返回首页')
  await app.misses('打开支付宝APP付款')
  expect(app.find('等待支付')).toBeUndefined()
})

test('Alipay asks the password first for a card part above 200; a wrong one moves nothing', slow, async () => {
  const { app, books } = await openCashier({ cash: 30, card: 250 })
  const { cards } = await books()
  await payByAlipay(app)
  await seesInFrame(app, '安全键盘')
  await typeWalletPassword(app, '111111')
  await app.sees('支付密码错误')
  await app.tap('打开支付宝APP付款')
  await seesInFrame(app, '安全键盘')
  await typeWalletPassword(app)
  await app.tap('确认付款')
  await app.isAt(success)
  expect(await books()).toMatchObject({ cards: (Number(cards) - 250).toFixed(2), taken: ['alipay 30.00'] })
})

test.each([
  ['a card part of exactly 200', { cash: 0, card: 200 }, 0, 'success'],
  ['nothing owed', { cash: 0, points: 100 }, 0, 'success'],
  ['password-free, above 200', { cash: 0, card: 300 }, 1, 'success'],
  ['password-free, with a part left for WeChat', { cash: 5, card: 300 }, 1, 'WeChat'],
  ['password-free, with points', { cash: 0, card: 300, points: 100 }, 1, 'password'],
  ['cards and cash', { cash: 5, card: 200 }, 0, 'WeChat'],
])('the road of %s', async (_, order, protocol_status, expected) => {
  let road = ''
  const launchMiniProgram = async ({ path }: { path: string }) => {
    road = path.includes('lianlianPwdPay') ? 'password' : 'WeChat'
    return { ok: true, value: '' } as const
  }
  const app = await openApp({ at: below, signedIn: true, device: { wechat: { launchMiniProgram } } })
  await app.world.act('account', { protocol_status })
  navigateTo(cashier, await app.world.act<{ payInfo: PayInfo }>('unpaidOrder', order))
  await app.sees('订单详情')
  await app.tap('立即支付')
  await expect.poll(() => (app.path === success ? 'success' : road)).toBe(expected)
})

test('a lost network is no failure: an answer lost after the charge still ends in success', async () => {
  const { app, books } = await openCashier({ cash: 0, card: 100 })
  await app.world.set({ down: true })
  await app.tap('立即支付')
  await app.sees('您的网络异常！')
  await expect.poll(() => app.find('立即支付')!.ariaBusy).toBe('false')
  await app.world.set({ down: false })

  const { http } = device
  device.http = async (request) => {
    const outcome = await http(request)
    return request.url.endsWith('unifiedpay') ? { ok: false, reason: 'failed' } : outcome
  }
  await app.tap('立即支付')
  await app.isAt(success)
  expect((await books()).cards).toBe('1186.50')
})

test('without WeChat the cashier stays, also at its next show', async () => {
  const { app } = await openCashier({}, { phone: { missing: ['wechat'] } })
  await app.tap('立即支付')
  await app.sees('未检测到微信')
  setInFront(false)
  setInFront(true)
  expect(app.path).toBe(cashier)
})

test('a bonded order is paid by its trade number', async () => {
  const { app, books } = await openCashier({ kind: 'bonded' })
  await payByAlipay(app)
  await app.sees('交易号')
  await app.tap('取消')
  await app.sees('支付未完成')
  await app.tap('立即支付')
  await app.tap('确认付款')
  await app.isAt(success)
  expect((await books()).taken).toEqual(['alipay 38.50'])
})

test.each<[Outcome<string>, query: number | undefined, stack: string[]]>([
  [{ ok: false, reason: 'failed' }, 1, [success]],
  [{ ok: false, reason: 'failed' }, 0, [cashier, failure]],
  [{ ok: false, reason: 'cancelled' }, 0, [failure]],
  [{ ok: false, reason: 'failed' }, -502, [check]],
  [{ ok: false, reason: 'failed' }, undefined, [check]],
  [{ ok: true, value: '' }, 0, [check]],
])('the server has the last word on Alipay’s %o: %i', async (outcome, code, stack) => {
  const payTrade = async () => outcome
  const { app, payInfo } = await openCashier({ kind: 'bonded' }, { device: { alipay: { payTrade } } })
  if (code === undefined) loseAnswer('lianlian/payQuery')
  else await app.world.answer('lianlian/payQuery', { code, msg: '订单未支付' })
  await payByAlipay(app)
  await expect.poll(() => app.stack).toEqual([below, ...stack])
  if (app.path !== failure) return
  await app.tap('重新支付')
  expect(app.query).toEqual({ payInfo: { ...payInfo, orderId: String(payInfo.orderId) } })
})

test('a tap that was meant for the page before charges no card', async () => {
  const app = await openApp({ at: below, signedIn: true })
  firstMoment.lasts = 60_000
  navigateTo(cashier, await app.world.act<{ payInfo: PayInfo }>('unpaidOrder', { cash: 0, card: 100 }))
  await app.sees('￥100.00')
  app.find('立即支付')!.click()
  await app.rests()
  expect(await app.world.calls('pay/unifiedpay')).toEqual([])
  firstMoment.lasts = 1500
  setInFront(false)
  setInFront(true)
  // Whoever goes on tapping once a second does mean it.
  const tap = async () => app.path === success || userEvent.click(app.find('立即支付')!, { force: true })
  await expect.poll(tap, { interval: 1000, timeout: 5000 }).toBe(true)
})

test.each([
  ['1,073.69', '￥1073.69'],
  [null, '￥--'],
])('cards that pay %j show %s, and are charged only for a sum that is known', async (card_amount, shown) => {
  const data = { total_amount: '0.00', order_amount: 0, card_amount, card_amount_all: 100, is_card: '1' }
  const { app } = await openCashier({ cash: 0, card: 100 }, { answers: { 'order/getPayWay': { data } } })
  await app.sees(shown)
  await app.tap('立即支付')
  if (card_amount) return app.isAt(success)
  await app.sees('暂时无法获取金额，请稍后重试')
  expect(await app.world.calls('pay/unifiedpay')).toEqual([])
})

test('refusals: photos wanted, any other, and an order that is paid already', async () => {
  const { app } = await openCashier({ cash: 0, card: 10 })
  await app.world.answer('pay/unifiedpay', { code: 4003 })
  await app.tap('立即支付')
  await app.sees('去认证')
  await app.tap('关闭')
  for (const [code, msg] of [
    [0, '会员卡余额不足'],
    [20001, '扣款失败'],
    [0, '订单已支付'],
  ] as const) {
    await app.world.answer('pay/unifiedpay', { code, msg })
    await app.tap('立即支付')
    await app.sees(msg)
  }
  await app.isAt('onlinePages/pages/order/order-detail')
})

test('a cashier that opens anew for a paid order says so', async () => {
  const { app, payInfo } = await openCashier({ cash: 0, card: 10 })
  await app.tap('立即支付')
  await app.isAt(success)
  navigateTo(cashier, { payInfo })
  await expect.poll(() => app.stack).toEqual([below, success, success])
})

test('no link pays, or makes an order look paid', async () => {
  const { app, payInfo, books } = await openCashier({ cash: 0, card: 100 }, {}, { isPay: 1 })
  const data = JSON.stringify({ ...payInfo, payWay: 2, firstPay: true })
  openLink(`packagePageA/pages/index/order/app-wx-pay?data=${data}`)
  await app.sees('重新支付')
  openLink(`${check}?data=${data}`)
  await app.sees('订单未支付')
  openLink(`${success}?data=${data}`)
  await app.isAt(check)
  await app.sees(/^订单未支付/)
  expect(await app.world.calls('pay/unifiedpay')).toEqual([])
  expect((await books()).cards).toBe('1286.50')
})

test.each([check, success, 'packagePageA/pages/index/order/app-wx-pay'])(
  'a link to %s shows no amount of its own, and cards are charged only under the server’s',
  async (path) => {
    const { app, payInfo } = await openCashier({ cash: 0, card: 100 })
    openLink(`${path}?data=${JSON.stringify({ ...payInfo, payWay: 2, amount: '0.01' })}`)
    const button = /^(重新支付|打开支付宝APP付款)$/
    await app.sees(button)
    expect(app.find('￥0.01')).toBeUndefined()
    await app.tap(button)
    await app.isAt(cashier)
    await app.sees('￥100.00')
    expect(await app.world.calls('pay/unifiedpay')).toEqual([])
  },
)

test('late news of a payment ends its failure page, and the cashier below', async () => {
  const payTrade = async () => ({ ok: false, reason: 'failed' }) as const
  const { app } = await openCashier({ kind: 'bonded' }, { device: { alipay: { payTrade } } })
  await payByAlipay(app)
  await app.sees('支付失败')
  await app.world.answer('lianlian/payQuery', { code: 1 })
  setInFront(false)
  setInFront(true)
  await app.isAt(success)
  await app.back()
  await expect.poll(() => app.stack).toEqual([below, success])
})

test('counts down, shows a local order, and asks before leaving', async () => {
  const { app } = await openCashier({ card: 20, points: 300 })
  await app.sees(/^支付剩余时间 00时(29|30)分\d\d秒$/)
  await expect.poll(() => app.world.calls('order/getOrderDetail')).toHaveLength(1)
  await app.tap('订单详情')
  for (const text of ['提货信息', '东坡路41号', '会员卡 -￥20.00', '-￥3.00', '无']) await app.sees(text)
  await app.tap('关闭')
  await app.tap('返回')
  await app.tap('继续支付')
  await app.misses('确认离开')
  expect(app.path).toBe(cashier)
  await app.tap('返回')
  await app.tap('确认离开')
  await app.isAt(below)
})

test('a local order that is delivered names where to', async () => {
  const data = { delivery_type: 2, consignee: '林小满', delivery_address: '文三路9号' }
  const { app } = await openCashier({}, { answers: { 'order/getOrderDetail': { data } } })
  await app.tap('订单详情')
  await app.sees('收货地址')
  await app.sees('文三路9号')
})

test('a cashier that couldn’t load its order is left without the question', async () => {
  const app = await openApp({ at: below, signedIn: true })
  const { payInfo } = await app.world.act<{ payInfo: PayInfo }>('unpaidOrder')
  await app.world.answer('order/getPayWay', { code: 0, msg: '系统繁忙' })
  navigateTo(cashier, { payInfo })
  await app.sees('重新加载')
  await app.tap('返回')
  await app.isAt(below)
})

test('an order that was just settled is described without a request, any other by the server', async () => {
  const { app, payInfo } = await openCashier({ kind: 'bonded' }, {}, { cartStatus: true })
  await app.tap('订单详情')
  await app.sees('包税')
  const asked = await app.world.calls('order/getOrderDetail')
  expect(asked).not.toEqual([])
  const goods = [{ name: '秒杀的茶', is_seckill: 1, seckill_end_times: Date.now() / 1000 + 7000 }]
  const settle = (allcrad_discount_amount: string) => {
    const price = { shop: [{ shop_name: '茶铺', goods }], total_amount: '38.50', allcrad_discount_amount }
    useXsCartStore().xs_saveOrderData(settlement(price), String(payInfo.orderId))
    navigateTo(cashier, { payInfo: { ...payInfo, cartStatus: true } })
  }
  settle('0.00')
  await app.tap('订单详情')
  await app.sees('距离结束还剩 01时56分')
  expect(await app.world.calls('order/getOrderDetail')).toEqual(asked)
  // The cards have come to pay otherwise since.
  settle('5.00')
  await expect.poll(() => app.world.calls('order/getOrderDetail')).toHaveLength(asked.length + 1)
})

test('a voucher is paid by its order number, and only at Alipay’s own gateway', async () => {
  const app = await openApp({ at: below, signedIn: true })
  const { id, sn } = await app.world.act<{ id: number; sn: string }>('payable', { from: 'voucher', cash: 45 })
  const payInfo = {
    orderId: id,
    orderSn: sn,
    from: 'voucher',
    price: '45',
    shopName: '龙井人家',
    name: '代金券',
  } as const
  openLink(`packagePageA/pages/index/order/order_voucher_pay?payInfo=${JSON.stringify(payInfo)}`)
  await app.sees('没有找到订单')
  toVoucherCashier(payInfo)
  await app.sees('￥45')
  await app.tap('支付宝支付')
  for (const data of [{ gateway_url: 'https://evil.example/alipay.example' }, {}]) {
    await app.world.answer('pay/unifiedpay', { data }, { times: 1 })
    await app.tap('确认支付')
    await app.sees('网络异常')
    await app.misses('网络异常')
  }
  await app.tap('确认支付')
  await app.tap('确认付款')
  await app.isAt(success)
  const asked = [...(await app.world.calls('pay/unifiedpay')), ...(await app.world.calls('lianlian/payQuery'))]
  expect(new Set(asked.map(({ from, order_id }) => `${from} ${order_id}`))).toEqual(new Set([`voucher ${sn}`]))
})
