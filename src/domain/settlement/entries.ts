import type { Id } from '../../base/types'
import { num, record } from '../../platform/clean'

/* The records that open the checkouts. */

/** Goods bought at once, past the cart. */
export interface OrderLine {
  goods_id: Id
  item_id: Id
  shop_id: Id
  num: number
}

/** A line as it goes to the server, whatever else its opener has put beside it. */
export function orderLine(value: unknown): OrderLine {
  const line = record({ goods_id: num, item_id: num, shop_id: num, num })(value)
  return { goods_id: line.goods_id, item_id: line.item_id, shop_id: line.shop_id, num: Math.max(1, line.num) }
}

/** A local merchant's cart. */
export interface CartData {
  /** The rows' ids, joined by commas. */
  cartIds: string
  shopId: Id
  /** The coupon that the cart was priced with, or "". */
  couponId?: Id
  usecredit?: unknown
  cartNo?: string
  type?: 'shopCart'
}

/** One offer of a local merchant, or a card coupon of the mall, to be used in the shop. */
export interface ShopOrderData extends OrderLine {
  /** The shop's name. */
  goodName: string
  marketPrice: string | number
  cartNo?: string
  orderType?: 'cardCoupon'
}

/** Goods of the mall: bought at once, or rows of a cart. */
export type CheckoutEntry = { couponId?: Id | Id[] } & (
  | { type: 'shopPay'; goods: OrderLine[]; shopId?: Id; shopTypePay?: 'isRecuperation' }
  | { type: 'shopCart'; cartIds: Id[]; goods?: '' }
)
