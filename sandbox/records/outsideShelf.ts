import { fail, ok, type Call, type Endpoint } from '../kit'
import { findOutsideGoods, outsideGoods, topics, type OutsideGoods } from './outsideGoods'

/* How the endpoints of the outside platforms pick their goods. */

const measures = {
  sales: (goods: OutsideGoods) => -goods.sales,
  price: (goods: OutsideGoods) => goods.endPrice,
  points: (goods: OutsideGoods) => Number(goods.credit) / goods.endPrice,
}
/** With "-" the highest first. */
export type Sort = keyof typeof measures | '-price' | '-points'

export interface Wanted {
  word?: string
  /** The id of a category or of a topic; "" and "0" are all goods. */
  within?: string
  sort?: Sort
  page?: string
  size?: number
}

export function shelf({ world }: Call, code: string, { word = '', within = '', sort, page, size = 10 }: Wanted) {
  const topic = topics.find(({ id }) => id === within)
  const all = outsideGoods(world, code).filter(
    ({ title, category, categoryId }) =>
      `${title} ${category}`.includes(word.trim()) &&
      (topic ? topic.categories.includes(category) : !Number(within) || categoryId === within),
  )
  if (sort) {
    const measure = measures[sort.replace('-', '') as keyof typeof measures]
    all.sort((a, b) => (measure(a) - measure(b)) * (sort.startsWith('-') ? -1 : 1))
  }
  return { goods: pageAt(all, page, size), total: all.length }
}

export const pageAt = <Row>(all: Row[], page?: string, size = 10): Row[] =>
  all.slice(((Number(page) || 1) - 1) * size).slice(0, size)

/** An endpoint about the goods that one of the request's fields names. */
export const about =
  (code: string, field: string, answer: (goods: OutsideGoods, call: Call) => unknown): Endpoint =>
  (call) => {
    const goods = findOutsideGoods(call.world, code, call.data[field])
    if (!goods) return fail('商品不存在或已下架')
    const made = answer(goods, call)
    return typeof made === 'object' && made && 'code' in made ? (made as ReturnType<typeof fail>) : ok(made)
  }

/** The converted link: it carries the buyer's mark, and leads to the platform's site where no app takes it. */
export const rebateLink = ({ world, person, data }: Call, code: string, goods: OutsideGoods) =>
  `${world.base}channel/site?code=${code}&item=${goods.id}&pid=${person!.id}${data.cash_gift_id ? `&gift=${data.cash_gift_id}` : ''}`
