import type { Id } from '../../base/types'
import { openMallGoods } from '../../domain/goods/product'
import { hasBecome, removeOrder, type Order } from '../../domain/order/detail'
import { Delivery, openOffer, Status } from '../../domain/order/order'
import { addToCart } from '../../domain/shop/cartRequests'
import { usePage, useTimers } from '../../engine/page'
import { navigateTo, switchTab } from '../../engine/stack'
import { vouch } from '../../engine/vouched'
import { done, type Change } from '../../platform/change'
import { ask, toast } from '../../ui/feedback'
import { useBusy } from '../../ui/useBusy'
import { cancelOrder, confirmReceipt, urgeOrder } from './api'

/** In ms. The server needs a moment to close an order that wasn't paid in time. */
export const closingTime = 2000

/** One of an order's buttons. */
export interface OrderButton {
  text: string
  look?: 'lined' | 'filled'
  tap: () => unknown
}

/** Those of a table of buttons whose condition holds. */
export const offered = (table: [when: unknown, button: OrderButton][]): OrderButton[] =>
  table.filter(([when]) => when).map(([, button]) => button)

export const toComment = (id: Id) =>
  navigateTo('onlinePages/pages/order/comment/detail', { data: { id, from: 'order' } })

export const toExpressage = (orderId: Id) => navigateTo('onlinePages/pages/order/expressage/expressage', { orderId })

export const toPickUpCode = (id: Id) => navigateTo('onlinePages/pages/order/order-goods-code', { id })

/**
 * What the list and the detail do to an order alike; `then` follows once the server has agreed.
 * `inDoubt` follows a lost answer or a refusal: the order may have changed all the same.
 */
export function useOrderSteps(id: () => Id, inDoubt?: () => unknown) {
  const { once } = useBusy()
  const doubt = () => void inDoubt?.()
  /** `status` is the state that it leads to. */
  const asked = (content: string, send: () => Promise<Change> | undefined, then: () => unknown, status: number) =>
    once(async () => {
      if (!(await ask({ title: '提示', content }))) return
      const sent = send()
      if (sent && (await done(sent, { find: () => hasBecome(id(), status), inDoubt: doubt }))) then()
    })

  return {
    cancel: (then: () => unknown) => asked('确认取消订单吗?', () => cancelOrder(id()), then, Status.closed),
    remove: (then: (isSure: boolean) => unknown) =>
      once(async () => {
        if (!(await ask({ title: '提示', content: '确认删除订单吗？' }))) return
        const removed = await removeOrder(id(), doubt)
        if (removed) then(removed.isSure)
      }),
    confirm(inAfterSale: boolean, then: () => unknown) {
      function send() {
        if (!inAfterSale) return confirmReceipt(id())
        toast('请在售后结束后确认收货')
        // The merchant may have refused it by now.
        doubt()
      }
      return asked('确认收到货物了吗?', send, then, Status.done)
    },
    urge: () =>
      once(async () => {
        // The goods may be on their way by now.
        if (await done(urgeOrder(id()), { inDoubt: doubt })) toast('已通知商家尽快发货')
      }),
  }
}

/** Leads to where an order's goods are bought again, with them in the cart where there is one. */
export function useOrderAgain() {
  const { once } = useBusy()
  const { isOnTop } = usePage()
  const { after } = useTimers()

  async function refillCart({ order_goods }: Order) {
    const answers = await Promise.all(order_goods.map((line) => addToCart(line.item_id, line.goods_num)))
    if (answers.some(({ is }) => is === 'refused')) {
      toast('部分商品已失效')
      await new Promise<void>((resolve) => after(2000, resolve))
    }
    if (isOnTop.value) switchTab('pages/cart/index')
  }

  return function orderAgain(order: Order): unknown {
    const [first] = order.order_goods
    if (!first) return
    if (order.delivery_type === Delivery.inStore) {
      const isOffer = order.shop.shoptype === 1 && !order.is_recuperate
      return isOffer ? openOffer(first.goods_id, order.shop.id) : openMallGoods({ id: first.goods_id })
    }
    const goodList = order.order_goods.map((line) => ({ itemId: line.item_id, num: line.goods_num }))
    const data = { shopId: order.shop_id, from: 'order' as const, goodList }
    if (order.is_recuperate) return navigateTo('page_other/pages/travel/shop_home', { data })
    if (order.shop.shoptype === 1)
      return vouch(() => navigateTo('packagePageA/pages/index/card/card_list_sj', { data }))
    return once(() => refillCart(order))
  }
}
