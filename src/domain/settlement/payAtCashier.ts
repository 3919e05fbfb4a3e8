import { defineStore } from 'pinia'
import { usePage } from '../../engine/page'
import { redirectTo, unlessLeft } from '../../engine/stack'
import { dataOrEnd, done, look, quietly, type Change } from '../../platform/change'
import { untilNewest } from '../../platform/newest'
import { loadCode, NoAnswer, withoutAnswer } from '../../platform/request'
import { onShownSignedIn } from '../../platform/shownSignedIn'
import { useLoad } from '../../platform/useLoad'
import { ask, toast } from '../../ui/feedback'
import { getOrder } from '../order/detail'
import type { PayInfo } from '../pay/records'
import { getUnpaid, orderedGoods, submitOrder, wantedGoods, type Fields, type Made, type UnpaidOrder } from './api'
import type { Ordered } from './pricedChoices'
import type { Settlement } from './settlement'
import { useXsCartStore } from './xsCart'

/** An order that was sent, until the cashier opens for it. Its checkout may have been left before. */
interface Sent {
  goods: string[]
  /** All that was sent, as text: the same once more is the same order. */
  fields: string
  /** The orders that waited to be paid before, where they were known. */
  before: UnpaidOrder[] | undefined
  /** Street and door of a delivery. */
  street: string | undefined
  answer: Promise<Change<Made>>
}

/** The last one of the same goods. Lives in memory only, since some carry identity papers. */
const useSentOrders = defineStore('sent_orders', () => ({ byGoods: new Map<string, Sent>() }))

const orderedBefore = {
  title: '提示',
  content: '相同商品的订单已提交，还未支付',
  cancelText: '去支付',
  confirmText: '再下一单',
}

/** Orders, and lets the cashier take the checkout's place. */
export function usePayAtCashier() {
  const { isOnTop, whenOnTop } = usePage()
  const store = useXsCartStore()
  const { byGoods } = useSentOrders()
  const unpaid = useLoad(getUnpaid, { later: true, optional: true })
  const lookUp = untilNewest(unpaid.restart)
  onShownSignedIn(lookUp)

  /** What came of it, while that waits to be paid. An order that stood there before can't have. */
  async function findMade({ goods, before, street, answer }: Sent): Promise<Made | undefined> {
    const ended = await answer
    await lookUp()
    if (!unpaid.data) throw new NoAnswer('order/lists')
    const added = unpaid.data.list.filter(({ id }) => !before?.some((order) => order.id === id))
    const orders = goods.flatMap((wanted) => added.find((order) => orderedGoods(order) === wanted) ?? [])
    if (!orders.length || orders.length < goods.length) return undefined
    if (orders.length === 1) {
      const { id } = orders[0]!
      // What was refused may be gone because another phone has ordered it, to be sent elsewhere.
      const isOurs =
        ended.is !== 'refused' ||
        !street ||
        (await dataOrEnd(quietly(() => getOrder(id)))).delivery_address.includes(street)
      return isOurs ? { order_id: id, type: 'order' } : undefined
    }
    // Without the answer, the number by which several are paid at once is lost.
    return ended.is === 'done' ? ended.data : { order_id: '', type: 'trade' }
  }

  /** The unpaid order of an earlier tap. The buyer may want another one, unless this tap repeats one without an answer. */
  async function madeBefore(goods: string, fields: string): Promise<Made | undefined> {
    const earlier = byGoods.get(goods)
    const found = earlier && (await unlessLeft(look(() => findMade(earlier))))
    if (!found) return undefined
    // How it ended has just been told in passing.
    toast('')
    const repeats = earlier.fields === fields && earlier.before && (await earlier.answer).is === 'unknown'
    return repeats || !(await ask(orderedBefore)) ? found : undefined
  }

  return async (
    price: Settlement,
    submission: Fields,
    road: Omit<PayInfo, 'orderId' | 'orderType'>,
  ): Promise<Ordered> => {
    const news = await unlessLeft(loadCode(import('../pay/news')))
    if (!(await news?.mayPayAnother('order', 'trade'))) return undefined
    const goods = wantedGoods(price)
    const fields = JSON.stringify(submission)
    let order = await madeBefore(goods.join(), fields)
    if (!isOnTop.value) return undefined

    if (!order) {
      const street = submission.distribution_type === '0' ? price.address?.address.trim() : undefined
      const sent: Sent = { goods, fields, before: unpaid.data?.list, street, answer: submitOrder(submission) }
      byGoods.set(goods.join(), sent)
      let hasLookFailed = false
      async function find() {
        if (!sent.before) return undefined
        // It stays so where the look breaks off.
        hasLookFailed = true
        const made = await findMade(sent)
        hasLookFailed = false
        return made
      }
      order = await done(sent.answer, { find }).catch(withoutAnswer)
      const { is } = await sent.answer
      // A look that failed doesn't say that it wasn't made: the next tap looks again.
      if (!order && is === 'refused' && hasLookFailed) return 'doubted'
      if (!order && is === 'refused') byGoods.delete(goods.join())
      if (!order) return is === 'refused' ? is : 'unknown'
      // Only a delivery goes to whom the settlement names; any other order has a contact of its own.
      if (is === 'done' && submission.distribution_type === '0') store.xs_saveOrderData(price, order.order_id)
    }

    store.ordered(String(submission.cart_id ?? ''))
    const { order_id: orderId, type: orderType } = order
    if (!isOnTop.value) toast('订单已提交，请到我的订单中支付')
    whenOnTop(() => {
      byGoods.delete(goods.join())
      if (orderId) redirectTo('packagePageA/pages/index/order/order_pay', { payInfo: { orderId, orderType, ...road } })
      else redirectTo('onlinePages/pages/order/order-list', { type: 1 })
    })
    return 'made'
  }
}
