import { expect } from 'vitest'
import type { PayInfo } from '../src/domain/pay/records'
import { myRequest } from '../src/platform/request'
import type { openApp } from './app'

type App = Awaited<ReturnType<typeof openApp>>

/** Taps these in turn. */
export async function taps(app: App, ...texts: string[]): Promise<void> {
  for (const text of texts) await app.tap(text)
}

/** Waits until the submit bar shows this amount. */
export const barShows = (yuan: string) =>
  expect.poll(() => document.querySelector('.bottom-bar .price')?.textContent).toBe(`￥${yuan}`)

export const lastCall = async (app: App, endpoint: string) => (await app.world.calls(endpoint)).at(-1)!

/** What the order that the cashier was opened for takes, by the server's books. */
export async function charged(app: App): Promise<{ cash: string; cards: string }> {
  await app.isAt('packagePageA/pages/index/order/order_pay')
  const { orderId, orderType } = app.query!.payInfo as PayInfo
  const { data } = await myRequest<Record<string, string>>({
    url: 'order/getPayWay',
    data: { order_id: orderId, from: orderType },
  })
  return { cash: data.total_amount!, cards: data.card_amount! }
}

/** "订单详情" describes the order that the cashier was opened for, under its sum. Answers with that order. */
export async function tellsItsOrder(app: App): Promise<Record<string, string>> {
  const { cash, cards } = await charged(app)
  await app.sees(`￥${Number(cash) ? cash : cards}`)
  const { orderId: id } = app.query!.payInfo as PayInfo
  const { data } = await myRequest<Record<string, string>>({
    url: 'order/getOrderDetail',
    method: 'POST',
    data: { id },
  })
  await app.tap('订单详情')
  await app.sees(data.delivery_address!.replace('浙江省', ''))
  for (const off of [data.credit_discount_amount, data.card_amount]) await app.sees(`-￥${off}`)
  await app.tap('关闭')
  return data
}
