import { expect, test } from 'vitest'
import { openApp } from '../../../tests/app'
import { loseAnswer } from '../../../tests/loseAnswer'
import { lastAnswer, openOrders, openPaidOrder, orderDetail, tapAndConfirm } from '../../../tests/orders'
import { decode } from '../../device/browser/decode'
import type { PayInfo } from '../../domain/pay/records'
import { navigateTo, setInFront } from '../../engine/stack'
import { post } from '../../platform/calls'

function comeBack() {
  setInFront(false)
  setInFront(true)
}

async function scan(picture: HTMLElement): Promise<string | undefined> {
  await (picture as HTMLImageElement).decode()
  const canvas = new OffscreenCanvas(300, 300).getContext('2d')!
  canvas.drawImage(picture as HTMLImageElement, 0, 0, 300, 300)
  return decode(canvas.getImageData(0, 0, 300, 300))
}

test('a shipped order loses the promise to ship, and its parcel can be followed', async () => {
  const { app } = await openPaidOrder({ delivery: 0 })
  await app.sees('卖家将在48小时内发货')
  await app.tap('催发货')
  await app.sees('已通知商家尽快发货')
  await app.world.act('orderStep', { step: 'send' })
  comeBack()
  await app.sees('订单已发货')
  await app.misses('卖家将在48小时内发货')
  await app.tap('查看物流')
  await app.sees('包裹A内商品')
  await app.sees('快递员已揽收')
})

test('an order that the shop delivers shows its goods', async () => {
  const { app } = await openPaidOrder({ delivery: 2 })
  const { order_goods } = (await lastAnswer(app, 'order/getOrderDetail')) as { order_goods: { goods_name: string }[] }
  await app.sees(order_goods[0]!.goods_name)
})

test('a receipt is refused while the order’s refund runs, which is status 0 here', async () => {
  const { app } = await openPaidOrder({ delivery: 0 }, 'send')
  const order = await lastAnswer(app, 'order/getOrderDetail')
  for (const [aftersale_status, sent] of [
    [0, 0],
    [1, 1],
  ]) {
    await app.world.answer('order/getOrderDetail', {
      data: { ...order, aftersale_id: '9', aftersale_status, user_remark: `第${sent}次` },
    })
    comeBack()
    await app.sees(`第${sent}次`)
    await tapAndConfirm(app, '确认收货')
    await (sent ? app.misses('订单编号') : app.sees('请在售后结束后确认收货'))
    expect(await app.world.calls('order/confirm')).toHaveLength(sent!)
  }
})

test('the code that the till reads from the screen turns used', async () => {
  const { app } = await openPaidOrder({ num: 3 })
  await app.sees('一键核销')
  const before = await lastAnswer(app, 'order/getOrderDetail')
  await app.tap('下一张')
  await app.sees('2/3')
  const code = await scan(document.querySelector('.slide:not([inert]) .qr img')!)
  await app.world.act('scanOrderCode', { code })
  await app.sees('可使用2张')
  expect([...document.querySelectorAll('.codes li button')].map((one) => one.textContent)).toEqual([
    '待使用',
    '已使用',
    '待使用',
  ])
  await app.sees('已使用印章')
  await app.misses('一键核销')

  // The order's record can lag behind the till.
  await app.world.answer('order/getOrderDetail', { data: { ...before, user_remark: '旧记录' } })
  comeBack()
  await app.sees('旧记录')
  await app.sees('可使用2张')
})

test('the unified code writes off all codes at once', async () => {
  const { app } = await openPaidOrder({ num: 2 })
  await app.tap('一键核销')
  await app.sees('可使用 2 张，一键全部核销')
  await app.world.act('scanOrderCode', { which: 'all' })
  await app.sees('可使用0张')
  await app.misses('一键全部核销')
})

test('each code says how it stands; one without a picture is left out', async () => {
  const cases: [code: object, state?: string][] = [
    [{ status: '0', api_order_sn: 'K1' }, '待使用'],
    [{ status: 0 }, '券码异常'],
    [{ status: 1, refund_status: 1 }, '已使用'],
    [{ status: 0, refund_status: 1 }, '退款中'],
    [{ status: -1, refund_status: 2 }, '已退款'],
    [{ status: '-1', refund_status: 0 }, '已失效'],
    [{ status: 0, officcode_qrcode: '' }],
  ]
  const officcode_list = cases.map(([code], at) => ({ officcode: at + 1, officcode_qrcode: 'data:,', ...code }))
  const data = { id: 1, order_status: 1, delivery_type: 3, is_kaquan: 1, order_goods: [{ id: 1 }], officcode_list }
  const app = await openApp({
    at: orderDetail,
    query: { id: 1 },
    signedIn: true,
    answers: { 'order/getOrderDetail': { data } },
  })
  await app.sees('可使用2张')
  expect([...document.querySelectorAll('.codes li button')].map((one) => one.textContent)).toEqual(
    cases.flatMap(([, state]) => state ?? []),
  )
})

test('ordering again fills the cart, or the merchant’s menu from the pick-up code', async () => {
  const app = await openOrders(4)
  await app.tap('去提货')
  await app.sees('待自提')
  await app.tap('再来一单')
  await app.isAt('packagePageA/pages/index/card/card_list_sj')
  expect(app.query!.data).toMatchObject({ from: 'order', goodList: [{ itemId: '1011101', num: 2 }, { num: 1 }] })

  const mall = await openOrders(3)
  await mall.tap('订单详情', 1)
  await mall.world.answer('cart/add', { code: 0, msg: '已下架' }, { times: 1 })
  await mall.tap('再来一单')
  await mall.sees('部分商品已失效')
  await mall.isAt('pages/cart/index')
  expect(await mall.world.calls('cart/add')).toMatchObject(
    ['502701', '502801', '502901'].map((item_id) => ({ item_id })),
  )
})

test('an answer without goods is no order', async () => {
  const app = await openApp({ at: orderDetail, signedIn: true, answers: { 'order/getOrderDetail': { data: {} } } })
  await app.sees('暂未查询到此订单')
  await app.isAt('pages/index/index')
})

test('the amounts of an order and of its pick-up page name all that makes up what was paid', async () => {
  const { app } = await openPaidOrder({ delivery: 1, card: 20 })
  const order = await lastAnswer(app, 'order/getOrderDetail')
  await app.world.answer('order/getOrderDetail', { data: { ...order, packaging_fee: '3.00', discount_amount: '5.00' } })
  comeBack()
  await app.sees('+￥3.00')
  await app.tap('提货码')
  for (const text of ['待自提', '￥3.00', '-￥5.00', '-￥20.00']) await app.sees(text)
})

test('an order that was never paid says what is due, and once it is cancelled that nothing was taken', async () => {
  const app = await openApp({ at: 'pages/H5/user_download', signedIn: true })
  const { payInfo } = await app.world.act<{ payInfo: PayInfo }>('unpaidOrder', { kind: 'mall', cash: 30 })
  navigateTo(orderDetail, { id: payInfo.orderId })
  await app.sees('需付款')
  await post('order/cancel', { id: payInfo.orderId })
  comeBack()
  await app.sees('实付现金')
  await app.sees(/^￥0\.00$/)
})

test('a receipt whose answer is lost shows as the server has it', async () => {
  const { app } = await openPaidOrder({ delivery: 0 }, 'send')
  loseAnswer('order/confirm')
  await tapAndConfirm(app, '确认收货')
  await app.sees('订单已完成')
})
