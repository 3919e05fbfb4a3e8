import { amount, id, isNone, list, maybe, num, record, text, type Clean, type Shape } from '../../platform/clean'
import { formatTime, getDate, toFen, yuan } from '../../ui/format'
import { mealOrder } from './meal/mealOrder'
import defaultIcon from './meal/restaurant.svg?no-inline'

/*
 * Every channel passes its orders on in its supplier's own words. Here they become rows, one kind for each card.
 */

/** The state of the user's reward: 0 void, 1 awaiting settlement, 2 settled. */
const reward = { status: maybe(num), statusDesc: text, integral: text }
const common = { id, orderSn: text, price: amount }

const rebateRow = record({
  ...common,
  ...reward,
  payTime: text,
  updateTime: text,
  goods: list(record({ image: text, title: text })),
  // What the platform's goods page needs.
  goodsSign: text,
  skuIds: text,
  itemId: text,
  goodsId: text,
  commCode: text,
  mertCode: text,
  commodityStr: text,
  url: text,
})

const outsideMealRow = record({
  ...common,
  ...reward,
  payTime: text,
  /** 1 eaten in, 2 delivered. */
  type: num,
  userAdress: text,
  channelIcon: text,
  channelName: text,
  channelDetail: text,
  takeMealCode: text,
})

const phoneBillRow = record({
  ...common,
  orderStatus: maybe(num),
  statusDesc: text,
  investSn: text,
  createTime: text,
  orderTitle: text,
  orderImg: text,
  backPrice: amount,
  backStatusDesc: text,
})

const electricityRow = record({
  id,
  order_sn: text,
  add_time: num,
  status: text,
  /** The grid company: 0 the first, anything else the second. */
  type: num,
  faceprice: amount,
  price: amount,
  card_num: text,
  province: text,
  city: text,
  arrived_amount: amount,
  refund_amount: amount,
})

const cards = {
  rebate: rebateRow,
  outsideMeal: outsideMealRow,
  ownMeal: mealOrder,
  phoneBill: phoneBillRow,
  electricity: electricityRow,
}
type Card = keyof typeof cards
export type ItemOf<Kind extends Card> = Clean<(typeof cards)[Kind]>
export type ChannelOrderRow = { [Kind in Card]: { card: Kind; item: ItemOf<Kind> } }[Card]

const row = (card: Card, fields: object) => ({ card, item: cards[card](fields) }) as ChannelOrderRow

type Sent = Record<string, unknown>
const sent = record({}) as Shape<Sent>
const each = list(sent)

/** "2023.3.1 08:05:09"; nothing for a time that the record lacks. */
function format(time: unknown): string {
  if (!num(time)) return ''
  const { year, month, day } = getDate(num(time), true)
  return `${year}.${month}.${day} ${formatTime(num(time), 'h:m:s')}`
}

const rewardText = ({ user_status }: Sent) => ({ 0: '已失效', 1: '待结算' })[text(user_status)] ?? '已结算'
const rewardPoints = (one: Sent) => ({ 1: one.promotion_forecast_credit, 2: one.promotion_user })[text(one.user_status)]
const basics = (one: Sent) => ({ id: one.id, orderSn: one.order_sn, status: one.user_status })

const rebates: Record<string, ((one: Sent, goods: Sent[]) => object) | undefined> = {
  pdd: (one) => ({
    payTime: format(one.order_pay_time),
    goods: [{ image: one.goods_thumbnail_url, title: one.goods_name }],
    price: one.order_amount,
    goodsSign: one.goods_sku,
  }),
  jd: (one) => ({
    payTime: one.orderTime,
    goods: [{ title: one.skuName }],
    price: one.estimateCosPrice,
    skuIds: one.goods_sku,
  }),
  taobao: (one) => ({
    payTime: one.tk_paid_time,
    goods: [{ image: one.item_img, title: one.title }],
    price: one.alipay_total_price,
    itemId: one.goods_sku,
  }),
  kaola: (one, goods) => ({
    payTime: one.payTime,
    goods: goods.map(({ goodsName }) => ({ title: goodsName })),
    price: one.payAmount,
    goodsId: goods[0]?.goodsId,
  }),
  vip: (one, goods) => ({
    payTime: format(num(one.orderTime) / 1000),
    goods: goods.map(({ goodsThumb, goodsName }) => ({ image: goodsThumb, title: goodsName })),
    price: one.totalCost,
    goodsId: goods[0]?.goodsId,
  }),
  suning: (one) => ({
    payTime: one.orderSubmitTime,
    goods: [{ image: one.pictureUrl, title: one.productName }],
    price: one.payAmount,
    commCode: one.goodsNum,
    mertCode: one.sellerCode,
    commodityStr: `${text(one.goodsNum)}-${text(one.sellerCode)}`,
  }),
  mogu: (one, goods) => ({
    payTime: format(one.add_time),
    goods: goods.map(({ mainImg, name }) => ({ image: mainImg, title: name })),
    price: yuan(goods.reduce((sum, { price }) => sum + toFen(text(price)), 0)),
    url: goods[0]?.productUrl,
  }),
  douyin: (one) => ({
    payTime: format(one.pay_time),
    goods: [{ image: one.item_img, title: one.item_title }],
    price: one.pay_price,
  }),
}

function rebate(one: Sent, code: string): ChannelOrderRow | undefined {
  const own = rebates[code]?.(one, each(one.goods))
  if (own) {
    const integral = one.promotion_forecast_credit || 0
    const updateTime = format(one.update_time)
    return row('rebate', { ...basics(one), statusDesc: rewardText(one), updateTime, integral, ...own })
  }
  // A platform that came after this app can send finished rows.
  const meal = text(one.old) === '1' ? 'outsideMeal' : 'ownMeal'
  const card = ({ 1: 'rebate', 2: meal, 3: 'phoneBill' } as const)[num(one.showType)]
  return card && row(card, one)
}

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
  if (code === 'electric' && !isNone(one.card_num)) return row('electricity', one)
  if (channel_type === 1) return rebate(one, code)
  if (channel_type === 2) return code === 'meituan' ? meituan(one, icon) : meal(one)
  if (channel_type === 3) return telephoneBill(one)
  // Memberships (4) have no card.
  return channel_type === 5 ? travelling(one, icon) : undefined
}

export const rowsOf = (records: unknown, channel: Channel): ChannelOrderRow[] =>
  each(records).flatMap((one) => rowOf(one, channel) ?? [])
