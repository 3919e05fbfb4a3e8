import type { Amount, Id } from '../../base/types'
import { navigateTo } from '../../engine/stack'
import { amount, id, list, maybe, num, orZero, pointsOrZero, record, text, type Clean } from '../../platform/clean'

/** What the platform tells about goods in its lists, cleaned or not. */
export interface Goods {
  id: Id
  name: string
  image: string
  stock: number | string
  /** Goods without one show the sign alone. */
  min_price?: Amount
  max_price?: Amount
  market_price?: Amount
  gift_integral?: number | string
  /** Where they come from: 1 imported, 2 overseas, 3 Hong Kong, 4 "拼", 5 general trade. */
  goods_label?: number | string
  ActivityInfoData?: Partial<Activity> | null
}

/** The promotion that goods take part in. */
interface Activity {
  activity_icon: string
  activity_price: Amount
}

/** To be spread into the shape of a row that tells more. */
export const goodsFields = {
  id,
  name: text,
  image: text,
  stock: num,
  min_price: maybe(amount),
  max_price: orZero(amount),
  market_price: orZero(amount),
  gift_integral: pointsOrZero,
  goods_label: num,
  ActivityInfoData: maybe(record({ activity_icon: text, activity_price: orZero(amount) })),
}

export const mallGoodsRow = record(goodsFields)
export type MallGoodsRow = Clean<typeof mallGoodsRow>

export const goodsPage = record({ lists: list(mallGoodsRow), count: num })

export type Priced = Pick<Goods, 'min_price' | 'max_price' | 'market_price' | 'ActivityInfoData'>

/** What goods cost now, the mark of their promotion, and the price to strike: "" unless it is a higher one. */
export function priceOf({ min_price, max_price, market_price, ActivityInfoData }: Priced) {
  const { activity_price, activity_icon: icon } = ActivityInfoData ?? {}
  const isPromoted = Number(activity_price) > 0
  const price = isPromoted ? activity_price! : min_price
  const former = isPromoted && Number(max_price) > 0 ? max_price : market_price
  return { price, former: Number(former) > Number(price ?? 0) ? former! : '', icon }
}

export const openMallGoods = (goods: { id: Id }) => navigateTo('onlinePages/pages/velmoraShop/detail', { id: goods.id })
