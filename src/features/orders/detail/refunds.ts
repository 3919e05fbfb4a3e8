import { inject, type InjectionKey } from 'vue'
import { goAfterSale } from '../../../domain/order/cases'
import type { Order, WriteOffCode } from '../../../domain/order/detail'
import { Delivery } from '../../../domain/order/order'
import { navigateTo } from '../../../engine/stack'

/** Loads the page's order anew. */
export const loadDataKey: InjectionKey<() => unknown> = Symbol('loadData')

const firstItem = (order: Order) => order.order_goods[0]!.item_id

/** An order, or one of its lines or codes. */
type MayHaveCase = { aftersale_id?: string; AfterSaleinfo_id: string }
const caseOf = (of: MayHaveCase): string => of.aftersale_id || of.AfterSaleinfo_id

/** The ways from an order's page to the forms that ask for money back, and to their cases. */
export function useRefunds() {
  const loadData = inject(loadDataKey)!
  // The new case takes the form's place, and tells under a name of its own.
  const listeners = { loadData, reFresh: loadData }

  /** Of the goods line with this item, or else of the whole order. */
  function toRefund(order: Order, itemId?: string): void {
    const orderType = order.delivery_type === Delivery.inStore ? 1 : 0
    const of = itemId === undefined ? { type: 0 as const } : { type: 1 as const, itemId }
    navigateTo(
      'onlinePages/pages/order/order-afterSale/apply',
      { data: { ...of, orderId: order.id, orderType } },
      listeners,
    )
  }

  /** Of an order that is collected or used at the shop. */
  function toSpecialRefund(order: Order): void {
    if (order.delivery_type === Delivery.pickUp) return toRefund(order)
    const data = { id: order.id, itemId: firstItem(order), from: 'order' as const }
    navigateTo('onlinePages/pages/order/afterSale/index', { data }, listeners)
  }

  function toRefundKaquan(order: Order, { officcode: code, offcode_id: id, type: orderType }: WriteOffCode): void {
    const data = { orderId: order.id, itemId: firstItem(order), code, id, orderType }
    navigateTo('onlinePages/pages/order/order-afterSale/apply_kq', { data }, listeners)
  }

  const openCase = (of: MayHaveCase) => goAfterSale(caseOf(of), loadData)

  return { toRefund, toSpecialRefund, toRefundKaquan, openCase }
}

/** How the refund of the whole order stands; empty without one. */
export const refundTextOf = (order: Order): string =>
  (order.aftersale_id && ['退款中', '退款完成'][order.aftersale_status]) || ''

/** With a case 0 is a running refund; without one, any other number tells of one. */
export const isInAfterSale = ({ aftersale_id, aftersale_status }: Order): boolean =>
  aftersale_id ? aftersale_status === 0 : aftersale_status !== 0

/** The cases of an order, its lines and its codes. */
export const casesOf = (order: Order): Set<string> =>
  new Set([order, ...order.order_goods, ...order.officcode_list].map(caseOf).filter(Boolean))

/** Whether money is on its way back for any of it. */
export const isRefunding = (order: Order): boolean =>
  isInAfterSale(order) || [...order.order_goods, ...order.officcode_list].some((one) => one.refund_status === 'running')
