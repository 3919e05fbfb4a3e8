import { expect, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import { openApp } from '../../../tests/app'
import { holdBack } from '../../../tests/holdBack'
import { loseAnswer } from '../../../tests/loseAnswer'
import { lastAnswer, openOrders, openPaidOrder, orderDetail, tapAndConfirm, type App } from '../../../tests/orders'
import { photo } from '../../../tests/photo'
import { goAfterSale } from '../../domain/order/cases'
import { navigateBack } from '../../engine/stack'
import { myRequest } from '../../platform/request'

const casePage = 'onlinePages/pages/order/order-afterSale/detail'

const myPage = async () => JSON.stringify((await myRequest({ url: 'user/center' })).data)

async function askFor(app: App, amount: string) {
  const input = document.querySelector<HTMLInputElement>('input[aria-label="退款金额"]')!
  await app.tap('修改金额')
  input.value = amount
  input.dispatchEvent(new Event('input'))
  await app.tap('修改金额')
}

test('a request is sent once its photo is stored, and its case takes the form’s place', async () => {
  const { app } = await openPaidOrder({ delivery: 0, num: 2, card: 20 }, 'send')
  await app.tap('申请退款')
  await app.sees('退货退款')
  app.picks(await photo())
  await app.tap('上传照片')
  await app.sees('照片1')

  await app.world.answer('file/formImage', { data: {} }, { times: 1 })
  await app.tap('提交申请')
  await app.sees('图片上传失败，请重试')
  expect(await app.world.calls('after_sale/add')).toEqual([])
  await app.tap('提交申请')
  await app.sees('请等待商家处理')
  await app.sees('查看图片1')
  await app.sees('（会员卡￥20.00+现金￥11.00）')
  expect(app.stack.slice(-2)).toEqual([orderDetail, casePage])
})

test('a request that is filed after its form was left says so, and the order shows it', async () => {
  const { app } = await openPaidOrder({ delivery: 0 })
  await app.tap('申请退款')
  const letThrough = holdBack('after_sale/add')
  await app.tap('提交申请')
  await app.tap('取消')
  await app.sees('订单编号')
  letThrough()
  await app.sees('申请已提交')
  await app.sees('退款中')
  expect(app.path).toBe(orderDetail)
})

test('goods are sent back, and the money returns to the card', async () => {
  const { app, id: order_id } = await openPaidOrder({ delivery: 0, num: 2, card: 20 }, 'send')
  const data = { order_id, item_id: 1011101, refund_type: 1, refund_price: 31 }
  const filed = await myRequest<{ after_sale_id: number }>({ url: 'after_sale/add', method: 'POST', data })
  await app.world.act('afterSaleStep', { step: 'accept' })
  expect(await myPage()).toContain('1266.50')
  goAfterSale(filed.data.after_sale_id)
  await app.tap('填写快递单号')
  await tapAndConfirm(app, '提交')
  await app.sees('请选择寄出快递')
  await app.tap('快递公司')
  await app.tap('中通快递')
  await userEvent.fill(document.querySelector('.field input')!, 'ZT12345678')
  await tapAndConfirm(app, '提交')
  await app.sees('等待商家确认收货')
  await app.sees('快递单号：ZT12345678')

  for (const step of ['accept', 'pay']) await app.world.act('afterSaleStep', { step })
  navigateBack(0, { reload: true })
  await app.sees('退款已完成')
  expect([...document.querySelectorAll('.step h3')].slice(-5).map((one) => one.textContent)).toEqual([
    '退款成功',
    '商家确认收货',
    '买家已寄回商品',
    '商家同意退货',
    '买家发起售后申请',
  ])
  expect(await myPage()).toContain('1286.50')
})

test('a lowered amount can be raised again, and only an accepted one is sent', async () => {
  const { app } = await openPaidOrder({ delivery: 0, num: 2, card: 15.5 }, 'send')
  await app.tap('申请退款')
  await app.sees('修改金额')
  const letThrough = holdBack('after_sale/getpriceInfo')
  await askFor(app, '10')
  await letThrough.asked
  await askFor(app, '31.01')
  letThrough()
  await app.rests()
  await app.tap('提交申请')
  await askFor(app, '9')
  await app.sees('（会员卡￥4.50+现金￥4.50）')
  for (const [amount, refusal] of [
    ['31.01', '超出可退金额'],
    ['-1', '请输入正确的退款金额'],
  ] as const) {
    await askFor(app, amount)
    await app.sees(refusal)
    await app.tap('提交申请')
  }
  await app.world.answer('after_sale/getpriceInfo', { code: 0, msg: '系统繁忙' }, { times: 1 })
  await askFor(app, '30')
  await app.sees('金额未能确认，点击重试')
  const release = holdBack('after_sale/getpriceInfo')
  await app.tap('金额未能确认，点击重试')
  // The tap waits for the amount.
  await app.tap('提交申请')
  release()
  await app.isAt(casePage)
  expect(await app.world.calls('after_sale/add')).toEqual([
    expect.objectContaining({ refund_price: '30', refund_type: '1' }),
  ])
})

test('chosen codes are priced and refunded; the others stay usable', async () => {
  const { app } = await openPaidOrder({ num: 3 })
  await app.tap('申请退款')
  await app.sees('订单券码（可多选）')
  await app.tap('计划有变')
  await app.tap('申请退款')
  await app.sees('请选择退款券码')
  await app.tap(/^券码3:\d/)
  await app.tap(/^券码1:\d/)
  await app.sees('￥79.80')
  await app.tap('申请退款')
  await app.sees('请等待商家处理')
  await app.back()
  await app.sees('可使用1张')
  expect(app.findAll('退款中')).toHaveLength(2)

  // A request that never arrived isn't taken for those of the other codes; one whose answer was lost is found.
  await app.tap('申请退款')
  await app.tap('计划有变')
  await app.tap(/^券码1:\d/)
  await app.world.override('after_sale/addafter', { status: 504, body: 'Gateway Timeout', times: 1 })
  await app.tap('申请退款')
  await app.sees('您的网络异常！')
  await app.rests()
  expect(app.find('请等待商家处理')).toBeUndefined()
  loseAnswer('after_sale/addafter')
  await app.tap('申请退款')
  await app.sees('请等待商家处理')
  expect(await app.world.calls('after_sale/addafter')).toHaveLength(3)
})

test('a card voucher is refunded by its code, for good', async () => {
  const app = await openOrders(4)
  await app.tap('去使用', 1)
  await app.sees('兑换期限')
  const [{ officcode }] = (await lastAnswer(app, 'order/getOrderDetail')).officcode_list as [{ officcode: string }]
  await app.tap('申请退款')
  await app.sees('提示：您可退款的最大金额为￥88.00（现金￥88.00）')
  await app.tap('提交申请')
  await app.sees('请等待商家处理')
  expect(app.find('取消申请')).toBeUndefined()
  expect(await app.world.calls('after_sale/addafter')).toEqual([expect.objectContaining({ officcode })])

  const query = { data: { orderId: 1 } }
  const bare = await openApp({ at: 'onlinePages/pages/order/order-afterSale/apply_kq', query, signedIn: true })
  await bare.tap('提交申请')
  await bare.sees('请选择退款券码')
})

test('vouchers are summed to the fen, and their page hears of the refund, also after the way back', async () => {
  const loadData = vi.fn()
  const app = await openApp({
    at: 'onlinePages/pages/order/afterSale/index',
    query: { data: { from: 'voucher', codeList: ['A', 'B', 'C', 'D'], buyMoney: '9.9', orderSn: '77' } },
    listeners: { loadData },
    signedIn: true,
    answers: { 'Coupon/refundReason': { data: [{ id: 5, reason: '买多了' }] }, 'Coupon/voucherRefund': {} },
  })
  for (const code of ['券码4:D', '券码1:A', '券码2:B']) await app.tap(code)
  await app.sees('￥29.70')
  await app.tap('申请退款')
  await app.sees('至少选择一条退款原因')
  await app.tap('买多了')
  const letThrough = holdBack('Coupon/voucherRefund')
  await app.tap('申请退款')
  await letThrough.asked
  await app.back()
  letThrough()
  await expect.poll(() => loadData).toHaveBeenCalledOnce()
  expect(await app.world.calls('Coupon/voucherRefund')).toMatchObject([
    { reason_id: '5', order_sn: '77', voucher_num: '3', coupon_code: 'A,B,D' },
  ])
})

test('a case that was cancelled leaves the list that it was opened from; one that had ended shows that in its place', async () => {
  const cases = 'onlinePages/pages/order/order-afterSale/order-afterSale'
  const app = await openApp({ at: cases, signedIn: true })
  await app.sees('待商家处理')
  await app.tap('进行中')
  const shown = () => [...document.querySelectorAll('.pane-scroll:not([inert]) .status')].map((one) => one.textContent)
  await expect.poll(shown).toEqual(['待商家处理', '待寄回货物', '商家待收货', '等待退款'])
  await userEvent.click(document.querySelector('.pane-scroll:not([inert]) .pill')!)
  loseAnswer('after_sale/cancel')
  loseAnswer('order/getOrderDetail')
  await tapAndConfirm(app, '取消申请')
  await app.sees('售后记录不存在')
  await tapAndConfirm(app, '取消申请')
  await app.sees('取消成功')
  await app.isAt(cases)
  await expect.poll(shown).toEqual(['待寄回货物', '商家待收货', '等待退款'])

  await app.world.act('afterSaleStep', { step: 'pay' })
  await userEvent.click([...document.querySelectorAll('.pane-scroll:not([inert]) .pill')].at(-1)!)
  await app.sees('退款已完成')
  await app.back()
  await app.isAt(cases)
  await expect.poll(shown).toEqual(['待寄回货物', '商家待收货', '已完成'])

  await userEvent.click([...document.querySelectorAll('.pane-scroll:not([inert]) .pill')].at(-2)!)
  await app.sees('取消申请')
  await app.world.act('afterSaleStep', { step: 'refuse' })
  await tapAndConfirm(app, '取消申请')
  await app.sees('申请已处理，不能取消')
})

test('the order shows a cancel that was answered after the return to it', async () => {
  const { app } = await openPaidOrder({ delivery: 0 })
  await app.tap('申请退款')
  await app.tap('提交申请')
  const letThrough = holdBack('after_sale/cancel')
  await tapAndConfirm(app, '取消申请')
  await app.back()
  await app.sees('退款中')
  letThrough()
  await app.misses('退款中')
})

test('the amount of other codes isn’t shown while that of the chosen ones is asked for', async () => {
  const { app } = await openPaidOrder({ num: 3 })
  await app.tap('申请退款')
  await app.sees('退还金额')
  await app.tap('券码1')
  await app.sees('￥39.90')
  const letThrough = holdBack('after_sale/aftertypeGoods')
  await app.tap('券码2')
  await app.misses('￥39.90')
  letThrough()
  await app.sees('￥79.80')
})
