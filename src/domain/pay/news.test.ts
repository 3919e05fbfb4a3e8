import { expect, onTestFinished, test, vi } from 'vitest'
import { openApp, restartApp } from '../../../tests/app'
import { holdBack } from '../../../tests/holdBack'
import { loseAnswer } from '../../../tests/loseAnswer'
import { directory } from '../../app/directory'
import { loadedPages } from '../../app/pages'
import { config } from '../../base/config'
import { device } from '../../device'
import { navigateBack, navigateTo, reLaunch, setInFront } from '../../engine/stack'
import { unsettled } from '../../platform/unsettled'
import type { PayInfo } from './records'

const cashier = 'packagePageA/pages/index/order/order_pay'
const below = 'page_other/pages/app_order/app_check_pay'
const memberCard = 'packagePageA/pages/index/invest/invest_list'

type App = Awaited<ReturnType<typeof openApp>>
const books = (app: App) => app.world.act<{ cards: string; taken: string[] }>('books')

test('whoever leaves the cashier while cards are charged hears of it on the page they are on', async () => {
  const app = await openApp({ at: below, signedIn: true })
  navigateTo(cashier, await app.world.act<{ payInfo: PayInfo }>('unpaidOrder', { cash: 0, card: 120 }))
  await app.sees('￥120.00')
  const letThrough = holdBack('pay/unifiedpay')
  await app.tap('立即支付')
  await letThrough.asked
  await app.tap('返回')
  await app.sees('支付结果还未确认，有结果后会告诉您。')
  await app.tap('确认离开')
  await app.isAt(below)
  letThrough()
  await app.sees('￥120.00 的订单已支付')
  // The page that it came over may lead on by itself.
  reLaunch('pages/my/index')
  await app.tap('查看订单')
  await app.isAt('onlinePages/pages/order/order-detail')
  expect((await books(app)).cards).toBe('1166.50')
})

/** From the list of packages into the other app. */
async function startTopUp(app: App, way = '支付宝支付') {
  await app.tap('1000元')
  await app.tap('立即充值')
  await app.tap(way)
  await app.tap('立即充值', 1)
}

test('a top-up that was paid while the phone ended the app is told of at the next start', async () => {
  let gateway = ''
  // As a browser sees it that doesn't notice the other app.
  const openAddress = async (address: string) => {
    gateway = address
    return { ok: false, reason: 'notInstalled' } as const
  }
  let app = await openApp({
    at: memberCard,
    query: { shopId: 101 },
    signedIn: true,
    device: { alipay: { openAddress } },
  })
  await startTopUp(app)
  await app.sees('未检测到支付宝')
  const token = new URL(gateway).searchParams.get('out_trade_no')
  await fetch(`${config.outsideAppsUrl}confirm?token=${token}`)

  app = await restartApp()
  await app.sees('￥1000.00 的订单已支付')
  await app.tap('查看订单')
  await app.isAt('packagePageA/pages/index/card/card_list_sj')
  expect((await books(app)).taken).toEqual(['alipay 1000.00'])
})

test('a top-up is told of once, also where the code of its check page comes late', async () => {
  const check = 'packagePageA/pages/index/order/app-pay-check'
  const app = await openApp({ at: memberCard, query: { shopId: 101 }, signedIn: true })
  await startTopUp(app)
  const arrived = Promise.withResolvers<void>()
  const load = directory[check] as () => Promise<never>
  loadedPages.delete(check)
  directory[check] = () => arrived.promise.then(load)
  onTestFinished(() => void (directory[check] = load))
  await app.tap('确认付款')
  await expect.poll(() => app.world.calls('lianlian/payQuery'), { timeout: 10_000 }).not.toEqual([])
  await app.rests()
  expect(app.find('￥1000.00 的订单已支付')).toBeUndefined()
  arrived.resolve()
  await app.isAt('packagePageA/pages/index/card/card_list_sj')
  await app.sees('支付成功')
})

test.each([
  ['trade', 'onlinePages/pages/order/order-list'],
  ['order', 'onlinePages/pages/order/order-detail'],
] as const)('news of a paid %s opens no second page above its own', async (kind, at) => {
  const { payInfo } = await (await openApp({ signedIn: true })).world.act<{ payInfo: PayInfo }>('unpaidOrder', {})
  const key = String(payInfo.orderId)
  device.storage.set('unsettled', [{ kind, key, time: Date.now() - 24 * 3600_000 }])
  const app = await restartApp(at, { id: key, type: 1 })
  await app.world.answer('lianlian/payQuery', {})
  await app.tap('查看订单')
  await app.misses('查看订单')
  expect(app.stack).toEqual([at])
})

test.each([
  ['支付宝支付', '支付处理中，请稍后查询', true],
  ['微信支付', '支付处理中，请稍后查询', true],
  ['支付宝支付', '订单未支付', false],
])('another top-up after one by %s of which the server says %s: asks first %s', async (way, msg, asks) => {
  const opened = vi.fn(async () => ({ ok: true, value: '' }) as const)
  const app = await openApp({
    at: memberCard,
    query: { shopId: 101 },
    signedIn: true,
    device: { alipay: { openAddress: opened as never }, wechat: { launchMiniProgram: opened } },
    answers: { 'lianlian/payQuery': { code: 0, msg } },
  })
  await startTopUp(app, way)
  await expect.poll(() => opened.mock.calls).toHaveLength(1)
  const again = await restartApp(memberCard, { shopId: 101 })
  await startTopUp(again)
  if (asks) {
    await again.sees('上一笔付款没有收到结果，可能已经扣款')
    await again.tap('继续付款')
  }
  await expect.poll(() => again.world.calls('card/rechargeCard')).toHaveLength(2)
  if (!asks) return
  await again.world.answer('lianlian/payQuery', { code: 1 })
  await (await restartApp()).sees('￥1000.00 的订单已支付')
})

test('cards charged behind a lost answer are charged once', async () => {
  const app = await openApp({ at: below, signedIn: true })
  const { payInfo } = await app.world.act<{ payInfo: PayInfo }>('unpaidOrder', { cash: 0, card: 100 })
  navigateTo(cashier, { payInfo })
  await app.sees('￥100.00')
  loseAnswer('pay/unifiedpay')
  loseAnswer('lianlian/payQuery')
  await app.tap('立即支付')
  await app.sees('您的网络异常！')
  setInFront(false)
  setInFront(true)
  await app.isAt('packagePageA/pages/index/pay_order/pay_success')
  expect((await books(app)).cards).toBe('1186.50')
})

test('who has left the check page hears of a payment that settles later', async () => {
  const app = await openApp({ at: below, signedIn: true })
  await app.world.act('channelNews', { arrives: 'held' })
  navigateTo(cashier, await app.world.act<{ payInfo: PayInfo }>('unpaidOrder', { cash: 30 }))
  await app.tap('支付宝支付')
  await app.tap('立即支付')
  await app.tap('确认付款')
  await app.sees(/^等待支付/)
  await app.tap('返回首页')
  const asked = (await app.world.calls('lianlian/payQuery')).length
  await expect.poll(async () => (await app.world.calls('lianlian/payQuery')).length).toBeGreaterThan(asked)
  await app.world.act('channelNews', { arrives: 'now' })
  await app.sees('￥30.00 的订单已支付')
  expect(unsettled.payments()).toEqual([])
})

test('a trade that was given up and is paid shop by shop isn’t reported as a whole; nor is what no app took', async () => {
  const app = await openApp({
    at: below,
    signedIn: true,
    stored: { unsettled: [{ kind: 'trade', key: '7', time: Date.now(), unpaid: true }] },
    phone: { missing: ['wechat'] },
  })
  navigateTo(cashier, await app.world.act<{ payInfo: PayInfo }>('unpaidOrder', { cash: 30 }))
  await app.tap('立即支付')
  await app.sees('未检测到微信')
  expect(unsettled.payments()).toEqual([])
})

test('a payment in doubt is remembered where no app opens for the next try', async () => {
  const app = await openApp({ at: below, signedIn: true, phone: { missing: ['wechat'] } })
  await app.world.act('channelNews', { arrives: 'held' })
  const order = await app.world.act<{ payInfo: PayInfo }>('unpaidOrder', { cash: 30 })
  navigateTo(cashier, order)
  await app.tap('支付宝支付')
  await app.tap('立即支付')
  await app.tap('确认付款')
  await app.sees(/^等待支付/)
  navigateTo(cashier, order)
  await app.tap('立即支付')
  await app.tap('继续付款')
  await app.sees('未检测到微信')
  expect(unsettled.payments()).toMatchObject([{ kind: 'order', amount: '30.00' }])
})

test('whoever leaves while the server is asked about the last payment isn’t asked about it elsewhere', async () => {
  const app = await openApp({
    at: below,
    signedIn: true,
    stored: { unsettled: [{ kind: 'recharge', key: '7', time: Date.now(), unpaid: false }] },
    answers: { 'lianlian/payQuery': { code: 0, msg: '支付处理中，请稍后查询' } },
  })
  navigateTo(memberCard, { shopId: 101 })
  const letThrough = holdBack('lianlian/payQuery')
  await startTopUp(app)
  await letThrough.asked
  navigateBack()
  letThrough()
  await app.rests()
  // The question would take a moment to open.
  await new Promise((resolve) => setTimeout(resolve, 500))
  expect(app.find('上一笔付款没有收到结果，可能已经扣款')).toBeUndefined()
})
