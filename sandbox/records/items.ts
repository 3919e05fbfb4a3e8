import { records, type World } from '../kit'
import { goodsImage, goodsOf, isLocal, priceNow, struckPrice, type Goods } from './goods'
import { shopOf } from './shops'

/* What goes into a cart is an item: one combination of a goods' specifications. A plain goods has a single one. */

export interface SpecGroup {
  id: number
  name: string
  values: { id: number; value: string }[]
}

export interface Item {
  /** The goods' id and two more digits. */
  id: number
  goods: Goods
  spec_value_ids: string
  spec_value_str: string
  /** In yuan, with a running promotion. */
  price: number
  market: number
  stock: number
  /** 0 sets no limit. */
  maxBuy: number
}

/** Groups by "/", each with its name and values; "+" is what a value costs more. */
const byMallCategory: Record<number, string> = {
  21: '果径 中果 大果+10 特大果+22 / 包装 家庭装 礼盒装+8',
  28: '颜色 曜石黑 云雾白 雾霾蓝 / 尺码 M L XL+10',
  29: '颜色 曜石黑 云雾白 雾霾蓝 / 套餐 官方标配 两年延保+30',
}
const byShopCategory: Record<number, string> = {
  1: '份量 小份 大份+4 / 口味 原味 微辣 重辣',
  2: '杯型 中杯 大杯+3 / 温度 热 少冰 去冰',
  4: '份量 小份 大份+12 / 口味 原味 微辣 重辣',
}

function specText(world: World, goods: Goods): string {
  if (goods.specType === 1) return '规格 默认'
  if (!isLocal(goods)) return byMallCategory[goods.category] ?? '规格 标准装 加量装+12 分享装+25 / 包装 简装 礼盒+8'
  if (goods.shopWay === 1) return '使用时间 工作日 周末通用+10'
  return byShopCategory[shopOf(world, goods.shop)!.category] ?? '规格 标准份 加量份+5'
}

function make(world: World, goods: Goods) {
  const groups = specText(world, goods)
    .split(' / ')
    .map((group, g) => {
      const [name, ...values] = group.split(' ') as [string, ...string[]]
      return {
        id: goods.id * 10 + g,
        name,
        values: values.map((text, v) => {
          const [value, more = 0] = text.split('+') as [string, string?]
          return { id: goods.id * 100 + g * 10 + v, value, more: Number(more) }
        }),
      }
    })
  const combinations = groups.reduce<(typeof groups)[number]['values'][]>(
    (sofar, group) => sofar.flatMap((one) => group.values.map((value) => [...one, value])),
    [[]],
  )
  // With two groups, the last combination isn't made and the one before it is sold out.
  const gaps = groups.length > 1
  if (gaps) combinations.pop()
  const items = combinations.map((values, at): Item => {
    const more = values.reduce((sum, value) => sum + value.more, 0)
    const plus = (yuan: number) => Math.round((yuan + more) * 100) / 100
    return {
      id: goods.id * 100 + at + 1,
      goods,
      spec_value_ids: values.map((value) => value.id).join(),
      spec_value_str: values.map((value) => value.value).join(),
      price: plus(priceNow(goods)),
      market: plus(struckPrice(goods)),
      stock: gaps && at === combinations.length - 1 ? 0 : Math.ceil(goods.stock / combinations.length),
      maxBuy: goods.maxBuy ?? (gaps && at === 2 && !isLocal(goods) ? 2 : 0),
    }
  })
  const spec = groups.map((group): SpecGroup => ({
    ...group,
    values: group.values.map(({ id, value }) => ({ id, value })),
  }))
  return { spec, items }
}

const made = records(() => new Map<number, ReturnType<typeof make>>())

function madeOf(world: World, goods: Goods) {
  if (!made(world).has(goods.id)) made(world).set(goods.id, make(world, goods))
  return made(world).get(goods.id)!
}

export const specOf = (world: World, goods: Goods): SpecGroup[] => madeOf(world, goods).spec
export const itemsOf = (world: World, goods: Goods): Item[] => madeOf(world, goods).items

export function itemOf(world: World, id: unknown): Item | undefined {
  const goods = goodsOf(world, Math.floor(Number(id) / 100))
  return goods && itemsOf(world, goods).find((item) => item.id === Number(id))
}

/** Books a sale; a negative count puts pieces back. */
export function takeStock(item: Item, count: number): void {
  item.stock -= count
  item.goods.stock = Math.max(0, item.goods.stock - count)
  item.goods.sold += count
}

/** An item as the server sends it. */
export const skuRow = (world: World, item: Item) => ({
  id: item.id,
  goods_id: item.goods.id,
  spec_value_ids: item.spec_value_ids,
  spec_value_str: item.spec_value_str,
  price: item.price.toFixed(2),
  market_price: item.market.toFixed(2),
  stock: item.stock,
  max_buy: item.maxBuy,
  image: goodsImage(world, item.goods),
})
