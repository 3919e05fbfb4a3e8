import { hash } from '../draw/drawing'
import { pageOf, type World } from '../kit'
import { goods, goodsRow, isLocal, type Goods } from './goods'

export const mallGoods = (world: World): Goods[] => goods(world).filter((item) => !isLocal(item))

export const priceNow = (item: Goods): number => item.promotion ?? item.price

/** In the order of a request's `field` and `sort`; only the price has two directions. */
export function sortGoods(list: Goods[], { field, sort }: Record<string, string>): Goods[] {
  const rank = (item: Goods) => {
    if (field === 'price') return sort === 'desc' ? -priceNow(item) : priceNow(item)
    return field === 'sales' ? -item.sold : hash(`${item.id}recommended`)
  }
  return list.toSorted((a, b) => rank(a) - rank(b))
}

/** The page of a list that a request asks for. */
export const goodsPage = (world: World, list: Goods[], data: Record<string, string>) => ({
  lists: pageOf(list, data).map((item) => goodsRow(world, item)),
  count: list.length,
})
