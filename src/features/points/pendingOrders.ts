/*
 * Turns one raw pending order of a given channel into a `PendingOrder`. The reader takes the
 * points first, in the same way for all channels, then tries three forms in turn: the flat one of
 * the partners, the one an outside platform reads, and last the form with a shop and goods.
 */
import { platformOf } from '../../domain/channel/outside'
import { amount, id, list, maybe, num, pointsOrZero, record, text, type Shape } from '../../platform/clean'
import { formatTime, getDate } from '../../ui/format'

/* Each channel tells of its orders in a form of its own. */

export interface PendingOrder {
  payTime: string
  /** Of its first goods. */
  image: string
  title: string
  price: string
  integral: string
  /** Of the platform's own orders. */
  id?: string
  storeName?: string
}

/** "2024/3/5 09:07" */
function timeText(seconds: number): string {
  // Zero means that no time is known; without this line it would be formatted as a date.
  if (!seconds) return '-'
  const { year, month, day } = getDate(seconds, true)
  return `${year}/${month}/${day} ${formatTime(seconds, 'h:m')}`
}

const partners = ['jtk47', 'jtk42', 'jtk52']
const partnerOrder = record({ pay_time: text, order_title: text, pay_price: amount })

const ownOrder = record({
  id,
  pay_time: num,
  total_amount: amount,
  give_credit: pointsOrZero,
  shop: record({ name: text }),
  order_goods: list(record({ image: text, goods_name: text })),
})

const forecast = record({ promotion_forecast_credit: pointsOrZero, order_goods: maybe(list(text)) })

export const pendingOrder =
  (channel: string): Shape<PendingOrder> =>
  (value) => {
    // `order_goods` is only probed here: its presence later rules out the outside form.
    const { promotion_forecast_credit: integral, order_goods: ownGoods } = forecast(value)
    if (partners.includes(channel)) {
      const { pay_time, order_title: title, pay_price: price } = partnerOrder(value)
      return { payTime: pay_time || '-', image: '', title, price, integral }
    }
    // The platform can pass an outside order on in the form of its own.
    const outside = ownGoods ? undefined : platformOf(channel)?.orders.read(value)
    // Undefined both when the order has goods of its own and when the channel has no outside
    // platform, so both go on to the own form.
    if (outside) {
      const { payTime, goods, price } = outside
      const { image = '', title = '' } = goods[0] ?? {}
      return { payTime: typeof payTime === 'number' ? timeText(payTime) : payTime, image, title, price, integral }
    }
    const { id, pay_time, total_amount, give_credit, shop, order_goods } = ownOrder(value)
    const { image = '', goods_name = '' } = order_goods[0] ?? {}
    // For `vorlixs_x`, the shop 茶铺 and the goods 龙井 give "茶铺 | 龙井"; other channels show 龙井 alone.
    const title = channel === 'vorlixs_x' || channel === 'vorlixs_d' ? `${shop.name} | ${goods_name}` : goods_name
    const payTime = timeText(pay_time)
    return { id, payTime, image, title, price: total_amount, integral: give_credit, storeName: shop.name }
  }
