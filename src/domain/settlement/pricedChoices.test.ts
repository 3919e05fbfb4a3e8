/*
 * Drives a checkout's priced choices through settlements that are answered by hand, in whatever
 * order a case needs. `checkout` opens with a first price of 100 from settlement 0, so those that
 * a case causes count from 1. The cases then change choices or tap submit, and check which price
 * and choices remain and whether the order step ran.
 */
import { effectScope } from 'vue'
import { expect, test, vi } from 'vitest'
import { NoAnswer, type ApiResult } from '../../platform/request'
import { endWaitForSignIn } from '../../platform/session'
import { usePricedChoices, type Reading } from './pricedChoices'

type Choices = { coupon: string; points?: boolean }

/** A checkout priced at 100 without a coupon, whose further settlements the test answers by hand. */
async function checkout(read?: (price: number) => Reading<Choices>) {
  const out: PromiseWithResolvers<ApiResult<number>>[] = []
  // `push` returns the new length, so less one it is the entry just added: `out[n]` belongs to the
  // nth call, counted from 0.
  const settle = () => out[out.push(Promise.withResolvers()) - 1]!.promise
  const order = effectScope().run(() =>
    usePricedChoices({ start: { coupon: '' }, settle, read, charges: (fen: number) => [fen] }),
  )!
  async function answer(nth: number, data: number, code = 1) {
    out[nth]!.resolve({ code, msg: '不行', data })
    // The timer fires after pending promise steps, so a follow-up settlement is already in `out`
    // when the next answer is given.
    await new Promise((done) => setTimeout(done))
  }
  void order.choose()
  await answer(0, 100)
  return { order, out, answer }
}

test('the newest settlement wins, whenever the older one arrives', async () => {
  const { order, answer } = await checkout()
  const older = order.choose({ coupon: 'a' })
  void order.choose({ coupon: 'b' })
  await answer(2, 80)
  await answer(1, 90)
  expect([order.data, order.priced.coupon, await older]).toEqual([80, 'b', 'overtaken'])
})

test.each(['refused', 'lost'])('a %s settlement brings back the choices behind the amount', async (how) => {
  const { order, out, answer } = await checkout()
  const settled = order.choose({ coupon: 'a' })
  if (how === 'lost') out[1]!.reject(new NoAnswer())
  else await answer(1, 0, 0)
  expect([await settled, order.data, order.choices.coupon]).toEqual([how, 100, ''])
})

test('what an expired sign-in kept from being priced is priced after the next one, and not ordered before', async () => {
  const { order, answer } = await checkout()
  const step = vi.fn(async () => 'made' as const)
  void order.choose({ coupon: 'a' })
  await answer(1, 0, 401)
  const second = order.choose({ points: true })
  await answer(2, 0, 403)
  const tapped = order.submit(step)
  // The price is in doubt, so the tap itself asked for settlement 3; as that one waits too, the
  // step never runs.
  await answer(3, 0, 403)
  await tapped
  expect([await second, step.mock.calls]).toEqual(['waits', []])
  endWaitForSignIn()
  // Only the newest waiting settlement asks again, so this single request carries both the coupon
  // and the points.
  await answer(4, 80)
  expect([order.data, order.priced]).toEqual([80, { coupon: 'a', points: true }])
})

test.each([
  ['goes on when the amount stands', 100, 1, [[{ coupon: 'a' }, 100]]],
  ['must be repeated when the amount has changed', 90, 1, []],
  ['ends when the settlement fails', 100, 0, []],
])('a tap during a settlement %s', async (_, price, code, orders) => {
  const { order, answer } = await checkout()
  const step = vi.fn(async () => 'made' as const)
  void order.choose({ coupon: 'a' })
  // Both taps saw 100. The first waits for the settlement under way and the second is dropped, so
  // an unchanged price orders once, while 90 orders nothing.
  const tapped = [order.submit(step), order.submit(step)]
  await answer(1, price, code)
  await Promise.all(tapped)
  expect(step.mock.calls).toEqual(orders)
})

test('choices are fixed while the order is on its way, and free again after a refusal', async () => {
  const { order, out } = await checkout()
  // The inner `choose` returns before asking for a price. `void` ends the step with nothing, which
  // frees the choices without a new settlement.
  await order.submit(async () => void (await order.choose({ coupon: 'a' })))
  expect([out.length, order.choices.coupon]).toEqual([1, ''])
  void order.choose({ coupon: 'a' })
  expect(out).toHaveLength(2)
})

test('a refused order is priced again', async () => {
  const { order, answer } = await checkout()
  await order.submit(async () => 'refused')
  await answer(1, 120)
  expect(order.data).toBe(120)
})

test('nothing is ordered while the amount can’t be read', async () => {
  const { order, answer } = await checkout()
  const step = vi.fn(async () => 'made' as const)
  void order.choose({ coupon: 'a' })
  await answer(1, Infinity)
  const tapped = order.submit(step)
  // Infinity equals the amount tapped, so comparing sums alone would let the order through; the
  // check for known amounts stops it first.
  await answer(2, Infinity)
  await tapped
  expect(step.mock.calls).toEqual([])
})

test('a page that always wants another change stops asking, on priced choices', async () => {
  const { order, out, answer } = await checkout((price) => ({ wanted: { coupon: `after ${price}` } }))
  // The first price used one of two follow-ups and 90 uses the last, so 80 is kept with the
  // choices it was asked for, 'after 90'.
  await answer(1, 90)
  await answer(2, 80)
  expect([out.length, order.loading, order.choices.coupon]).toEqual([3, false, 'after 90'])
})

test('a price that could not be checked again is asked for before anything is ordered', async () => {
  const { order, answer } = await checkout()
  const step = vi.fn(async () => 'made' as const)
  // Asking again without a change puts the price in doubt, and a refusal leaves it so: the tap
  // asks once more, gets 120 against 100, and stops.
  void order.again()
  await answer(1, 0, 0)
  const tapped = order.submit(step)
  await answer(2, 120)
  await tapped
  expect([order.data, step.mock.calls]).toEqual([120, []])
})
