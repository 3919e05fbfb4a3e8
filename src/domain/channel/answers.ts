import type { Query } from '../../engine/address'
import type { StackPath } from '../../engine/stack'
import { readByPost } from '../../platform/calls'
import { change } from '../../platform/change'
import {
  amount,
  id,
  list,
  maybe,
  num,
  orZero,
  pointsOrZero,
  record,
  text,
  type Clean,
  type Shape,
} from '../../platform/clean'
import { myRequest } from '../../platform/request'
import { getSellNum, toFixed } from '../../ui/format'
import type { ChannelColumn } from './entries'
import type { Batch, Card, Conversion, Goods, OutsideOrder, Platform, Target } from './platform'
import type { TopicPageQuery } from './queries'

/*
 * What the files in `platforms/` are written with.
 */

/** What stands below some keys, such as "result.data"; a number takes a list's element. */
export const at =
  <T>(path: string, shape: Shape<T>): Shape<T> =>
  (value) =>
    shape(path.split('.').reduce((inner, key) => (inner as Query | null | undefined)?.[key], value))

export const sales: Shape<string> = (value) => getSellNum(text(value))

export const rounded = (yuan: number | string) => String(toFixed(yuan, 2))

/** An amount where there is one. */
export const unlessZero = (yuan: string) => (Number(yuan) ? yuan : undefined)

/** Asks for what the page waits for with its own sign. */
export const fetchAs = <Data, Made>(url: string, data: Query, shape: Shape<Data>, make: (data: Data) => Made) =>
  readByPost(url, data, (value) => make(shape(value)))

export const fetchGoods = <Data>(
  url: string,
  data: Query,
  shape: Shape<Data | undefined>,
  make: (data: Data) => Goods,
) => fetchAs(url, data, shape, (found) => found && make(found))

export const untilShort = <Row>(rows: Row[]): Batch<Row> => ({ rows, last: rows.length < 10 })
export const untilEmpty = <Row>(rows: Row[]): Batch<Row> => ({ rows, last: rows.length === 0 })

/** `linkAt` says where the link stands in the answer. */
export const promote = (url: string, data: Query, linkAt: string, authorisationAt?: string) =>
  myRequest<Conversion>({
    url,
    method: 'POST',
    data,
    as: (value) => ({
      link: at(linkAt, text)(value),
      authorisation: authorisationAt && at(authorisationAt, text)(value),
    }),
  })

export const earning = { expectCredit: pointsOrZero, step_desc: text }

export const giftOffer = record({ gift_price: orZero(amount), gprice_to_credit: pointsOrZero })

export function giftOf(
  { gift_price, gprice_to_credit }: Clean<typeof giftOffer>,
  url: string,
  data: Query,
): Goods['gift'] {
  const add = () => change(url, data, at('cash_gift_id', id))
  return { key: url + JSON.stringify(data), price: gift_price, points: gprice_to_credit, add }
}

/** `reference` opens the goods again, with whatever else `tell` has taken from the order. */
export const ordersOf = <Data, Told extends OutsideOrder, Reference = Query>(
  shape: Shape<Data>,
  tell: (order: Data) => Told,
  reference?: (order: Told) => Reference,
): Platform<Reference>['orders'] => ({ read: (value) => tell(shape(value)), reference })

/** The topic page of a column; `parma` is what the platform knows the topic by. */
export function topicOf(path: StackPath, column: ChannelColumn, parma: unknown, urlType?: string): Target {
  const { id, bg_color, image2: topBanner, gtype: gType, link } = column
  const data: TopicPageQuery = {
    id,
    bg_color,
    title: link.name,
    topBanner,
    parma,
    url: endpointOf(column),
    gType,
    urlType,
  }
  return { path, query: { data } }
}

export const endpointOf = ({ link }: ChannelColumn) => link.url.split('/api/').at(-1)!

/** A topic's goods as the server prepares them itself. */
const topicFields = {
  pict_url: text,
  title: text,
  sub_title: text,
  level_one_category_name: text,
  /** Without a price, none is shown: ￥0 would be one. */
  zk_final_price: text,
  expectCredit: pointsOrZero,
  nick: text,
  coupon_amount: num,
  coupon_total_count: num,
}
type TopicGoods = { [Field in keyof typeof topicFields]: Clean<(typeof topicFields)[Field]> }

export const preparedGoods = <Fields extends Record<string, Shape<unknown>>>(more: Fields) =>
  list(record({ ...topicFields, ...more }))

export function preparedCard(goods: TopicGoods): Omit<Card, 'reference'> {
  const { zk_final_price, coupon_amount, coupon_total_count } = goods
  // A coupon above the price needs a bigger order.
  const applies = coupon_amount && coupon_total_count > 0 && coupon_amount <= Number(zk_final_price)
  const couponEndPrice = applies ? rounded(Number(zk_final_price) - coupon_amount) : zk_final_price
  return {
    image: goods.pict_url,
    title: goods.title,
    markPrice: couponEndPrice,
    linePrice: zk_final_price,
    expectCredit: goods.expectCredit,
    shopName: goods.nick,
    notes: [goods.sub_title, goods.level_one_category_name],
  }
}

/** The one record at a path, or nothing. */
export const one = <T>(path: string, shape: Shape<T>) => at(path, maybe(shape))
