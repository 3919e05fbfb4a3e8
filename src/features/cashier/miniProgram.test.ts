import { expect, test, vi } from 'vitest'
import { openApp } from '../../../tests/app'
import { config } from '../../base/config'
import { followPayments } from '../../domain/pay/follow'
import { payInApp } from '../../domain/pay/routes'
import { navigateTo } from '../../engine/stack'

const wxPay = 'packagePageA/pages/index/order/app-wx-pay'
const below = 'page_other/pages/app_order/app_check_pay'
const loginCode = async () => ({ ok: true, value: 'code' }) as const

async function openWith(from: string, cash: number, isMiniProgram = true) {
  const app = await openApp({
    at: below,
    signedIn: true,
    settings: { isMiniProgram },
    device: { wechat: { loginCode } },
  })
  const { id, sn } = await app.world.act<{ id: number; sn: string }>('payable', { from, cash })
  return { app, sn, data: { from, order_id: id, pay_way: 1, amount: cash } as const }
}

test('what WeChat has taken isn’t called paid before the server says so, and can’t be paid again', async () => {
  const { app, data } = await openWith('recharge', 100)
  await app.world.act('channelNews', { arrives: 'held' })
  navigateTo(wxPay, { data })
  await app.tap('取消')
  await expect.poll(() => app.find('重新支付')?.ariaBusy).toBe('false')
  await app.tap('重新支付')
  await app.tap('确认支付')
  await app.sees('支付结果确认中')
  expect(app.find('重新支付')).toBeUndefined()
  await app.world.act('channelNews', { arrives: 'now' })
  await app.sees('支付成功')
})

test('a payment that leaves nothing for WeChat shows no amount', async () => {
  const { app, data } = await openWith('recharge', 0)
  navigateTo(wxPay, { data: { ...data, amount: '0.00' } })
  await app.sees('支付成功')
  expect(app.find('￥0.00')).toBeUndefined()
})

test.each([
  [{ data: 'EasyTongPay' }, 0, '支付成功'],
  [{ code: 20001, msg: '支付成功' }, 0, '支付成功'],
  [{ code: 0, msg: '订单已支付' }, 0, '支付成功'],
  [{ data: { order_sn: '7' } }, 1, '支付成功'],
  [{ data: { order_sn: '7' } }, 0, '还没到账'],
])('an answer without WeChat’s fields: %o, and %i when asked', async (answer, code, shown) => {
  const { app, data } = await openWith('recharge', 100)
  await app.world.answer('pay/unifiedpay', answer)
  await app.world.answer('lianlian/payQuery', { code, msg: '还没到账' })
  navigateTo(wxPay, { data })
  await app.sees(shown)
  expect(Boolean(app.find('重新支付'))).toBe(shown !== '支付成功')
})

test('a meal that ran out while Alipay was open isn’t offered to be paid again', async () => {
  const { app, data } = await openWith('orderFood', 26, false)
  payInApp({ from: data.from, orderId: data.order_id, payWay: 2, amount: data.amount })
  await app.sees('确认付款')
  await app.world.answer('lianlian/payQuery', { code: 0, msg: '订单已取消' })
  await app.tap('取消')
  await app.sees('查看订单详情')
  expect(app.find(/重新支付|等待支付/)).toBeUndefined()
})

test('inside the app a meal is paid by Alipay, and a hotel’s opener is told', async () => {
  const { app, data } = await openWith('orderFood', 26, false)
  await app.world.act('channelNews', { arrives: 'held' })
  payInApp({ from: data.from, orderId: data.order_id, payWay: 2, amount: data.amount })
  await app.tap('确认付款')
  await app.sees('支付处理中，请稍后查询')
  await app.world.act('channelNews', { arrives: 'now' })
  followPayments()
  await app.sees('查看订单详情')

  const { id } = await app.world.act<{ id: number }>('payable', { from: 'hotel', cash: 0 })
  const paid = vi.fn()
  payInApp({ from: 'hotel', orderId: id, payWay: 1 }, { paid })
  await expect.poll(() => paid.mock.calls).toEqual([[{ type: 'order', orderId: String(id), status: true }]])
  expect(app.stack).toEqual([below, wxPay])
})

test('scan-to-pay goes through the pay service, and its password is sent once and kept nowhere', async () => {
  const { app, sn } = await openWith('aggregatePay', 12)
  const extra = { orderSn: sn, password: 'cipher', random_key: 'key' }
  navigateTo(wxPay, { data: { from: 'aggregatePay', amount: 12, extra } })
  await app.tap('取消')
  expect(JSON.stringify([app.query, history.state, localStorage])).not.toContain('cipher')
  await app.world.act('channelNews', { arrives: 'held' })
  await app.tap('重新支付')
  await app.tap('确认支付')
  await app.tap('刷新支付结果')
  await app.sees('支付处理中，请稍后查询')
  await app.world.act('channelNews', { arrives: 'now' })
  await app.sees('支付成功')
  const body = JSON.stringify({ ...extra, openid: 'open-code', appid: 'wx-lumiq' })
  expect(await app.world.calls('pay/api/pay/app-pay')).toEqual([{ body }])
})

test.each([
  [undefined, 'shopOrder/create_order', {}],
  ['purchase', 'supply/submit_order', { mobile: '13800000001' }],
  ['purchase-unpaid', 'supply/get_pay_way', { mobile: '13800000001' }],
])('another app’s order of kind %s goes to its listed service only', async (api_type, action, added) => {
  const { app } = await openWith('none', 0)
  const url = config.orderServiceUrls[0]!
  const request = { header: { version: '9' }, body: { amount: '58' }, api_type }
  navigateTo('page_other/pages/app_order/create_order', { data: { ...request, url: `${url}../` } })
  await expect.poll(() => document.querySelector('.create-order')).toBeTruthy()
  navigateTo('page_other/pages/app_order/create_order', { data: { ...request, url } })
  await app.sees('¥58.00')
  await app.tap('确认支付')
  await app.sees('支付成功')

  const { calls } = await app.world.record()
  expect(calls.map(({ name }) => name)).toEqual(['user/center', 'account/getOpenId', `ordering/${action}`])
  expect(calls[2]!.data).toEqual({ amount: '58', openid: 'open-code', ...added })
  expect(calls[2]!.headers.token).toBeUndefined()
})

test.each([
  [{ package: 'prepay_id=7', paySign: 'signed' }, 'prepay_id=7'],
  [{ package: 'prepay_id=7' }, '网络异常'],
])('an order with %o beside its number: %s', async (fields, shown) => {
  const { app } = await openWith('none', 0)
  await app.world.answer('ordering/supply/submit_order', { data: { code: 1, order_id: 7, ...fields } })
  const data = { url: config.orderServiceUrls[0]!, header: {}, body: {}, api_type: 'purchase' }
  navigateTo('page_other/pages/app_order/create_order', { data })
  await app.sees(shown)
})

test('the receipt in WeChat’s result page talks to that page’s origin only', async () => {
  const posted = vi.spyOn(parent, 'postMessage').mockImplementation(() => {})
  const ticket = { order_type: 'recharge', shop_id: 101, platform_coupon_price: '0.10', discount_amount: 0.2 }
  const app = await openApp({
    at: 'packagePageA/pages/index/pay_order/pay_wx_ticket',
    query: { out_trade_no: 'T1' },
    consent: false,
    settings: { wxResultOrigin: 'https://pay.example', H5_BASE_URL: 'https://m.example/#/' },
    answers: { 'pay/getPayInfo': { data: ticket } },
  })
  await app.sees('-￥0.30')
  await app.tap('查看订单>')
  const messages = posted.mock.calls.map(([text, origin]) => [JSON.parse(text), origin])
  posted.mockRestore()
  const jumpOutUrl = 'https://m.example/#/packagePageA/pages/index/invest/invest_list?shopId=101'
  expect(messages).toEqual([
    [{ action: 'onIframeReady', displayStyle: 'SHOW_CUSTOM_PAGE', height: 960 }, 'https://pay.example'],
    [{ action: 'jumpOut', jumpOutUrl }, 'https://pay.example'],
  ])
})
