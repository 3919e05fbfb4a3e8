import type { Person, World } from '../kit'
import type { AddressRecord } from './addresses'
import { cardsAt, smartCardOf, type Card } from './cards'
import { appliesAt, heldBy, type HeldCoupon } from './coupons'
import { isForPoints, isLocal } from './goods'
import type { Item } from './items'
import { fen, sum } from './money'
import { pointsOf } from './points'
import { shopOf } from './shops'

/*
 * What goods cost, in fen: for carts, settlements and orders, local and online alike. Deductions come off in this order:
 * VIP discount, shop coupon, platform coupon, points, all-in-one card, member card.
 */

export interface Line {
  item: Item
  num: number
}

/** What the buyer wants; left out is none, and "best" lets the platform pick. */
export interface Wishes {
  /** The goods are sent, to this address where one is known. */
  delivery?: { to?: AddressRecord }
  vip?: boolean
  /** Ids of held coupons. */
  coupons?: number[] | 'best'
  platformCoupon?: number | 'best'
  /** The most points to spend. */
  points?: number
  smartCard?: number | 'best'
  /** Card numbers, by shop. */
  cards?: Record<number, string> | 'best'
}

/** The amounts of a shop, and of all shops together. */
interface Amounts {
  goods: number
  market: number
  packaging: number
  shipping: number
  vip: number
  coupon: number
  platform: number
  /** A point is worth one fen. */
  usablePoints: number
  points: number
  smartCard: number
  card: number
  cash: number
  givesPoints: number
}

export interface CouponChoice {
  usable: HeldCoupon[]
  unusable: HeldCoupon[]
  best?: HeldCoupon
  used?: HeldCoupon
}

export interface ShopPricing<L extends Line = Line> extends Amounts {
  shop: number
  lines: L[]
  coupons: CouponChoice
  cards: Card[]
  usedCard?: Card
}

/** The all-in-one card pays from one purse under two sets of rules. */
export interface SmartAccount {
  id: number
  title: string
  balance: number
  advanceFunded: boolean
  /** Why it can't pay for these goods. */
  refusal?: string
}

export interface Pricing<L extends Line = Line> extends Amounts {
  shops: ShopPricing<L>[]
  platformCoupons: CouponChoice
  smartAccounts: SmartAccount[]
  usedAccount?: SmartAccount
}

const nothing: Amounts = {
  goods: 0,
  market: 0,
  packaging: 0,
  shipping: 0,
  vip: 0,
  coupon: 0,
  platform: 0,
  usablePoints: 0,
  points: 0,
  smartCard: 0,
  card: 0,
  cash: 0,
  givesPoints: 0,
}

const goodsLeft = (part: Amounts) => part.goods - part.vip - part.coupon - part.platform - part.points
const dueOf = (part: Amounts) => goodsLeft(part) + part.packaging + part.shipping - part.smartCard - part.card

/** 小满 is a VIP: in the platform's own shop, and at merchants that have member cards. */
function vipPercent(world: World, person: Person, shop: number): number {
  if (person.id !== 10086) return 0
  if (shopOf(world, shop)?.recharge_list.length) return 5
  return shop === 9001 ? 2 : 0
}

/** In fen, in the mall. */
export const freeFreightFrom = 9900

function freight(world: World, shop: number, goods: number, to?: AddressRecord): number {
  const local = shopOf(world, shop)
  if (local) return goods >= 8000 || !local.shop_method.includes(1) ? 0 : 300
  if (goods >= freeFreightFrom) return 0
  return !to || to.city === '杭州市' ? 600 : 1000
}

function chooseCoupon(held: HeldCoupon[], amount: number, wanted: number[] | 'best'): CouponChoice {
  const usable = held
    .filter(({ coupon }) => fen(coupon.condition_money) <= amount)
    .sort((a, b) => b.coupon.money - a.coupon.money)
  const used = usable.find(({ id }) => wanted === 'best' || wanted.includes(id))
  return { usable, unusable: held.filter((one) => !usable.includes(one)), best: usable[0], used }
}

const worth = ({ used }: CouponChoice) => fen(used?.coupon.money ?? 0)

export function smartAccountsFor(world: World, person: Person, lines: Line[]): SmartAccount[] {
  const { status, balance } = smartCardOf(world, person.id)
  if (status !== 2 || !balance) return []
  const local = lines.every(({ item }) => isLocal(item.goods))
  const refusal = local ? undefined : '餐补仅限在周边商家消费，不能购买线上商城的商品。'
  return [
    { id: 61, title: '员工餐补', balance, advanceFunded: false, refusal },
    { id: 62, title: '单位垫资额度', balance: Math.min(balance, 5000), advanceFunded: true },
  ]
}

/** Takes an amount off the shops in turn, from each no more than it has `room` for. */
function spread<A extends Amounts>(shops: A[], key: keyof Amounts, amount: number, room: (part: A) => number): void {
  for (const part of shops) {
    part[key] = Math.min(amount, room(part))
    amount -= part[key]
  }
}

export function price<L extends Line>(world: World, person: Person, lines: L[], wishes: Wishes): Pricing<L> {
  const held = heldBy(world, person, 'valid').filter(({ coupon }) => coupon.how_to_use === 1 && !coupon.data_type)

  const shops = [...new Set(lines.map(({ item }) => item.goods.shop))].map((shop): ShopPricing<L> => {
    const own = lines.filter(({ item }) => item.goods.shop === shop)
    const total = (each: (item: Item) => number) => sum(own, ({ item, num }) => each(item) * num)
    const goods = total((item) => fen(item.price))
    const vip = wishes.vip ? Math.floor((goods * vipPercent(world, person, shop)) / 100) : 0
    const ofShop = held.filter(({ coupon }) => coupon.shop_id === shop)
    const coupons = chooseCoupon(ofShop, goods - vip, wishes.coupons ?? [])
    return {
      ...nothing,
      shop,
      lines: own,
      goods,
      market: total((item) => fen(item.market)),
      packaging: total((item) => fen(item.goods.packaging ?? 0)),
      shipping: wishes.delivery ? freight(world, shop, goods, wishes.delivery.to) : 0,
      givesPoints: total((item) => item.goods.points),
      vip,
      coupons,
      coupon: Math.min(worth(coupons), goods - vip),
      cards: cardsAt(world, person.id, shop),
    }
  })

  const smartAccounts = smartAccountsFor(world, person, lines)
  const usedAccount = smartAccounts.find(({ id, refusal, advanceFunded }) => {
    const isBest = !advanceFunded && shops.every((part) => !part.cards.length)
    return !refusal && (wishes.smartCard === 'best' ? isBest : wishes.smartCard === id)
  })
  const { platformCoupon = 0, points = 0, cards = {} }: Wishes = usedAccount?.advanceFunded ? {} : wishes

  const platformCoupons = chooseCoupon(
    held.filter(({ coupon }) => !coupon.shop_id && shops.every(({ shop }) => appliesAt(world, coupon, shop))),
    sum(shops, goodsLeft),
    platformCoupon === 'best' ? 'best' : [platformCoupon],
  )
  spread(shops, 'platform', worth(platformCoupons), goodsLeft)
  spread(shops, 'usablePoints', pointsOf(world, person.id), (part) => {
    const left = goodsLeft(part)
    const forPoints = sum(part.lines, ({ item, num }) => (isForPoints(item.goods) ? fen(item.price) * num : 0))
    const whole = Math.min(left, forPoints)
    return whole + Math.floor((left - whole) / 10)
  })
  spread(shops, 'points', points, (part) => part.usablePoints)
  spread(shops, 'smartCard', usedAccount?.balance ?? 0, dueOf)

  for (const part of shops) {
    part.usedCard = part.cards.find(({ no }) => cards === 'best' || cards[part.shop] === no)
    const spent = sum(shops, (other) => (other.usedCard === part.usedCard ? other.card : 0))
    part.card = part.usedCard ? Math.min(part.usedCard.balance - spent, dueOf(part)) : 0
    part.cash = dueOf(part)
  }

  const totals = { ...nothing }
  for (const key of Object.keys(totals) as (keyof Amounts)[]) totals[key] = sum(shops, (part) => part[key])
  return { ...totals, shops, platformCoupons, smartAccounts, usedAccount }
}
