import { records, type Person, type World } from '../kit'
import { cardsOf, type Card } from './cards'
import { appliesAt, heldBy, returnCoupon, spendCoupon, type HeldCoupon } from './coupons'
import { day, daysAgo, fen } from './money'
import { bookPayable, makePayable, stateOf, type Payable } from './payables'
import { people } from './people'
import { pointsOf } from './points'
import { smartAccountsFor, type SmartAccount } from './pricing'
import { shopOf, shops, type Shop } from './shops'

/* Payments at a merchant's printed code, in fen: what they cost, and what becomes of them. */

export interface ScanOrder extends Payable {
  amount: number
  coupon: number
  platform: number
  payMethods: string[]
  /** Where the merchant has to scan the paid order. */
  writeOff?: { done: boolean; code?: string; codeEnds?: number }
}

export const lianLianIdOf = (shop: Shop): string => `4020260${shop.id}`
export const payeeOf = (world: World, lianLianId: unknown): Shop | undefined =>
  shops(world).find((shop) => lianLianIdOf(shop) === lianLianId)

export const shopNamed = (world: World, name: string): Shop => shops(world).find((shop) => shop.name.startsWith(name))!
export const writesOff = (shop: Shop): boolean => /^(湖畔小笼馆|清波茶事)/.test(shop.name)

export const couponsAt = (world: World, person: Person, shop: Shop): HeldCoupon[] =>
  heldBy(world, person, 'valid').filter(({ coupon }) => !coupon.data_type && appliesAt(world, coupon, shop.id))

/** Empty ones too. */
export const cardsFor = (world: World, person: Person, shop: Shop): Card[] =>
  cardsOf(world, person.id).filter((card) => card.status === 1 && card.shops.includes(shop.id))

export const takesSmartCards = (shop: Shop): boolean => shop.category === 1

export const accountsFor = (world: World, person: Person, shop: Shop, amount = Infinity): SmartAccount[] =>
  (takesSmartCards(shop) ? smartAccountsFor(world, person, []) : []).map((account) =>
    account.advanceFunded && amount < 2000
      ? { ...account, refusal: '单笔满20元可用，不能与会员卡同时使用。' }
      : account,
  )

/** A platform coupon's threshold counts what the shop's coupon has left. */
export const reaches = (held: HeldCoupon, amount: number, after?: HeldCoupon): boolean =>
  fen(held.coupon.condition_money) <= amount - fen(after?.coupon.money ?? 0)

/** Ids; "best" leaves the choice to the service. */
export interface ScanWishes {
  coupon?: unknown
  platform?: unknown
  card?: unknown
  account?: unknown
  points?: boolean
}

export function priceScan(world: World, person: Person, shop: Shop, amount: number, wishes: ScanWishes) {
  const wished = <T extends { id: number }>(offered: T[], wish: unknown) =>
    offered.find(({ id }) => wish === 'best' || id === Number(wish))
  let left = amount
  const take = (most: number) => {
    const taken = Math.min(most, left)
    left -= taken
    return taken
  }

  const held = couponsAt(world, person, shop).sort((a, b) => b.coupon.money - a.coupon.money)
  const usedCoupon = wished(
    held.filter((one) => one.coupon.shop_id && reaches(one, amount)),
    wishes.coupon,
  )
  const usedPlatform = wished(
    held.filter((one) => !one.coupon.shop_id && reaches(one, amount, usedCoupon)),
    wishes.platform,
  )
  const account = wished(
    accountsFor(world, person, shop, amount).filter(({ refusal }) => !refusal),
    wishes.account,
  )
  const cards = account?.advanceFunded ? [] : cardsFor(world, person, shop).filter(({ balance }) => balance)
  const usedCard = wished(cards, wishes.card)

  const coupon = take(fen(usedCoupon?.coupon.money ?? 0))
  const platform = take(fen(usedPlatform?.coupon.money ?? 0))
  // Points pay a tenth at most.
  const points = take(wishes.points ? Math.min(pointsOf(world, person.id), Math.floor(left / 10)) : 0)
  const smartCard = take(account?.balance ?? 0)
  const card = take(usedCard?.balance ?? 0)
  const givesPoints = Math.floor((left * shop.give_credit_growth) / 100)
  const used = { usedCoupon, usedPlatform, account, usedCard: card ? usedCard : undefined }
  return { ...used, amount, coupon, platform, points, smartCard, card, cash: left, givesPoints }
}
export type ScanPrice = ReturnType<typeof priceScan>

/** The newest first. 小满 has paid here and there for half a year. */
export const scanOrders = records<ScanOrder[]>((world) => {
  const haunts = ['南宋胡记', '龙井人家', '吴山酥油饼', '湖畔小笼馆', '南山画廊咖啡', '江边蟹煲', '一剪春']
  const days = [...Array.from({ length: 26 }, (_, at) => Math.ceil(1 + at * 1.37)), 66, 71, 80, 150, 163, 171]
  return days.map((ago, at) => {
    const shop = shopNamed(world, haunts[at % haunts.length]!)
    const amount = 1200 + ((at * 3730) % 14_000)
    const platform = at % 4 === 1 ? 300 : 0
    const person = people(world)[0]!.id
    // Between 11 and 20 o'clock in China.
    const createTime = daysAgo(ago) - (daysAgo(ago) % day) + 3 * 3600 + ((at * 7919) % 32_400)
    const fields = { from: 'aggregatePay', id: 5001 + at, person, shop: shop.id, cash: amount - platform, createTime }
    const state = at % 11 === 5 ? 'refunded' : 'paid'
    const writeOff = writesOff(shop) ? { done: state === 'paid' } : undefined
    const paid = makePayable(world, { ...fields, state, payTime: createTime, way: 'wechat' })
    return { ...paid, amount, coupon: 0, platform, payMethods: ['WECHAT_WXA'], writeOff }
  })
})

export function bookScanOrder(world: World, person: Person, shop: Shop, price: ScanPrice, payMethods: string[]) {
  const { amount, coupon, platform, points, smartCard, cash, givesPoints, usedCard } = price
  const held = [price.usedCoupon, price.usedPlatform].filter((one) => one !== undefined)
  const payable = bookPayable(world, {
    from: 'aggregatePay',
    person: person.id,
    shop: shop.id,
    cash,
    cards: usedCard ? [{ id: usedCard.id, amount: price.card }] : [],
    smartCard,
    points,
    pointsAmount: points,
    givesPoints,
    obstacle: () => (held.some((one) => one.used) ? '优惠券已使用' : undefined),
    onPaid: () => held.forEach(spendCoupon),
    onRefunded: () => held.forEach(returnCoupon),
  })
  const writeOff = writesOff(shop) ? { done: false } : undefined
  const order: ScanOrder = Object.assign(payable, { amount, coupon, platform, payMethods, writeOff })
  scanOrders(world).unshift(order)
  return order
}

export const scanOrderOf = (world: World, sn: unknown): ScanOrder | undefined =>
  scanOrders(world).find((order) => order.sn === sn)

export const unfinishedAt = (world: World, person: Person, shop: Shop): ScanOrder | undefined =>
  scanOrders(world).find((one) => one.person === person.id && one.shop === shop.id && stateOf(one) === 'unpaid')

export const isWaiting = (order: ScanOrder): boolean => order.state === 'paid' && order.writeOff?.done === false

export const waitingOf = (world: World, person: Person | undefined): ScanOrder[] =>
  scanOrders(world).filter((order) => order.person === person?.id && isWaiting(order))

export const payeeName = (world: World, order?: ScanOrder): string => shopOf(world, order?.shop)?.name ?? ''

/** What the bills and the results say of an order's card, and of the store that has written it off. */
export const namesOf = (world: World, order: ScanOrder) => ({
  card: cardsOf(world, order.person).find(({ id }) => id === order.cards[0]?.id)?.name ?? '',
  store: order.writeOff?.done ? payeeName(world, order) : '',
  storeCode: order.writeOff?.done ? `MD${String(order.shop).padStart(6, '0')}` : '',
})
