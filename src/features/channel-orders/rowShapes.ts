import { amount, id, list, maybe, num, orZero, record, text, type Clean, type Shape } from '../../platform/clean'
import { formatTime } from '../../ui/format'
import { mealOrder } from './meal/mealOrder'

/* The kinds of rows, one for each card, and what all suppliers' orders have in common. */

/** The state of the user's reward: 0 void, 1 awaiting settlement, 2 settled. */
const reward = { status: maybe(num), statusDesc: text, integral: text }
const common = { id, orderSn: text, price: amount }

const rebateRow = record({
  ...common,
  ...reward,
  payTime: text,
  updateTime: text,
  goods: list(record({ image: text, title: text })),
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
  backPrice: orZero(amount),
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
  arrived_amount: orZero(amount),
  refund_amount: orZero(amount),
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

export const row = (card: Card, fields: object) => ({ card, item: cards[card](fields) }) as ChannelOrderRow

export type Sent = Record<string, unknown>
const sent = record({}) as Shape<Sent>
export const each = list(sent)

/** "2023-03-01 08:05:09", as suppliers write it themselves; nothing for a time that the record lacks. */
export const format = (time: unknown): string => (num(time) ? formatTime(num(time), 'Y-M-D h:m:s') : '')

export const rewardText = ({ user_status }: Sent) => ({ 0: '已失效', 1: '待结算' })[text(user_status)] ?? '已结算'
export const rewardPoints = (one: Sent) =>
  ({ 1: one.promotion_forecast_credit, 2: one.promotion_user })[text(one.user_status)]
export const basics = (one: Sent) => ({ id: one.id, orderSn: one.order_sn, status: one.user_status })
