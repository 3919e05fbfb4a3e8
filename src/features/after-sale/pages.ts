import type { Id } from '../../base/types'
import type { PageTable } from '../../engine/declared'

interface GoodsRefund {
  /** 0 the whole order, 1 the goods line of `itemId`. */
  type: 0 | 1
  orderId: Id
  /** 1 for an order that is used in the shop. */
  orderType: 0 | 1
  itemId?: Id
}

/** With `offcode_id` and `code`, of that code alone. */
interface OrderCodesRefund {
  from: 'order'
  id: Id
  itemId: Id
  offcode_id?: Id
  code?: string
}

interface VoucherRefund {
  from: 'voucher'
  /** The codes that are still unused, and the price of one. */
  codeList: string[]
  buyMoney: string | number
  orderSn: string
}

interface KaquanRefund {
  orderId: Id
  itemId: Id
  code: string
  id: Id
  orderType: Id
}

/** Tells the page of the order or the voucher that a refund was asked for. */
type RefundForm<Data> = { query: { data: Data }; tells: { loadData: undefined } }

declare module '../../engine/declared' {
  interface Pages {
    'onlinePages/pages/order/order-afterSale/order-afterSale': {}
    'onlinePages/pages/order/order-afterSale/apply': RefundForm<GoodsRefund>
    'onlinePages/pages/order/order-afterSale/apply_kq': RefundForm<KaquanRefund>
    'onlinePages/pages/order/afterSale/index': RefundForm<OrderCodesRefund | VoucherRefund>
    'onlinePages/pages/order/order-afterSale/detail': {
      query: { data: { id: Id; from: 'apply' | 'list' } }
      tells: { reFresh: undefined; seen: number }
    }
    'onlinePages/pages/order/order-afterSale/logistics': { query: { id: Id }; tells: { loadData: undefined } }
  }
}

export default {
  'onlinePages/pages/order/order-afterSale/order-afterSale': () => import('./CasesPage.vue'),
  'onlinePages/pages/order/order-afterSale/apply': () => import('./GoodsRefundPage.vue'),
  'onlinePages/pages/order/order-afterSale/apply_kq': () => import('./KaquanRefundPage.vue'),
  'onlinePages/pages/order/afterSale/index': () => import('./CodesRefundPage.vue'),
  'onlinePages/pages/order/order-afterSale/detail': () => import('./CasePage.vue'),
  'onlinePages/pages/order/order-afterSale/logistics': () => import('./ReturnParcelPage.vue'),
} satisfies PageTable
