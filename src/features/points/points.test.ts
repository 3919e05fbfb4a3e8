/*
 * Drives the points pages as a user would, with answers and scans set by each test, and calls the
 * readers of pending orders and card codes directly. An answer has to be set before the tap that
 * asks for it. What was sent is checked through the recorded calls, so a test can tell a request
 * that was made twice from one made once.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { openApp, restartApp } from '../../../tests/app'
import { loseAnswer } from '../../../tests/loseAnswer'
import { navigateTo } from '../../engine/stack'
import { cardKeyOf } from './card/code'
import { pendingOrder } from './pendingOrders'

const ledger = 'packagePageA/pages/my/integral/integral-detail'
const card = 'packagePageA/pages/my/club-card/integral-card/index'

test('the home adds the pending points, and hands them to the ledger, which filters', async () => {
  // One part is a text and the other a number, and plain addition of 0.1 and 0.2 gives
  // 0.30000000000000004; the page has to show 0.3.
  const data = { credit_integral: '0.1', recordedCredit: 0.2, order: { give_credit: 12 } }
  const answers = { 'credit/getusercredit': { data } }
  const app = await openApp({ at: 'packagePageA/pages/my/integral/integral-index', signedIn: true, answers })
  await app.sees('0.3')
  await app.sees('确认收货，积分+12')
  await app.tap('查看明细')
  await app.sees('待入账积分')
  await app.tap('支出')
  await app.sees('暂无积分数据哦')
  const today = new Date()
  // `getMonth()` counts from 0, so March gives '3' after the addition. The values are texts
  // because calls are recorded that way.
  const month = { year: String(today.getFullYear()), month: String(today.getMonth() + 1), page: '1', limit: '15' }
  expect(await app.world.calls('credit/getcreditlist')).toMatchObject([{ ctype: '' }, { ...month, ctype: '1' }])
  // The page is kept beyond the end of the year.
  vi.setSystemTime(new Date(today.getFullYear() + 1, 0, 2))
  // Registered so that the real clock returns even when a step below fails; later tests would
  // otherwise run in the next year.
  onTestFinished(() => void vi.useRealTimers())
  await app.tap(/^\d+年\d+月$/)
  // The page was opened before the clock moved, so the year on offer has to come from the time of
  // the tap.
  await app.sees(`${today.getFullYear() + 1}年`)
})

test('points that came with a confirmed receipt are no longer awaited', async () => {
  const app = await openApp({ at: 'packagePageA/pages/my/integral/integral-recordedCredit', signedIn: true })
  await app.sees('383')
  for (const text of ['阿克苏冰糖心苹果 5斤装', '确认收货', '确定']) await app.tap(text)
  await app.sees('382')
  await app.misses('阿克苏冰糖心苹果 5斤装')

  // A channel can go with its last order.
  const tablist = [{ channel_name: '周边商家', channel_code: 'vorlixs_x' }]
  // Set before the receipt is confirmed: afterwards this is the one channel left, and the page has
  // to move on to its orders.
  await app.world.answer('credit/get_recorded_order', { data: { recordedCredit: 27, tablist } })
  for (const text of ['每日坚果混合装 30包', '确认收货', '确定']) await app.tap(text)
  await app.tap(/鲜肉小笼双人餐/)

  // Whoever finds an order received there can also delete it.
  await app.sees('订单编号')
  // Together these two answers stand for a deleted order: its detail fails and the list is empty,
  // which the page must notice on return.
  await app.world.answer('order/getOrderDetail', { code: 0, msg: '订单不存在' })
  await app.world.answer('credit/get_recored_order_list', { data: { lists: [], count: 0 } })
  await app.back()
  await app.sees('没有待入账积分')
})

test('ledger rows lead to their sources', async () => {
  // One row for each outcome: no order to open, a source that cannot be opened, a remark to read,
  // and an order that opens. The third has its source as a text, '3', where the others have
  // numbers.
  const lists = [
    { id: 1, msg: '没有订单', order_soure: 1, order_id: 0 },
    { id: 2, msg: '别的来源', order_soure: 5, order_id: 9 },
    { id: 3, msg: '节日福利', order_soure: '3', remark: '西湖文旅', credit: '+20' },
    { id: 4, msg: '点餐', order_soure: 7, order_id: 9 },
  ]
  const answers = { 'credit/getcreditlist': { data: { lists, count: 4 } } }
  // The text '0' is truthy in JavaScript, so a bare truth test on the query would show the pending
  // entry that must be missing here.
  const app = await openApp({ at: ledger, signedIn: true, query: { recordedCredit: '0' }, answers })
  await app.tap('没有订单')
  await app.misses('待入账积分')
  await app.tap('别的来源')
  await app.sees('无法查看此订单')
  await app.tap('节日福利')
  await app.sees('西湖文旅')
  await app.tap('确定')
  await app.tap('点餐')
  // The ledger lies directly beneath the order, so going back returns to it.
  expect([app.stack.at(-2), app.path, app.query]).toEqual([
    ledger,
    'otherPages/pages/order/orderDetail',
    { order_id: '9' },
  ])
})

/**
 * Months count from 0, so 2 is March. The value is in milliseconds.
 */
const paid = new Date(2024, 2, 5, 9, 7).getTime()
// The `mogu` prices 12.5 and 7.5 add up to '20.00', and missing points become '0'. For `kaola`,
// goods that are no list give an empty title instead of an error. Fields not named in a row are
// not compared.
test.each([
  ['vip', { orderTime: paid, goods: [{ goodsName: '衬衫' }] }, { payTime: '2024/3/5 09:07', title: '衬衫' }],
  ['mogu', { goods: [{ price: '12.5' }, { price: '7.5' }] }, { price: '20.00', integral: '0' }],
  ['kaola', { goods: {}, promotion_forecast_credit: 8 }, { title: '', integral: '8' }],
  ['jtk47', { order_title: '电影票' }, { payTime: '-', title: '电影票' }],
  [
    'vorlixs_x',
    { shop: { name: '茶铺' }, order_goods: [{ goods_name: '龙井' }] },
    { payTime: '-', title: '茶铺 | 龙井' },
  ],
])('reads a pending order of %s', (channel, order, row) => expect(pendingOrder(channel)(order)).toMatchObject(row))

test('shops without points are hidden, and a page of them leads on to the next', async () => {
  // Each answer brings ten shops without points out of 25, so nothing appears that could be
  // scrolled. The page has to ask again by itself after 10 and 20, and stop after the third
  // answer.
  const lists = Array.from({ length: 10 }, (_, shopid) => ({ shopid, name: '空的店', credit: '0.00' }))
  const answers = { 'credit/getSpecialCreditDetail': { data: { list: { lists, count: 25 } } } }
  const app = await openApp({ at: 'packagePageA/pages/my/integral/integral-special', signedIn: true, answers })
  await app.sees('暂时没有更多记录了')
  expect((await app.world.calls('credit/getSpecialCreditDetail')).map(({ page }) => page)).toEqual(['1', '2', '3'])
})

test('a points card is exchanged once; a used one fails, and only a points card can be scanned in its place', async () => {
  // The scan function reads this variable when it is called, so a new value set later is what the
  // next scan returns.
  let value = 'https://example.com/shop?key=1'
  const app = await openApp({ at: card, signedIn: true, device: { scan: async () => ({ ok: true, value }) } })
  await app.sees('请扫描正确的积分卡')
  const [code] = (await app.world.act<string>('pointsCards')).split(' ')
  // A foreign address with a `key` of its own is wrapped around the real code; splitting at the
  // first "?" would yield the wrong key.
  value = `https://example.com/go?key=other&to=${code}`
  expect(cardKeyOf(value)).toBe(code!.split('key=')[1])
  await app.tap('扫码')
  await app.tap(/^兑入$/)
  const confirm = await app.sees('确认兑入')
  // Two clicks with no wait between them, so the second comes before any answer; one exchange may
  // be sent.
  confirm.click()
  confirm.click()
  for (const text of ['兑入成功啦 !', '13800000001', '500.00 积分']) await app.sees(text)
  expect(await app.world.calls('credit/integralexchange')).toHaveLength(1)

  navigateTo(card, { q: code })
  await app.tap(/^兑入$/)
  await app.tap('确认兑入')
  await app.sees('该积分卡已被兑入')
  value = 'https://example.com/shop?key=1'
  await app.tap('重新扫码')
  await app.sees('请扫描正确的积分卡')
  expect(app.path).toBe('packagePageA/pages/my/club-card/integral-card/fail')
})

test('neither a gateway nor a card used by a tap without an answer is called a failed exchange', async () => {
  const app = await openApp({ at: card, signedIn: true })
  const [q] = (await app.world.act<string>('pointsCards')).split(' ')
  navigateTo(card, { q })
  await app.tap(/^兑入$/)
  // The failure applies to one call, so the card itself is still unused when the next attempt is
  // made.
  await app.world.override('credit/integralexchange', { body: 'Bad gateway', status: 502, times: 1 })
  await app.tap('确认兑入')
  await app.sees('您的网络异常！')
  await app.misses('您的网络异常！')
  // This exchange uses up the card while the page learns nothing of it. After the restart the user
  // must therefore be led to the points, not told of a failure.
  loseAnswer('credit/integralexchange')
  await app.tap('确认兑入')
  await app.sees('您的网络异常！')
  const again = await restartApp(card, { q })
  await again.tap(/^兑入$/)
  await again.tap('确认兑入')
  await again.tap('查看积分')
  await again.isAt('packagePageA/pages/my/integral/integral-special')
})
