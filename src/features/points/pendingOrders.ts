import { amount, id, list, num, points, record, text, type Shape } from '../../platform/clean'
import { formatTime, getDate, toFen, yuan } from '../../ui/format'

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

type Fields = Record<string, unknown>
const fields = record({}) as Shape<Fields>
const first = (goods: unknown): Fields => list(fields)(goods)[0] ?? {}

/** "2024/3/5 09:07" */
function timeText(seconds: number): string {
  if (!seconds) return '-'
  const { year, month, day } = getDate(seconds, true)
  return `${year}/${month}/${day} ${formatTime(seconds, 'h:m')}`
}

type Reader = (order: Fields) => [payTime: unknown, image: unknown, title: unknown, price: unknown]

const partner: Reader = (order) => [order.pay_time || '-', '', order.order_title, order.pay_price]

const outside = new Map<string, Reader>(
  Object.entries<Reader>({
    pdd: (order) => [
      timeText(num(order.order_pay_time)),
      order.goods_thumbnail_url,
      order.goods_name,
      order.order_amount,
    ],
    jd: (order) => [order.orderTime, '', order.skuName, order.estimateCosPrice],
    taobao: (order) => [order.tk_paid_time, order.item_img, order.title, order.alipay_total_price],
    kaola: (order) => [order.payTime, '', first(order.goods).goodsName, order.payAmount],
    vip: ({ orderTime, goods, totalCost }) => [
      timeText(num(orderTime) / 1000),
      first(goods).goodsThumb,
      first(goods).goodsName,
      totalCost,
    ],
    suning: (order) => [order.orderSubmitTime, order.pictureUrl, order.productName, order.payAmount],
    mogu({ add_time, goods }) {
      const total = list(record({ price: amount }))(goods).reduce((sum, { price }) => sum + toFen(price), 0)
      return [timeText(num(add_time)), first(goods).mainImg, first(goods).name, yuan(total)]
    },
    jtk47: partner,
    jtk42: partner,
    jtk52: partner,
  }),
)

const ownOrder = record({
  id,
  pay_time: num,
  total_amount: amount,
  give_credit: points,
  shop: record({ name: text }),
  order_goods: list(record({ image: text, goods_name: text })),
})

export const pendingOrder =
  (channel: string): Shape<PendingOrder> =>
  (value) => {
    const read = outside.get(channel)
    if (read) {
      const order = fields(value)
      const [payTime, image, title, price] = read(order)
      const integral = points(order.promotion_forecast_credit)
      return { payTime: text(payTime), image: text(image), title: text(title), price: amount(price), integral }
    }
    const { id, pay_time, total_amount, give_credit, shop, order_goods } = ownOrder(value)
    const { image = '', goods_name = '' } = order_goods[0] ?? {}
    const title = channel === 'vorlixs_x' || channel === 'vorlixs_d' ? `${shop.name} | ${goods_name}` : goods_name
    const payTime = timeText(pay_time)
    return { id, payTime, image, title, price: total_amount, integral: give_credit, storeName: shop.name }
  }
