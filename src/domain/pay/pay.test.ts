import { expect, test } from 'vitest'
import { openApp } from '../../../tests/app'
import { takeSettings } from '../../base/config'
import { engine } from '../../engine/stack'
import { isAlipayGateway } from './gateway'
import type { PayHandoffData } from './records'
import { afterPayment, orderRoute } from './routes'

test.each([
  ['https://alipay.example/pay', true],
  ['https://OpenAPI.alipay.example/gateway.do?a=1', true],
  ['http://openapi.alipay.example/', false],
  ['https://evilalipay.example/', false],
  ['https://alipay.example.evil.example/', false],
  ['https://alipay.example@evil.example/', false],
  ['https://evil.example/?to=.alipay.example', false],
  ['alipay.example', false],
])('%s is Alipay’s gateway: %s', (address, is) => {
  takeSettings({ alipayDomain: 'alipay.example' })
  expect(isAlipayGateway(address)).toBe(is)
})

test('each kind of order leads to its own page, however its record is spelt', async () => {
  await openApp({ at: 'page_other/pages/app_order/transfer_pay' })
  const cases: [PayHandoffData, page: string, query: object, resultPage: boolean][] = [
    [{ from: 'offline', orderId: 7 }, 'order/order-detail', { id: '7' }, true],
    [{ from: 'order', order_id: 7, orderId: 8 }, 'order/order-detail', { id: '7' }, true],
    [{ from: 'trade', order_id: 7 }, 'order/order-list', { type: '0' }, true],
    [{ from: 'xsOrder', orderType: 'trade', orderId: 7 }, 'order/order-list', { type: '0' }, true],
    [{ from: 'voucher', orderId: 7, orderSn: 'V7' }, 'voucher-detail', { voucherId: '7', orderId: 'V7' }, true],
    [{ from: 'telephoneBill', orderId: 7 }, 'order/index', { code: 'chengyang' }, true],
    [{ from: 'hotel', orderId: 7 }, 'hotelWebview', { id: '7' }, true],
    [{ from: 'electricityBill', orderId: 7 }, 'order/index', { code: 'electric' }, false],
    [{ from: 'orderFood', order_id: 7 }, 'order/orderDetail', { order_id: '7' }, false],
    [{ from: 'recharge', orderId: 7, shopId: 101 }, 'card_list_sj', { data: { shopId: '101', from: 'other' } }, false],
  ]
  for (const [data, page, query, resultPage] of cases) {
    orderRoute(data)
    expect([engine.top!.path, engine.top!.query]).toEqual([expect.stringContaining(page), query])
    afterPayment(data)
    expect(engine.top!.path).toContain(resultPage ? 'pay_success' : page)
  }
  // No page of another area is drawn.
  afterPayment({ orderId: 7 })
})
