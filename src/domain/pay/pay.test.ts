import { expect, test, vi } from 'vitest'
import { defineComponent, h } from 'vue'
import { openApp } from '../../../tests/app'
import { holdBack } from '../../../tests/holdBack'
import { takeSettings } from '../../base/config'
import { engine, navigateBack, navigateTo } from '../../engine/stack'
import { isAlipayGateway } from './gateway'
import { useHandOff } from './handOff'
import PayWaySheet from './PayWaySheet.vue'
import type { MiniHandoffData, PayHandoffData, PayWay } from './records'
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
  const cases: [PayHandoffData & MiniHandoffData, page: string, query: object, resultPage: boolean][] = [
    [{ from: 'offline', orderId: 7 }, 'order/order-detail', { id: '7' }, true],
    [{ from: 'order', order_id: 7, orderId: 8 }, 'order/order-detail', { id: '7' }, true],
    [{ from: 'trade', order_id: 7 }, 'order/order-list', { type: '0' }, true],
    [{ from: 'xsOrder', orderType: 'trade', orderId: 7 }, 'order/order-list', { type: '0' }, true],
    [{ from: 'voucher', orderId: 7, orderSn: 'V7' }, 'voucher-detail', { voucherId: '7', orderId: 'V7' }, true],
    [{ from: 'telephoneBill', orderId: 7 }, 'order/index', { code: 'chengyang' }, true],
    [{ from: 'hotel', orderId: 7 }, 'hotelWebview', { id: '7' }, true],
    [{ from: 'electricityBill', orderId: 7 }, 'order/index', { code: 'electric' }, false],
    [{ from: 'orderFood', order_id: 7 }, 'order/orderDetail', { order_id: '7' }, false],
    [
      { from: 'recharge', orderId: 7, shopId: 101 },
      'card_list_sj',
      { data: expect.objectContaining({ shopId: '101' }) },
      false,
    ],
    [{ from: 'recharge', orderId: 7, shopId: 201, shoptype: 2 }, 'store/index', { id: '201' }, false],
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

type Opening = NonNullable<Parameters<typeof openApp>[0]>
const below = 'page_other/pages/app_order/transfer_pay'
const path = 'page_other/pages/app_order/app_check_pay'

test('a top-up leads back to the shop’s page that it began on, unless that is another shop’s', async () => {
  const shopPage = 'packagePageA/pages/index/card/card_list_sj'
  const Blank = defineComponent(() => () => h('div'))
  const app = await openApp({ at: below, pages: { [shopPage]: Blank, [path]: Blank } })
  navigateTo(shopPage, { data: { shopId: 101, from: 'other' } })
  navigateTo(path)
  orderRoute({ from: 'recharge', orderId: 7, shopId: 101 })
  expect(app.stack).toEqual([below, shopPage])
  navigateTo(path)
  orderRoute({ from: 'recharge', orderId: 8, shopId: 104 })
  expect(app.stack).toEqual([below, shopPage, shopPage])
})

/** A page without a cashier, on screen, with an order of ￥49.80 and its sheet open. */
async function openSheet(options: Parameters<typeof useHandOff>[0], phone: Opening['device'] = {}) {
  let orderId = 0
  let paid: Promise<void> | undefined
  const TopUp = defineComponent(() => {
    const { handOff } = useHandOff(options)
    const onPay = (payWay: PayWay) => (paid = handOff({ from: 'telephoneBill', orderId, payWay, amount: '49.80' }))
    return () => h('div', h(PayWaySheet, { show: true, amount: '49.80', onPay }))
  })
  const app = await openApp({ at: below, signedIn: true, pages: { [path]: TopUp }, device: phone })
  orderId = (await app.world.act<{ id: number }>('payable', { from: 'telephoneBill', cash: 49.8 })).id
  navigateTo(path)
  await app.tap('支付宝支付')
  return { app, ended: () => paid }
}

test('nobody who has left is pulled into Alipay', async () => {
  const openAddress = vi.fn(async () => ({ ok: true, value: undefined }) as const)
  const { app, ended } = await openSheet({}, { alipay: { openAddress } })
  const letThrough = holdBack('pay/unifiedpay')
  await app.tap('立即支付')
  await letThrough.asked
  navigateBack()
  await app.isAt(below)
  letThrough()
  await ended()
  expect(await app.world.calls('pay/unifiedpay')).toHaveLength(1)
  expect(openAddress).not.toHaveBeenCalled()
})

test('a page without a cashier pays from the sheet, and hears once of the return', async () => {
  const returns: PayHandoffData[] = []
  const { app } = await openSheet({ onReturn: (data) => returns.push(data) })
  await app.tap('立即支付')
  await app.tap('确认付款')
  await expect.poll(() => returns).toMatchObject([{ orderType: 'telephoneBill', payWay: 2 }])
  expect(await app.world.act('books')).toMatchObject({ taken: ['alipay 49.80'] })
})
