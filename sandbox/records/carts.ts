import { records, type Person, type World } from '../kit'
import { appliesAt, type Coupon } from './coupons'
import { goods, goodsRow, isLocal } from './goods'
import type { Item } from './items'
import { fen, sum, yuanText } from './money'
import { isVoucherGoods } from './onlineShops'

/* People's carts. One book holds the rows of local merchants, of general trade and of bonded goods. */

export interface CartRow {
  id: number
  person: number
  item: Item
  num: number
  /** Ticked in the cart tab. */
  selected: boolean
}

const book = records(() => ({ last: 3000, rows: [] as CartRow[] }))

export const cartOf = (world: World, person: Person): CartRow[] =>
  book(world).rows.filter((row) => row.person === person.id)

export const onlineCartOf = (world: World, person: Person): CartRow[] =>
  cartOf(world, person).filter((row) => !isLocal(row.item.goods))

/** Those whose cart tab opens on bonded goods: it is the cart that they filled or looked at last. */
const atBonded = records(() => new Set<number>())
export const isAtBonded = (world: World, person: Person): boolean => atBonded(world).has(person.id)
export const turnTo = (world: World, person: Person, bonded: boolean): void =>
  void atBonded(world)[bonded ? 'add' : 'delete'](person.id)

/** The mall's goods to which a coupon applies, and how far the ticked rows among them are from its threshold. */
export function gathering(world: World, person: Person | undefined, coupon: Coupon) {
  const found = goods(world).filter(
    (item) => !isLocal(item) && !isVoucherGoods(world, item) && appliesAt(world, coupon, item.shop),
  )
  const rows = (person ? onlineCartOf(world, person) : []).filter(
    ({ item }) => item.stock && found.includes(item.goods),
  )
  const chosen = rows.filter((row) => row.selected)
  const amount = sum(chosen, (row) => fen(row.item.price) * row.num)
  return {
    rows,
    found: found.map((item) => goodsRow(world, item)),
    selectcount: sum(chosen, (row) => row.num),
    goods_amount: yuanText(amount),
    dff_amount: yuanText(Math.max(0, fen(coupon.condition_money) - amount)),
  }
}

/** The person's rows with these ids, which are joined by commas. */
export const cartRows = (world: World, person: Person, ids = ''): CartRow[] =>
  cartOf(world, person).filter((row) => ids.split(',').includes(String(row.id)))

export function removeRows(world: World, rows: CartRow[]): void {
  book(world).rows = book(world).rows.filter((row) => !rows.includes(row))
}

/** Why so many of an item can't be had. */
export function shortage(item: Item, num: number): string | undefined {
  if (item.maxBuy && num > item.maxBuy) return `该商品每单限购${item.maxBuy}件`
  return num > item.stock ? '库存不足' : undefined
}

export const quantityOf = (world: World, person: Person, item: Item): number =>
  cartOf(world, person).find((row) => row.item === item)?.num ?? 0

/** 0 drops the row. Answers with the reason where it can't be done; fewer is always possible. */
export function setQuantity(world: World, person: Person, item: Item, num: number): string | undefined {
  if (!Number.isInteger(num) || num < 0) return '商品数量有误'
  const row = cartOf(world, person).find((one) => one.item === item)
  const refusal = num > (row?.num ?? 0) ? shortage(item, num) : undefined
  if (refusal) return refusal
  if (!isLocal(item.goods)) turnTo(world, person, item.goods.bonded)
  if (!num) removeRows(world, row ? [row] : [])
  else if (row) row.num = num
  else book(world).rows.push({ id: ++book(world).last, person: person.id, item, num, selected: true })
  return undefined
}
