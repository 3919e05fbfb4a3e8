/*
 * Maps a channel's order records to rows for the cards. The channel's type, and for some its code,
 * picks a mapper; that renames the supplier's fields and hands them to row(), which shapes them
 * for one card. Records that no card fits are dropped, so the result can be shorter than the
 * input.
 */
import { platformOf } from '../../domain/channel/outside'
import { isNone, num, text } from '../../platform/clean'
import defaultIcon from './meal/restaurant.svg?no-inline'
import { basics, each, format, rewardPoints, rewardText, row, type ChannelOrderRow, type Sent } from './rowShapes'

/*
 * Every channel passes its orders on in its supplier's own words. Here they become rows, one kind for each card.
 */

/** Goods that were bought on an outside platform. */
function rebate(one: Sent, code: string): ChannelOrderRow | undefined {
  const order = platformOf(code)?.orders.read(one)
  if (order) {
    // A number is a time in seconds and gets formatted; text is already written out by the
    // supplier.
    const payTime = typeof order.payTime === 'number' ? format(order.payTime) : order.payTime
    const integral = one.promotion_forecast_credit || 0
    const updateTime = format(one.update_time)
    // The formatted payTime must follow the spread of order, or the raw one would overwrite it.
    return row('rebate', { ...basics(one), statusDesc: rewardText(one), updateTime, integral, ...order, payTime })
  }
  // A platform that came after this app can send finished rows.
  const meal = text(one.old) === '1' ? 'outsideMeal' : 'ownMeal'
  const card = ({ 1: 'rebate', 2: meal, 3: 'phoneBill' } as const)[num(one.showType)]
  return card && row(card, one)
}

/**
 * The channel's icon is used, not one from the record. The points depend on the reward's state: a
 * void order has none, so the card's field stays blank.
 */
const meituan = (one: Sent, channelIcon: string) =>
  row('outsideMeal', {
    ...basics(one),
    payTime: format(one.paytime),
    statusDesc: rewardText(one),
    channelIcon,
    channelName: one.smstitle,
    price: one.payprice,
    integral: rewardPoints(one),
  })

/** `old` is "0" on the platform's own orders; a meal platform's have another value in their earlier form, or none. */
function meal(one: Sent): ChannelOrderRow {
  if (text(one.old) === '0') return row('ownMeal', one)
  const shared = {
    ...basics(one),
    payTime: one.order_time,
    userAdress: one.restaurant_address,
    statusDesc: one.order_status_name,
  }
  // In this form the order number is in order_no, which replaces the one that basics() put into
  // shared.
  if (isNone(one.old)) {
    return row('outsideMeal', {
      ...shared,
      type: one.type,
      orderSn: one.order_no,
      channelIcon: one.channel_icon || defaultIcon,
      channelName: one.local_name,
      channelDetail: one.product_detail,
      takeMealCode: one.take_meal_code,
      price: one.settle_price,
      integral: rewardPoints(one),
    })
  }
  // The earlier form names its first goods as the detail, which is blank for an order without
  // goods. Whatever isn't EAT_IN counts as delivered.
  return row('outsideMeal', {
    ...shared,
    type: one.eat_type === 'EAT_IN' ? 1 : 2,
    channelIcon: one.channel_icon,
    channelName: one.old_local_name,
    channelDetail: each(one.orderGoods)[0]?.product_name,
    takeMealCode: one.code,
    price: one.settle_amount,
    integral: one.give_credit,
  })
}

const travelling = (one: Sent, channelIcon: string) =>
  row('outsideMeal', {
    ...basics(one),
    payTime: one.pay_time,
    statusDesc: one.status_desc,
    channelIcon,
    channelName: one.act_name,
    price: one.pay_price,
    integral: one.promotion_forecast_credit || 0,
  })

/**
 * Keyed by the state as text, so that -1 can be looked up as well; a state not listed leaves the
 * description blank.
 */
const phoneBillStates: Record<string, string> = {
  0: '待付款',
  1: '已付款',
  2: '待结算',
  3: '已结算',
  4: '退款中',
  5: '已退款',
  6: '部分退款中',
  7: '已部分退款',
  '-1': '已取消',
}

/**
 * Only states 5, 6 and 7 have a refund text. State 6, for one, reads 部分退款中 as the order's state
 * and 待退款 as the refund's.
 */
const telephoneBill = (one: Sent) =>
  row('phoneBill', {
    ...basics(one),
    investSn: one.mobile,
    createTime: format(one.add_time),
    orderStatus: one.order_status,
    statusDesc: phoneBillStates[text(one.order_status)],
    price: one.price,
    backPrice: one.return_price,
    backStatusDesc: { 5: '已退款', 6: '待退款', 7: '已退款' }[num(one.order_status)],
    orderTitle: one.pro_name,
    orderImg: one.pro_img,
  })

interface Channel {
  channel_code: string
  channel_icon: string
  channel_type: number
}

function rowOf(one: Sent, { channel_code: code, channel_icon: icon, channel_type }: Channel) {
  // Comes before the channel types, because the code and a card number decide here. An electric
  // record without card_num goes on by its type.
  if (code === 'electric' && !isNone(one.card_num)) return row('electricity', one)
  if (channel_type === 1) return rebate(one, code)
  if (channel_type === 2) return code === 'meituan' ? meituan(one, icon) : meal(one)
  if (channel_type === 3) return telephoneBill(one)
  // Memberships (4) have no card.
  return channel_type === 5 ? travelling(one, icon) : undefined
}

/**
 * An undefined row becomes an empty array, which flatMap removes.
 */
export const rowsOf = (records: unknown, channel: Channel): ChannelOrderRow[] =>
  each(records).flatMap((one) => rowOf(one, channel) ?? [])
