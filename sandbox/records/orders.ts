import { picture, records, type World } from '../kit'
import { caseOfLine, isRunning, openCase, stepCase, unusedCodes, type AfterSale } from './afterSales'
import { heldCoupons, returnCoupon, spendCoupon, stateOf as couponState } from './coupons'
import { firstOrders, type FirstOrder } from './firstOrders'
import { goods, goodsImage, goodsOf, type Goods } from './goods'
import { itemOf, itemsOf, takeStock } from './items'
import { clockText, daysAgo, fen, now, sum } from './money'
import { isRecuperationGoods, isVoucherGoods, shopSummary } from './onlineShops'
import { makePayable, nextId, stateOf, type NewPayable, type Payable } from './payables'
import { bookPoints, pointsLedger } from './points'
import { reviewsOf, type Review } from './reviews'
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
  /** Which item of the goods, and its words. */
  item: number
  spec: string
  name: string
  image: string
  price: number
  num: number
  /** 0 not reviewed, 1 open for a follow-up, 2 complete. */
  reviewed: 0 | 1 | 2
  review?: Review
}

/** Shown at the till for one piece of a line. */
export interface OrderCode {
  id: number
  text: string
  line: OrderLine
  used: boolean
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
  /** Only of an order that is used in the shop. */
  codes: OrderCode[]
  /** The newest first. */
  cases: AfterSale[]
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

const codeText = (id: number) => String(731_000_000_000 + id * 104_729)

/** The pick-up code, or the one code for all of an order's codes. */
export const ownCode = (order: Order): string => codeText(order.id)

function codesOf(world: World, line: OrderLine): OrderCode[] {
  const ids = Array.from({ length: line.num }, () => nextId(world))
  return ids.map((id) => ({ id, text: codeText(id), line, used: false }))
}

function makeOrder(world: World, fields: NewOrder): Order {
  const lines = fields.lines.map((line): OrderLine => ({ id: nextId(world), item: 0, spec: '', reviewed: 0, ...line }))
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
    lines,
    codes: fields.delivery === 3 ? lines.flatMap((line) => codesOf(world, line)) : [],
    cases: [],
  }
}

export const goodsAmount = (lines: Pick<OrderLine, 'price' | 'num'>[]): number =>
  sum(lines, (line) => line.price * line.num)

export const receiver = { consignee: '林小满', mobile: '13800000001', address: '浙江省杭州市西湖区文三路138号 3幢502' }

/** An order's fields for so many pieces of some goods, all of one shop, paid in cash. */
export function orderFor(world: World, bought: [item: Goods, num: number][], delivery: Order['delivery']): NewOrder {
  const [first] = bought[0]!
  const lines = bought.map(([one, num]) => {
    const { id, spec_value_str, price } = itemsOf(world, one)[0]!
    return { ...lineOf(world, one, num), item: id, spec: spec_value_str, price: fen(price) }
  })
  const { name, logo } = shopSummary(world, first.shop)
  const seller = { ...sellerOf(world, first.shop), name, logo }
  const isKaquan = isVoucherGoods(world, first)
  const pickUpTime = delivery === 1 ? clockText(now() + 3600).slice(0, 16) : undefined
  return { person: 10086, seller, delivery, pickUpTime, isKaquan, lines, cash: goodsAmount(lines), ...receiver }
}

const ownReviews = [
  { stars: 2, comment: '用了两天不太顺手，和想的不一样，已经寄回去了。' },
  { stars: 3, comment: '做工还可以，就是不太合适，已经申请退货了。' },
  { stars: 4, comment: '质感不错，颜色比图片深一点。商家同意退货很爽快。' },
]

function firstOrder(world: World, { days, goods: names, reached, delivery, refund }: FirstOrder): Order {
  const named = (name: string) =>
    goodsOf(world, name) ??
    goods(world).find((one) => (name === 'stay' ? isRecuperationGoods(world, one) : one.name.startsWith(name)))!
  const bought = names.split(' ').map((entry): [Goods, number] => {
    const [name = '', num = 1] = entry.split('*')
    return [named(name), Number(num)]
  })
  const createTime = daysAgo(days)
  const after = (hours: number) => createTime + Math.round(hours * 3600)
  const pickUpTime = delivery === 1 ? clockText(after(24)).slice(0, 16) : undefined
  const order = makeOrder(world, { ...orderFor(world, bought, delivery ?? 0), createTime, pickUpTime })
  if (reached === 'unpaid' || reached === 'cancelled') return order

  Object.assign(order, { state: 'paid', way: 'wechat', payTime: after(0.01), partlySent: reached === 'partly' })
  if (reached !== 'paid') order.sentTime = after(delivery ? 0.2 : 7)
  if (reached === 'done' || reached === 'reviewed') order.doneTime = after(delivery ? 1 : 48)
  if (!order.doneTime && !refund) {
    const points = (order.givesPoints = sum(bought, ([one, num]) => one.points * num))
    const row = { person: order.person, source: 1, shop: order.shop, orderId: order.id, time: after(0.01) } as const
    bookPoints(world, { ...row, points, msg: '消费赠送积分', pending: true })
  }
  const line = order.lines[0]!
  if (reached === 'reviewed') {
    const author = { person: order.person, nickname: '小满', avatar: picture(world, 'avatar', order.person) }
    const said = { ...ownReviews[Math.round(days * 2) % ownReviews.length]!, image: [line.image] }
    line.review = { id: line.id, goods_id: line.goods, time: after(49), spec: line.spec, ...author, ...said }
    line.reviewed = 1
    const all = reviewsOf(world, bought[0]![0])
    all.push(line.review)
    all.sort((a, b) => b.time - a.time)
  }
  if (refund) {
    const asked = order.doneTime ? 50 : 1
    const request = { line: order.sentTime ? line : undefined, returns: !!refund.returns, reason: '不想要了' }
    const one = openCase(world, order, request, after(asked))
    refund.steps.forEach((step, at) => {
      const time = after(asked + 3 + at * 14)
      if (step === 'send') one.parcel = { courier: '中通快递', number: `ZT7730${one.id}2618`, time }
      stepCase(world, order, one, step, time)
    })
  }
  return order
}

/** The newest first. */
export const orders = records<Order[]>((world) => firstOrders.map((first) => firstOrder(world, first)))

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
export function sendOrder(order: Order, partly = false): boolean {
  if (![1, 5].includes(orderStatus(order)) || order.delivery % 2) return false
  Object.assign(order, { sentTime: now(), partlySent: partly && order.lines.length > 1 })
  return true
}

/** Received or written off: its points are credited. False when it isn't paid, or done already. */
export function finishOrder(world: World, order: Order): boolean {
  if (order.state !== 'paid' || order.doneTime) return false
  order.doneTime = now()
  for (const code of unusedCodes(order)) code.used = true
  for (const row of pointsLedger(world)) if (row.orderId === order.id) row.pending = false
  return true
}

export const awaitsReview = (order: Order): boolean =>
  orderStatus(order) === 3 && order.lines.some((line) => !line.reviewed && caseOfLine(order, line)?.status !== 6)

/** Which orders each tab of the order list holds. */
export const orderKinds: Record<string, (order: Order) => boolean> = {
  all: () => true,
  pay: (order) => orderStatus(order) === 0,
  shipping: (order) => [1, 5].includes(orderStatus(order)) && order.delivery % 2 === 0,
  delivery: (order) => orderStatus(order) === 2,
  is_use: (order) => orderStatus(order) === 1 && order.delivery % 2 === 1,
}

/** How many of a person's orders wait in each way. */
export function orderCounts(world: World, person: number): Record<string, number> {
  const count = (takes: (order: Order) => boolean) => ordersOf(world, person).filter(takes).length
  return {
    待付款: count(orderKinds.pay!),
    待发货: count(orderKinds.shipping!),
    待收货: count(orderKinds.delivery!),
    待使用: count(orderKinds.is_use!),
    待评价: count(awaitsReview),
    '退款/售后': count((order) => order.cases.some(isRunning)),
  }
}
