import { cashRow, refundState } from '../../../domain/order/order'
import {
  amount,
  id,
  list,
  maybe,
  num,
  orZero,
  pointsOrZero,
  record,
  text,
  type Clean,
  type Shape,
} from '../../../platform/clean'
import { nowInSeconds } from '../../../ui/format'

/** The server writes a deadline as a Unix time or as the seconds left; it becomes the former, or 0 once it has passed. */
const deadline: Shape<number> = (value) => {
  const seconds = num(value)
  if (seconds <= 0) return 0
  return seconds > 1e9 ? seconds : nowInSeconds() + seconds
}

const refundFields = {
  refund_real_amount: orZero(amount),
  refund_credit: pointsOrZero,
  refund_card_price: orZero(amount),
}

const dish = record({
  product_img: text,
  product_name: text,
  accessories_names: text,
  sku_spces: text,
  mark_price: amount,
  goods_number: (value) => Math.trunc(num(value)),
  /** 1 refunded. */
  refund_status: num,
  ...refundFields,
  refund_smart_card_price: orZero(amount),
})
export type Dish = Clean<typeof dish>

/** An order of the platform's own meal service, in the list and on its page. */
export const mealOrder = record({
  id,
  order_sn: text,
  shop_id: num,
  /** 0 unpaid, 1 being prepared, 2 served, -1 closed. */
  order_status: num,
  /** 0 unpaid, 3 refunded in full. */
  pay_status: num,
  refund_status: refundState('', 'running', 'done'),
  /** 0 while the restaurant hasn't got it. */
  push_status: maybe(num),
  cancle_time: deadline,
  code: list(text),
  code_image: list(text),
  brand: record({ logo: text, brand_name: text }),
  restaurant: record({ restaurant_name: text, restaurant_address: text }),
  orderGoods: list(dish),
  eat_type: text,
  eat_type_text: text,
  pay_way_text: text,
  create_time: text,
  pay_time: text,
  total_amount: amount,
  real_amount: amount,
  member_amount: orZero(amount),
  coupon_price: orZero(amount),
  platform_coupon_price: orZero(amount),
  credit_amount: orZero(amount),
  card_amount: orZero(amount),
  smart_card_amount: orZero(amount),
  /** What WeChat or Alipay take. */
  order_amount: amount,
  give_credit: pointsOrZero,
})
export type MealOrder = Clean<typeof mealOrder>

export const mealRefund = record({ ...refundFields, refund_order_smart_card_price: orZero(amount) })
export type MealRefund = Clean<typeof mealRefund>

export const specsOf = (one: Dish) => [one.accessories_names, one.sku_spces].filter(Boolean).join('  ')

function cashOf({ order_status, pay_status, order_amount }: MealOrder): [title: string, value: string] {
  if (pay_status) return ['实付现金', `-￥${order_amount}`]
  const { label, value } = cashRow(order_amount, order_status === -1 ? 'cancelled' : 'due')
  return [label, value]
}

export function priceRows(order: MealOrder): [title: string, value: string][] {
  const off = (title: string, yuan: string): [string, string] => [title, `-￥${yuan}`]
  const rows: [string, string][] = [
    ['订单金额：', `￥${order.total_amount}`],
    off('店铺券', order.coupon_price),
    off('平台券', order.platform_coupon_price),
    off('积分抵扣', order.credit_amount),
    off('会员卡抵扣', order.card_amount),
    cashOf(order),
    ['赠送积分：', `${order.give_credit}积分`],
  ]
  if (Number(order.member_amount) > 0) rows.splice(1, 0, off('VIP折扣', order.member_amount))
  if (Number(order.smart_card_amount) > 0) rows.splice(4, 0, off('一卡通抵扣', order.smart_card_amount))
  return rows
}

/** What came back, by the way it was paid. */
export type RefundParts = Record<string, string>

export const refundOfDish = (one: Dish): RefundParts => ({
  现金: one.refund_real_amount,
  积分: one.refund_credit,
  会员卡: one.refund_card_price,
  一卡通: one.refund_smart_card_price,
})

export const refundOfOrder = (order: MealOrder, after: MealRefund): RefundParts => ({
  现金: after.refund_real_amount,
  积分: after.refund_credit,
  平台券: order.platform_coupon_price,
  店铺券: order.coupon_price,
  会员卡: after.refund_card_price,
  一卡通: after.refund_order_smart_card_price,
})
