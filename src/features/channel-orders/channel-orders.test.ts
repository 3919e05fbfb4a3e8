import { expect, test } from 'vitest'
import { openApp } from '../../../tests/app'
import { holdBack } from '../../../tests/holdBack'
import { loseAnswer, sendTwice } from '../../../tests/loseAnswer'
import { myRequest } from '../../platform/request'
import { dayText } from './filter'

const at = 'otherPages/pages/order/index'
const detail = 'otherPages/pages/order/orderDetail'
const open = (code: string, answers = {}) => openApp({ at, query: { code }, signedIn: true, answers })
const post = (url: string, data: Record<string, unknown>) => myRequest({ url, method: 'POST', data })
const daysAgo = (days: number) => dayText(Date.now() / 1000 - days * 86_400)

test('the filter counts once confirmed, and further pages keep the first one’s', async () => {
  const app = await open('no-such')
  const asked = () => app.world.calls('out/orders')
  await app.sees('付款金额：')
  await app.tap('筛选')
  await app.type('交易订单号', '5003')
  await app.tap('近半年')
  await app.tap('关闭')
  ;(await app.sees('轻轻上拉')).scrollIntoView()
  await expect
    .poll(asked)
    .toMatchObject([1, 2].map((page) => ({ code: 'taobao', page: `${page}`, start_time: daysAgo(90) })))
  expect((await asked())[1]).not.toHaveProperty('keyword')

  await app.tap('筛选')
  await app.tap('年/月/日')
  const today = () => [...document.querySelectorAll<HTMLElement>('.van-calendar__day:not([class*=disabled])')].at(-1)
  await expect.poll(() => today()?.textContent).toContain('开始/结束')
  today()!.click()
  await app.sees(/^开始$/)
  today()!.click()
  await app.sees(daysAgo(0))
  await app.tap('确定')
  await app.sees('还没有订单')
  const span = { start_time: daysAgo(0), end_time: daysAgo(0) }
  expect((await asked()).at(-1)).toMatchObject({
    page: '1',
    type: 'all',
    search_key: 'order_sn',
    keyword: '5003',
    ...span,
  })
})

test.each(['taobao', 'jd', 'pdd', 'vip', 'suning', 'kaola', 'mogu'])('an order of %s opens its goods', async (code) => {
  const app = await open(code)
  await app.sees('付款金额：')
  const title = document.querySelector('.order-line h3')!.textContent.trim()
  await app.tap(title)
  await app.isAt(`otherPages/pages/${code}/detail` as never)
  await app.misses('筛选')
  await app.sees(title)
})

const order = { province: '浙江省', city: '杭州市', type: 0, card_num: '660012345', livepay_id: 101 }

test('unpaid electricity is cancelled or paid from its list', async () => {
  const app = await open('jd')
  await Promise.all([post('wikeyun/create', order), post('wikeyun/create', order)])
  await app.tap('电费')
  await app.tap('取消订单')
  sendTwice('wikeyun/cancel')
  await app.tap('确定')
  await app.sees('取消订单成功')
  await app.sees('已取消')
  await app.tap('立即付款')
  await app.sees('-￥3.00')
  await app.tap('去支付')
  await app.sees('确认支付')
  await app.tap('取消')
  await app.sees('支付失败')
  await app.tap('去支付')
  await app.tap('确认支付')
  await app.sees('支付成功')
  await app.misses('待支付')
  expect(await app.world.act('books')).toMatchObject({ taken: ['wechat 97.00'] })
})

test('an order is cancelled far down the list, which stays there, and begins anew only where that fails', async () => {
  const app = await open('jd')
  await Promise.all(Array.from({ length: 11 }, () => post('wikeyun/create', order)))
  const cancel = async (nth: number) => {
    await app.tap('取消订单', nth)
    await app.tap('确定')
  }
  await app.tap('电费')
  ;(await app.sees('轻轻上拉')).scrollIntoView()
  await expect.poll(() => app.findAll('待支付')).toHaveLength(11)
  const goOn = holdBack('out/orders')
  await cancel(10)
  await goOn.asked
  expect(document.querySelector('.row[inert]')?.textContent, 'It can be paid no more').toContain('立即付款')
  goOn()
  await app.sees('已取消')
  expect(app.findAll('待支付')).toHaveLength(10)

  await app.rests()
  loseAnswer('out/orders')
  await cancel(0)
  await expect.poll(() => app.findAll('待支付')).toHaveLength(9)
})

test('an unpaid phone bill is paid at the cashier', async () => {
  const app = await open('jd')
  await post('chengyang/create', { id: 1100, code_name: 'yd', mobile: '13800000001' })
  await app.tap('话费')
  await app.tap('立即支付')
  await app.tap('支付宝支付')
  // The mall numbers its orders on its own: one of these ids may be another order there.
  expect(await app.world.calls('order/getOrderDetail')).toEqual([])
  await app.tap(/^立即支付/)
  await app.tap('确认付款')
  await app.tap(/^查看订单/)
  await app.isAt(at)
  await app.sees('已付款')
  expect(app.stack).toEqual([at])
})

test('an electricity order on the phone-bill card is still electricity', async () => {
  const app = await open('electric', { 'out/orders': { data: { lists: [{ id: 7, order_status: 0 }] } } })
  await app.tap('取消订单')
  await expect.poll(() => app.world.calls('wikeyun/cancel')).toMatchObject([{ id: '7' }])
  await app.tap('立即支付')
  expect(app.query).toMatchObject({ payInfo: { orderId: '7', orderType: 'electricityBill' } })
})

test('a meal is paid on its page; the list follows, and shows the way to its codes', async () => {
  const app = await open('onlineMeal')
  await app.tap('订单详情')
  await app.sees('支付剩余时间')
  await app.tap('立即付款')
  await app.tap('立即支付')
  await app.tap('确认支付')
  await app.sees('查看订单详情')
  await app.world.act('serveMeals')
  await app.tap('查看订单详情')
  await app.tap('点击查看取餐码')
  await app.sees('1/2')
  expect(app.stack).toEqual([at, detail])
  await app.tap('关闭')
  await app.back()
  await expect.poll(() => app.findAll('查看取餐码')).toHaveLength(2)
  await app.misses('立即付款')
})

test('a meal is cancelled in the list and deleted on its page', async () => {
  const app = await open('onlineMeal')
  await app.tap('取消订单')
  sendTwice('jfshouot/cancleOrder')
  await app.tap('确定')
  await app.sees('取消成功')
  await app.misses('立即付款')
  await app.tap('打包带走')
  await app.sees('订单已关闭')
  await app.tap('删除订单')
  sendTwice('jfshouot/orderDelete')
  await app.tap('确定')
  await app.isAt(at)
  await expect.poll(() => app.findAll('订单详情')).toHaveLength(2)
})

test('the list follows a change that only the meal’s page has heard of', async () => {
  const app = await open('onlineMeal')
  await app.sees('立即付款')
  await app.tap('订单详情')
  await app.sees('支付剩余时间')
  const { order_id } = app.query!
  await app.back()
  await post('jfshouot/cancleOrder', { order_id })
  await app.tap('订单详情')
  await app.sees('订单已关闭')
  await app.back()
  await expect.poll(() => app.findAll('删除订单')).toHaveLength(3)
})

const mealDue = (more: object) =>
  open('onlineMeal', { 'jfshouot/orderLists': { data: { lists: [{ old: '0', id: 7, order_status: 0, ...more }] } } })

test.each([
  [0, 0, '订单已超时,请重新下单'],
  [1_700_000_000, -1, '订单已超时,请重新下单'],
  // The phone's clock is ahead.
  [1_700_000_000, 0, '选择支付方式'],
])('a meal with the deadline %i, whose state is %i when asked again: %s', async (cancle_time, order_status, shown) => {
  const app = await mealDue({ cancle_time })
  await app.world.answer('jfshouot/orderDetail', { data: { order: { id: 7, cancle_time, order_status } } })
  await app.tap('立即付款')
  await app.sees(shown)
  expect(Boolean(app.find('选择支付方式'))).toBe(shown === '选择支付方式')
})

test.each([
  ['200.00', 'packagePageA/pages/index/order/app-wx-pay', 1],
  ['200.01', 'otherPages/pages/setting/lianlianH5WebView', 0],
] as const)('paying a meal with a card part of %s leads to %s', async (card_amount, path, started) => {
  const app = await mealDue({ cancle_time: 600, card_amount, order_amount: 30 })
  await app.tap('立即付款')
  await app.sees(`另由会员卡支付 ￥${card_amount}`)
  await app.tap('立即支付')
  await app.isAt(path)
  await expect.poll(() => app.world.calls('pay/unifiedpay')).toHaveLength(started)
})
