import { expect, test } from 'vitest'
import { openApp } from '../../../../tests/app'
import { sendTwice } from '../../../../tests/loseAnswer'
import { setInFront } from '../../../engine/stack'

/** Another app is used for a while. */
function comeBack() {
  setInFront(false)
  setInFront(true)
}

const buy = 'packagePageA/pages/my/voucher/voucher-store-buy'
const detail = 'packagePageA/pages/my/voucher/voucher-detail'

test('the cashier gets the total on screen; a refused order can be sent again', async () => {
  const offer = { id: 1014, money: '25', buy_money: '19.90', get_num_type: 2, get_num: 3, shop: { id: 101 } }
  const answers = { 'coupon/voucherDetails': { data: offer } }
  const app = await openApp({ at: buy, signedIn: true, query: { voucherId: 1014 }, answers })
  for (let tap = 0; tap < 3; tap++) await app.tap('增加')
  await app.sees('已经到最大限制了')
  await app.sees('￥59.70')
  await app.world.answer('coupon/voucherDetails', { data: { ...offer, buy_money: '20.90' } })
  comeBack()
  await app.sees('￥62.70')

  await app.world.answer('coupon/buyVoucher', { code: 0, msg: '库存不足' }, { times: 1 })
  await app.tap('提交订单')
  await app.sees('库存不足')
  const button = await app.sees('提交订单')
  button.click()
  button.click()
  await app.isAt('packagePageA/pages/index/order/order_voucher_pay')
  expect(app.query).toMatchObject({ payInfo: { from: 'voucher', price: '62.70', priceLine: '75.00' } })
  expect(await app.world.calls('coupon/buyVoucher')).toMatchObject([{ num: '3' }, { num: '3', shop_id: '101' }])
})

test('a scan uses its own code; the refund gets the rest, and the order number of the loaded voucher', async () => {
  const code_data = [0, 0, 2, 3].map((status, at) => ({ coupon_code: `880${at}`, status }))
  const voucher = { money: '50', buy_money: '45.00', code_data, order: { order_sn: 'SN1' } }
  const answers = { 'Coupon/voucherUseInfo': { data: voucher }, 'coupon/couponSign': {} }
  const app = await openApp({ at: detail, signedIn: true, query: { voucherId: 1014 }, answers })
  for (const text of ['券码信息（2张可用）', '已过期', '已退回', '-￥0.00']) await app.sees(text)

  await expect
    .poll(() => app.world.act('tillScan', { type: 'voucher_scan_code', data: '{"coupon_code":8800}' }))
    .toBe(1)
  await app.sees('券码信息（1张可用）')
  await app.tap('申请退款')
  await app.isAt('onlinePages/pages/order/afterSale/index')
  expect(app.query).toEqual({ data: { from: 'voucher', codeList: ['8801'], buyMoney: '45.00', orderSn: 'SN1' } })

  await app.back()
  await app.rests()
  const returned = { ...voucher, code_data: [{ coupon_code: '8801', status: 3 }] }
  await app.world.answer('Coupon/voucherUseInfo', { data: returned })
  comeBack()
  await app.sees('券码信息（0张可用）')
})

test('of two vouchers one is used and the other refunded, at the price that was paid for it', async () => {
  const app = await openApp({ at: buy, signedIn: true, query: { voucherId: 1014 } })
  for (const text of ['增加', '提交订单', '支付宝支付', '确认支付', '确认付款', '查看订单详情']) await app.tap(text)
  await app.sees('券码信息（2张可用）')
  await app.world.act('scanCouponCode')
  await expect.poll(() => app.find('券码信息（1张可用）')).toBeTruthy()
  await app.tap('申请退款')
  await app.isAt('onlinePages/pages/order/afterSale/index')
  for (const text of [/^券码1/, '其他原因']) await app.tap(text)
  sendTwice('Coupon/voucherRefund')
  await app.tap('申请退款')
  for (const text of ['券码信息（0张可用）', '已退回']) await app.sees(text)
  expect(await app.world.act('books')).toMatchObject({ taken: ['alipay 90.00'], returned: '45.00' })
})
