import { navigateTo } from '../src/engine/stack'
import afterSale from '../src/features/after-sale/pages'
import orders from '../src/features/orders/pages'
import reviews from '../src/features/reviews/pages'
import { openApp } from './app'

// Compiled before the tests' clocks run: on a busy machine that takes longer than a first test may wait.
await Promise.all(Object.values({ ...orders, ...afterSale, ...reviews }).map((load) => load()))

export type App = Awaited<ReturnType<typeof openApp>>

export const orderList = 'onlinePages/pages/order/order-list'
export const orderDetail = 'onlinePages/pages/order/order-detail'

export const openOrders = (type = 0) => openApp({ at: orderList, query: { type }, signedIn: true })

/** Opens an order that was just paid, after the merchant's steps; the fields are those of the panel's `paidOrder`. */
export async function openPaidOrder(fields: Record<string, unknown>, ...steps: string[]) {
  const app = await openApp({ at: 'pages/H5/user_download', signedIn: true })
  const { id } = await app.world.act<{ id: number }>('paidOrder', fields)
  for (const step of steps) await app.world.act('orderStep', { step })
  navigateTo(orderDetail, { id })
  await app.sees('订单编号')
  return { app, id: String(id) }
}

/** Taps a button and agrees to its question. */
export async function tapAndConfirm(app: App, text: string, nth = 0): Promise<void> {
  await app.tap(text, nth)
  await app.tap('确定')
  await app.misses('确定')
}

/** The answer that the app last got from an endpoint, to send again with changes. */
export async function lastAnswer(app: App, endpoint: string) {
  const { calls } = await app.world.record()
  return calls.filter(({ name }) => name === endpoint).at(-1)!.answer!.data as Record<string, unknown>
}
