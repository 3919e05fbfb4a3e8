import { expect, test } from 'vitest'
import { openApp } from '../../../tests/app'
import { holdAnswer, holdBack } from '../../../tests/holdBack'
import { loseAnswer, sendTwice } from '../../../tests/loseAnswer'
import { lastAnswer, openOrders, orderDetail, orderList, tapAndConfirm } from '../../../tests/orders'
import { navigateTo } from '../../engine/stack'

const cards = () => [...document.querySelectorAll<HTMLElement>('.pane-scroll:not([inert]) .order-card')]
const buttonsOf = (card: Element) => [...card.querySelectorAll('footer button')].map((one) => one.textContent!.trim())

const listOf = (rows: object[]) => ({
  data: { count: rows.length, list: rows.map((row, at) => ({ id: at + 1, order_goods: [{ id: 1 }], ...row })) },
})
const openRows = (rows: object[]) =>
  openApp({ at: orderList, signedIn: true, answers: { 'order/lists': listOf(rows) } })

test('each order offers what fits its state and its way of delivery', async () => {
  const refunding = { aftersale_status: '1', aftersale_count: 1, aftersale_id: 7, order_goods: [{ refund_status: 1 }] }
  const cases: [status: number, delivery: number, more: object, buttons: string][] = [
    [0, 0, {}, '取消订单 立即付款'],
    [1, 0, refunding, '退款中 催发货'],
    [1, 1, {}, '去提货'],
    [1, 1, refunding, '退款中'],
    [1, 3, { aftersale_status: 2, aftersale_count: 2 }, '退款成功 去使用'],
    [2, 2, {}, '查看物流 确认收货'],
    [3, 0, {}, '查看物流 删除订单 评价晒单'],
    [3, 3, { order_goods: [{ is_comment: '2' }] }, '删除订单'],
  ]
  await openRows(
    cases.map(([status, distribution_type, more]) => ({ order_status: String(status), distribution_type, ...more })),
  )
  await expect.poll(() => cards().map((card) => buttonsOf(card).slice(1).join(' '))).toEqual(cases.map((one) => one[3]))
})

test('a receipt waits for a running refund, but not for one that is done', async () => {
  const refunds = (...states: number[]) => states.map((aftersale_status) => ({ order_status: 2, aftersale_status }))
  const app = await openRows(refunds(1, 2))
  await app.world.answer('order/confirm', {})
  // It may have ended since the list was read, which is read anew only then.
  await app.world.answer('order/lists', listOf(refunds(2, 2)))
  for (const refund_status of [1, 3]) {
    await app.world.answer('order/getOrderDetail', { data: { order_status: 2, order_goods: [{ refund_status }] } })
    await tapAndConfirm(app, '确认收货')
    await app.sees('请在售后结束后确认收货')
    await app.rests()
  }
  await tapAndConfirm(app, '确认收货')
  await app.sees('已完成')
  expect(await app.world.calls('order/confirm')).toMatchObject([{ id: '1' }])
  expect(await app.world.calls('order/lists')).toHaveLength(2)
})

test('no order is skipped after one has left the tab, and was then deleted', async () => {
  const app = await openOrders(3)
  await app.sees('确认收货')
  for (let n = 0; n < 16; n++) await app.world.act('unpaidOrder', { kind: 'mall', cash: 100 + n })
  await app.tap('待付款')
  await app.sees('￥115.00')
  await tapAndConfirm(app, '取消订单')
  await app.sees('已关闭')
  await tapAndConfirm(app, '删除订单')
  await app.misses('已关闭')
  await tapAndConfirm(app, '取消订单')
  await app.sees('已关闭')

  const totals = () => {
    document.querySelector('.pane-scroll:not([inert])')!.scrollTop = 1e6
    return cards().map((card) => card.querySelector('.total b')!.textContent)
  }
  const all = [...Array.from({ length: 15 }, (_, n) => `￥${114 - n}.00`), '￥59.90']
  await expect.poll(totals).toEqual(all)
})

test('an order whose cancelling got no answer stands in the list as the server has it', async () => {
  const app = await openOrders()
  loseAnswer('order/cancel')
  await tapAndConfirm(app, '取消订单')
  await app.sees('已关闭')
})

test('a step that the browser has sent twice isn’t told as refused', async () => {
  const app = await openOrders()
  sendTwice('order/cancel')
  await tapAndConfirm(app, '取消订单')
  await app.sees('已关闭')
  expect(app.find('订单状态已变化，无法取消')).toBeUndefined()
  sendTwice('order/del')
  await tapAndConfirm(app, '删除订单')
  await app.misses('已关闭')
  expect(app.find('订单不存在')).toBeUndefined()
})

const toReview = 'goods_comment/getUnCommentOrder'

test.each([0, 5])('an order that a busy server refuses to delete, and to tell of, stays in tab %i', async (type) => {
  const answers = { 'order/lists': listOf([{ order_status: 4 }]) }
  const app = await openApp({ at: orderList, query: { type }, signedIn: true, answers })
  await app.sees('删除订单')
  const before = cards().length
  for (const endpoint of ['order/del', 'order/getOrderDetail', 'order/lists', toReview])
    await app.world.answer(endpoint, { code: 0, msg: '系统繁忙' })
  await app.tap('删除订单')
  if (type === 0) await app.tap('确定')
  await app.sees('系统繁忙')
  expect(cards()).toHaveLength(before)
})

test('until an order that may be deleted has left 待评价, a tap deletes no other', async () => {
  const app = await openOrders(5)
  await app.sees('删除订单')
  const before = cards().length
  loseAnswer('order/del')
  const letGo = holdBack(toReview)
  await app.tap('删除订单')
  await letGo.asked
  await new Promise((resolve) => setTimeout(resolve, 600))
  await app.tap('删除订单')
  letGo()
  await expect.poll(() => cards().length).toBe(before - 1)
  expect(await app.world.calls('order/del')).toHaveLength(1)
})

test('an order whose deletion comes through late leaves a list that was opened meanwhile', async () => {
  const app = await openApp({ at: 'pages/my/index', signedIn: true })
  const open = async () => {
    navigateTo(orderList, { type: 5 })
    await app.sees('电动牙刷')
  }
  await open()
  const place = cards().findIndex((card) => card.textContent!.includes('电动牙刷'))
  const letGo = holdBack('order/del')
  await app.tap('删除订单', place)
  await letGo.asked
  await app.back()
  await open()
  letGo()
  await app.misses('电动牙刷')
})

test('待评价 is read anew only where an order may have left it, and once for each thing that the order tells', async () => {
  const app = await openOrders(5)
  const visits: [order_goods: object[], reads: number][] = [
    [[{ is_comment: 0 }], 1],
    [[{ id: 1 }], 2],
    [[{ id: 1 }], 2],
    [[{ is_comment: 0, refund_status: 3 }, { is_comment: 1 }], 3],
  ]
  for (const [at, [order_goods, reads]] of visits.entries()) {
    await app.world.answer('order/getOrderDetail', { data: { order_status: 3, order_goods } })
    await app.tap('电动牙刷')
    await app.sees('订单编号')
    await app.back()
    await expect.poll(() => app.world.calls('order/getOrderDetail')).toHaveLength(2 * at + 2)
    await app.rests()
    expect(await app.world.calls(toReview)).toHaveLength(reads)
  }
})

test('a refusal doesn’t wait long for the look at what was made, which says nothing later', async () => {
  const app = await openOrders()
  await app.world.answer('order/cancel', { code: 0, msg: '商家已接单' })
  loseAnswer('order/getOrderDetail')
  const letGo = holdBack('order/getOrderDetail')
  await tapAndConfirm(app, '取消订单')
  await expect.poll(() => document.querySelector('.notice.waiting')).toBeTruthy()
  await app.sees('商家已接单')
  letGo()
  await app.rests()
  expect(app.find('您的网络异常！')).toBeUndefined()
})

test('the list is loaded anew after a receipt in the detail, and shows an order in its place after the cashier', async () => {
  const app = await openOrders(3)
  await app.tap('订单详情')
  await app.isAt(orderDetail)
  await app.sees('物流单号')
  await tapAndConfirm(app, '确认收货')
  await app.isAt(orderList)
  await expect.poll(() => cards().length).toBe(1)

  await app.tap('待付款')
  await app.tap('立即付款')
  await app.isAt('packagePageA/pages/index/order/order_pay')
  await app.world.answer('order/getOrderDetail', { data: { order_status: 4 } })
  await app.back()
  await expect.poll(() => buttonsOf(cards()[0]!)).toContain('删除订单')
})

test.each([
  ['before', ['confirm', 'lists']],
  ['after', ['lists', 'confirm']],
] as const)('an order that is received %s an older list arrives stays so', async (_, arrivals) => {
  const app = await openOrders()
  await app.tap('订单详情')
  await app.sees('订单编号')
  // It moves the other rows down.
  await app.world.act('unpaidOrder', { kind: 'local' })
  const letGo = { lists: holdAnswer('order/lists'), confirm: holdAnswer('order/confirm') }
  await tapAndConfirm(app, '取消订单')
  await app.isAt(orderList)
  await tapAndConfirm(app, '确认收货')
  await letGo.confirm.asked

  const received = () => cards().find((card) => card.textContent!.includes('阿克苏冰糖心苹果'))!
  const isReceived = () => expect.poll(() => buttonsOf(received())).toContain('评价晒单')
  for (const arrival of arrivals) {
    letGo[arrival]()
    await (arrival === 'lists' ? app.sees('已关闭') : isReceived())
  }
  await isReceived()
})

test('a row follows what was sent from the pages above it, also when they were left before the answer', async () => {
  const app = await openOrders()
  const card = (goods: string) => cards().find((one) => one.textContent!.includes(goods))!
  await app.tap('五常稻花香大米')
  let letGo = holdBack('order/cancel')
  await tapAndConfirm(app, '取消订单')
  await letGo.asked
  await app.back()
  await app.tap('阿克苏冰糖心苹果')
  await tapAndConfirm(app, '确认收货')
  await app.isAt(orderList)
  await app.rests()
  const { length: readings } = await app.world.calls('order/lists')
  letGo()
  await expect.poll(() => buttonsOf(card('五常稻花香大米'))).toContain('删除订单')
  await app.tap('五常稻花香大米')
  letGo = holdBack('order/del')
  await tapAndConfirm(app, '删除订单')
  await app.back()
  await app.isAt(orderList)
  letGo()
  await app.misses('五常稻花香大米')

  await app.tap('丹东99草莓')
  await app.tap('申请退款')
  letGo = holdBack('after_sale/add')
  await app.tap('提交申请')
  await letGo.asked
  await app.back()
  await app.back()
  await app.isAt(orderList)
  letGo()
  await expect.poll(() => buttonsOf(card('丹东99草莓'))).toContain('退款中')
  // Since the receipt only the refund has had the list read anew.
  expect(await app.world.calls('order/lists')).toHaveLength(readings + 1)
})

test('a refund that is paid before its order is left shows in the list', async () => {
  const app = await openOrders(3)
  await app.tap('手工黄油曲奇礼盒')
  await app.tap('申请退款')
  await app.tap('退货退款')
  await app.tap('退款（仅退款不退货）')
  await app.tap('提交申请')
  await app.sees('您已成功发起退款申请')
  for (const step of ['accept', 'pay']) await app.world.act('afterSaleStep', { step })
  while (app.path !== orderList) await app.back()
  await app.sees('退款成功')
})

test('goods that were handed over for their code no longer wait in the list', async () => {
  const app = await openOrders(4)
  await app.tap('去提货')
  await app.sees('提货码')
  const { order_sn: sn } = await lastAnswer(app, 'order/getOrderDetail')
  await app.world.act('orderStep', { step: 'finish', sn })
  await app.back()
  await app.sees('去使用')
  await app.misses('去提货')
})

test('an order that had gone on before its detail was opened shows that in its place in the list', async () => {
  const app = await openOrders(2)
  await app.sees('丹东99草莓')
  await app.world.act('orderStep', { step: 'send' })
  await app.tap('丹东99草莓')
  await app.sees('订单已发货')
  await app.back()
  await app.isAt(orderList)
  await app.sees('确认收货')
  await app.sees('丹东99草莓')
  expect(await app.world.calls('order/lists')).toHaveLength(1)

  // A refund's end stands in the list alone.
  for (const step of ['accept', 'pay']) await app.world.act('afterSaleStep', { step })
  await app.tap('折叠晴雨伞 自动款')
  await app.sees('订单已关闭')
  await app.back()
  await app.isAt(orderList)
  await app.misses('退款中')
})

test('an order that is on its way when it is urged shows that in its place', async () => {
  const app = await openRows([{ order_status: 3 }, { order_status: 1 }])
  await app.world.answer('order/getOrderDetail', { data: { order_status: 2 } })
  await app.tap('催发货')
  await expect.poll(() => buttonsOf(cards()[1]!)).toContain('确认收货')
  expect(await app.world.calls('order/lists')).toHaveLength(1)
})

test('an order that wasn’t paid in time shows that in its place in every tab, and loads none anew', async () => {
  const app = await openRows([{ order_status: 3 }, { order_status: 0, order_countdown: 4 }])
  await app.world.answer('order/getOrderDetail', { data: { order_status: 4 } })
  await app.tap('待付款')
  for (const tab of ['全部', '待付款']) {
    await app.tap(tab)
    await expect.poll(() => buttonsOf(cards()[1]!)).toContain('删除订单')
  }
  expect(await app.world.calls('order/lists')).toHaveLength(2)
})

test('a refused first page is asked for again by a tap, not by itself', async () => {
  const app = await openOrders(3)
  await app.sees('确认收货')
  await app.world.answer('order/lists', { code: 0, msg: '系统繁忙' }, { times: 1 })
  await app.tap('待付款')
  await app.sees('系统繁忙')
  await new Promise((resolve) => setTimeout(resolve, 200))
  await app.tap('重新加载')
  await app.sees('立即付款')
})

test('a tab is kept until an order has changed in another', async () => {
  const app = await openOrders()
  await app.sees('立即付款')
  await app.tap('待发货')
  await app.tap('全部')
  await tapAndConfirm(app, '取消订单')
  await expect.poll(() => buttonsOf(cards()[0]!)).toContain('删除订单')
  expect(await app.world.calls('order/lists')).toMatchObject([{ type: 'all' }, { type: 'shipping' }])
  await app.tap('待发货')
  await expect.poll(() => app.world.calls('order/lists')).toHaveLength(3)
})
