/*
 * Reshapes a stored order into the fields that the app expects, with fen as yuan texts. orderHead
 * is the common base; orderRow and orderDetail spread it first and then replace its order_goods
 * with lines that also carry their after-sales state. That state is looked up afresh from the
 * order's cases each time, and its numbers differ between lines, codes and whole orders.
 */
import { barPicture, qrPicture } from '../draw/codes'
import type { World } from '../kit'
import { caseOfCode, caseOfLine, caseOfOrder, isRunning, liveCases, moneyOf } from './afterSales'
import { cards } from './cards'
import { clockText, day, now, sum, yuanText } from './money'
import { goodsAmount, orderStatus, ownCode, type Order, type OrderCode, type OrderLine } from './orders'
import { cardPart, payWays } from './payables'

/* One stored order, as the lists and the detail each tell it. */

export const lineRow = (line: OrderLine) => ({
  id: line.id,
  goods_id: line.goods,
  item_id: line.item,
  image: line.image,
  goods_name: line.name,
  spec_value: line.spec,
  goods_price: yuanText(line.price),
  goods_num: line.num,
  is_comment: line.reviewed,
})

/** What every list tells of an order. */
export const orderHead = (order: Order) => ({
  id: order.id,
  shop: order.seller,
  is_recuperate: order.seller.is_recuperate,
  delivery_type: order.delivery,
  distribution_type: order.delivery,
  order_status: orderStatus(order),
  order_amount: yuanText(moneyOf(order)),
  order_goods: order.lines.map(lineRow),
})

/**
 * Drops to 0 as soon as the order is no longer unpaid, so a paid or closed order shows no
 * countdown.
 */
const secondsToPay = (order: Order) => (orderStatus(order) === 0 ? order.cancelTime - now() : 0)

/**
 * Gives 0 without a case, 1 while one is running and 3 once it has ended; id 0 likewise means no
 * case.
 */
function refundOf(order: Order, line: OrderLine) {
  const one = caseOfLine(order, line)
  return { id: one?.id ?? 0, refund_status: one ? (isRunning(one) ? 1 : 3) : 0 }
}

export function orderRow(order: Order) {
  const cases = liveCases(order)
  // aftersale_status is 1 if at least one live case is running, 2 if all have ended and 0 if there
  // are none.
  return {
    ...orderHead(order),
    goods_count: sum(order.lines, (line) => line.num),
    order_countdown: secondsToPay(order),
    aftersale_status: cases.length ? (cases.some(isRunning) ? 1 : 2) : 0,
    aftersale_count: cases.length,
    aftersale_id: cases[0]?.id ?? '',
    order_goods: order.lines.map((line) => {
      const { id, refund_status } = refundOf(order, line)
      // after_status tells the same on a shorter scale: 0 and 1 stay, and 3 becomes 2.
      return { ...lineRow(line), refund_status, after_id: id, after_status: Math.min(2, refund_status) }
    }),
  }
}

/**
 * The same three keys serve the order's own code and each single code, so renaming one changes
 * both places.
 */
const codePictures = (world: World, text: string) => ({
  officcode: text,
  officcode_qrcode: qrPicture(world, text),
  officcode_barcode: barPicture(world, text),
})

/**
 * A used code stays 1 even when the order is refunded; an unused one then turns to -1. An ended
 * case counts as 2 here, not 3 as for a line. lasttime is in Unix seconds, 90 days after the order
 * was made, and not a time text like the detail's others.
 */
function codeRow(world: World, order: Order, code: OrderCode) {
  const one = caseOfCode(order, code)
  return {
    ...codePictures(world, code.text),
    offcode_id: code.id,
    status: code.used ? 1 : order.state === 'refunded' ? -1 : 0,
    refund_status: one ? (isRunning(one) ? 1 : 2) : 0,
    AfterSaleinfo_id: one?.id ?? 0,
    lasttime: order.isKaquan ? order.createTime + 90 * day : '',
    api_order_sn: order.isKaquan ? `KQ${order.sn}` : '',
    type: 1,
  }
}

/**
 * The order's own code is added only once paid, and only for the odd deliveries, pick-up (1) and
 * use in the shop (3); otherwise those keys are absent altogether. card_name needs every card that
 * paid to be still in the world's list, as a missing one would throw. total_amount is the cash
 * part, while order_amount comes from moneyOf.
 */
export function orderDetail(world: World, order: Order) {
  const status = orderStatus(order)
  const whole = caseOfOrder(order)
  return {
    ...orderHead(order),
    order_sn: order.sn,
    is_kaquan: Number(order.isKaquan),
    cancelTime_order: secondsToPay(order),
    consignee: order.consignee,
    mobile: order.mobile,
    delivery_address: order.address,
    delivery_time: order.pickUpTime ?? '',
    shop_id: order.shop,
    order_goods: order.lines.map((line) => {
      const { id, refund_status } = refundOf(order, line)
      // Offered on a line without a case once something was sent or the order is done. A paid
      // order still waiting (1) gets 0 on its lines.
      const refund_btn = Number(!id && [2, 3, 5].includes(status))
      return { ...lineRow(line), refund_status, refund_btn, AfterSaleinfo_id: id }
    }),
    ...(order.payTime && order.delivery % 2 ? codePictures(world, ownCode(order)) : {}),
    officcode_list: order.payTime ? order.codes.map((code) => codeRow(world, order, code)) : [],
    aftersale_id: whole?.id ?? 0,
    aftersale_status: Number(whole?.status === 6),
    goods_price: yuanText(goodsAmount(order.lines)),
    packaging_fee: yuanText(order.packaging ?? 0),
    shipping_price: yuanText(order.shipping),
    member_amount: yuanText(order.memberDiscount),
    discount_amount: yuanText(order.couponDiscount),
    platform_coupon_price: yuanText(order.platformDiscount),
    credit_discount_amount: yuanText(order.pointsAmount),
    card_name: order.cards.map((part) => cards(world).find(({ id }) => id === part.id)!.name).join('、'),
    card_amount: yuanText(cardPart(order)),
    smart_card_amount: yuanText(order.smartCard),
    total_amount: yuanText(order.cash),
    give_credit: order.givesPoints,
    user_remark: order.remark,
    pay_way: order.way ? payWays[order.way] : '',
    create_time: clockText(order.createTime),
    pay_time: clockText(order.payTime),
    shipping_time: clockText(order.sentTime),
    confirm_take_time: clockText(order.doneTime),
  }
}
