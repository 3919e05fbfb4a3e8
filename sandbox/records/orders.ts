import { picture, records, type World } from '../kit'
import { heldCoupons, returnCoupon, spendCoupon, stateOf as couponState } from './coupons'
import { goods, goodsImage, type Goods } from './goods'
import { itemOf, takeStock } from './items'
import { daysAgo, fen, now, sum } from './money'
import { makePayable, nextId, stateOf, type NewPayable, type Payable } from './payables'
import { pointsLedger } from './points'
import { shopLogo, shopOf } from './shops'

/* Orders of goods, in fen, each of one shop. An order keeps its shop and goods as they were when it was made. */

export interface OrderShop {
  id: number
  name: string
  logo: string
  /** 1 a local merchant, 2 an online shop, 3 a bonded one. */
  shoptype: 1 | 2 | 3
  address: string
  latitude: string
  longitude: string
  mobile: string
  is_recuperate: 0 | 1
}

export interface OrderLine {
  id: number
  goods: number
  /** The specification's id, and its words. */
  item: number
  spec: string
  name: string
  image: string
  price: number
  num: number
  /** 0 not reviewed, 1 open for a follow-up, 2 complete. */
  reviewed: 0 | 1 | 2
  /** 0 none, 1 and 2 under way, 3 refunded. */
  refund: 0 | 1 | 2 | 3
}

export interface Order extends Payable {
  /** Orders submitted together share it, and can be paid as one "trade". */
  trade?: number
  seller: OrderShop
  lines: OrderLine[]
  /** 0 express, 1 pick-up, 2 same-city delivery, 3 used in the shop. */
  delivery: 0 | 1 | 2 | 3
  /** Goods that are codes to exchange. */
  isKaquan: boolean
  consignee: string
  mobile: string
  address: string
  remark: string
  shipping: number
  packaging?: number
  /** As the buyer chose it, such as "2026-3-14 12:30". */
  pickUpTime?: string
  /** Taken off by the VIP discount, the shop's coupon and the platform's. */
  memberDiscount: number
  couponDiscount: number
  platformDiscount: number
  /** Ids of the person's coupons that paying uses up. */
  coupons: number[]
  sentTime?: number
  partlySent?: boolean
  /** Received, or written off. */
  doneTime?: number
  deleted?: boolean
}

export type NewLine = Pick<OrderLine, 'goods' | 'name' | 'image' | 'price' | 'num'> & Partial<OrderLine>
export type NewOrder = Pick<NewPayable, 'person' | 'cash'> &
  Pick<Order, 'seller' | 'delivery'> &
  Partial<Omit<Order, 'lines'>> & { lines: NewLine[] }

/** A local merchant, or else the platform's own mall. */
export function sellerOf(world: World, id: number, bonded = false): OrderShop {
  const shop = shopOf(world, id)
  if (shop) {
    const { name, address, latitude, longitude, mobile, shoptype, is_recuperation: is_recuperate } = shop
    return { id, name, logo: shopLogo(world, shop), shoptype, address, latitude, longitude, mobile, is_recuperate }
  }
  const name = bonded ? 'Tovani保税仓' : 'Tovani商城'
  const logo = picture(world, 'logo:商城:shopping-bags', id)
  const nowhere = { address: '', latitude: '', longitude: '' }
  return { id, name, logo, shoptype: bonded ? 3 : 2, ...nowhere, mobile: '0571-87000000', is_recuperate: 0 }
}

export const lineOf = (world: World, item: Goods, num = 1): NewLine => ({
  goods: item.id,
  name: item.name,
  image: goodsImage(world, item),
  price: fen(item.promotion ?? item.price),
  num,
})

function makeOrder(world: World, { lines, ...fields }: NewOrder): Order {
  return {
    ...makePayable(world, { from: 'order', shop: fields.seller.id, ...fields }),
    isKaquan: false,
    consignee: '',
    mobile: '',
    address: '',
    remark: '',
    shipping: 0,
    memberDiscount: 0,
    couponDiscount: 0,
    platformDiscount: 0,
    coupons: [],
    ...fields,
    lines: lines.map((line) => ({ id: nextId(world), item: 0, spec: '', reviewed: 0, refund: 0, ...line })),
  }
}

export const goodsAmount = (lines: Pick<OrderLine, 'price' | 'num'>[]): number =>
  sum(lines, (line) => line.price * line.num)

export const receiver = { consignee: '林小满', mobile: '13800000001', address: '浙江省杭州市西湖区文三路138号 3幢502' }

/** The newest first. */
export const orders = records<Order[]>((world) => {
  const first: [name: string, days: number, reached: 'unpaid' | 'sent' | 'done'][] = [
    ['五常稻花香大米', 0, 'unpaid'],
    ['阿克苏冰糖心苹果', 1, 'sent'],
    ['每日坚果混合装', 2.2, 'sent'],
    ['明前西湖龙井', 9, 'done'],
  ]
  return first.map(([name, days, reached]) => {
    const item = goods(world).find((one) => one.name.startsWith(name))!
    const lines = [lineOf(world, item)]
    const createTime = daysAgo(days)
    const seller = sellerOf(world, item.shop)
    const cash = goodsAmount(lines)
    const order = makeOrder(world, { person: 10086, seller, delivery: 0, lines, cash, createTime, ...receiver })
    if (reached === 'unpaid') return order
    Object.assign(order, { state: 'paid', way: 'wechat', payTime: createTime + 40, sentTime: createTime + 7 * 3600 })
    return reached === 'done' ? Object.assign(order, { doneTime: daysAgo(days - 2) }) : order
  })
})

/** Books an unpaid order. Its cards, points, coupons and stock move when it is paid. */
export function bookOrder(world: World, fields: NewOrder): Order {
  const order = makeOrder(world, fields)
  const coupons = heldCoupons(world).filter(({ id }) => order.coupons.includes(id))
  const items = order.lines.flatMap(({ item: id, num }) => {
    const item = itemOf(world, id)
    return item ? { item, num } : []
  })
  order.obstacle = () => {
    if (coupons.some((held) => couponState(held) !== 'valid')) return '优惠券已使用或已过期，请重新下单'
    return items.some(({ item, num }) => item.stock < num) ? '商品库存不足' : fields.obstacle?.()
  }
  order.onPaid = () => {
    coupons.forEach(spendCoupon)
    for (const { item, num } of items) takeStock(item, num)
    fields.onPaid?.()
  }
  order.onRefunded = () => {
    coupons.forEach(returnCoupon)
    for (const { item, num } of items) takeStock(item, -num)
    fields.onRefunded?.()
  }
  orders(world).unshift(order)
  return order
}

/** Books what one checkout has submitted, and answers with what the cashier is opened for. */
export function submitOrders(world: World, list: NewOrder[]): { order_id: number; type: 'order' | 'trade' } {
  const trade = list.length > 1 ? nextId(world) : undefined
  const booked = list.map((fields) => bookOrder(world, { ...fields, trade }))
  return trade ? { order_id: trade, type: 'trade' } : { order_id: booked[0]!.id, type: 'order' }
}

export const ordersOf = (world: World, person: number): Order[] =>
  orders(world).filter((order) => order.person === person && !order.deleted)

/** 0 unpaid, 1 to be sent, picked up or used, 2 on its way, 3 done, 4 closed, 5 partly sent. */
export function orderStatus(order: Order): 0 | 1 | 2 | 3 | 4 | 5 {
  const state = stateOf(order)
  if (state !== 'paid') return state === 'unpaid' ? 0 : 4
  if (order.doneTime) return 3
  if (order.sentTime) return order.partlySent ? 5 : 2
  return 1
}

/** False when it doesn't wait to be sent. */
export function sendOrder(order: Order): boolean {
  if (![1, 5].includes(orderStatus(order)) || order.delivery % 2) return false
  Object.assign(order, { sentTime: now(), partlySent: false })
  return true
}

/** Received or written off: its points are credited. False when it isn't paid, or done already. */
export function finishOrder(world: World, order: Order): boolean {
  if (order.state !== 'paid' || order.doneTime) return false
  order.doneTime = now()
  for (const row of pointsLedger(world)) if (row.orderId === order.id) row.pending = false
  return true
}

/** How many of a person's orders wait in each way. */
export function orderCounts(world: World, person: number): Record<string, number> {
  const count = (takes: (order: Order, status: number) => boolean) =>
    ordersOf(world, person).filter((order) => takes(order, orderStatus(order))).length
  return {
    待付款: count((_, status) => status === 0),
    待发货: count((order, status) => status === 5 || (status === 1 && order.delivery % 2 === 0)),
    待收货: count((_, status) => status === 2),
    待使用: count((order, status) => status === 1 && order.delivery % 2 === 1),
    待评价: count((order, status) => status === 3 && order.lines.some((line) => !line.reviewed)),
    '退款/售后': count((order) => order.lines.some((line) => line.refund === 1 || line.refund === 2)),
  }
}
