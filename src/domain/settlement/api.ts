import { read, readByPost } from '../../platform/calls'
import { change, known, type Change } from '../../platform/change'
import { id, list, record, type Clean } from '../../platform/clean'
import { myRequest } from '../../platform/request'
import { goodsLine } from '../order/order'
import { settlement, shopCoupons, submittedOrder, type Settlement } from './settlement'

/* Some orders carry the buyer's identity papers: nothing of them is logged or stored. */

export type Fields = Record<string, unknown>

export const settleOrder = (data: Fields, loading: boolean) =>
  myRequest({ url: 'order/settlement', method: 'POST', data, as: settlement, loading })

export const getOrderCoupons = (data: Fields) => readByPost('order/orderCouponlist', data, shopCoupons)

const lineOf = (name: string, spec: string, num: number) => [name, spec, num].join()
export type Made = Clean<typeof submittedOrder>
export type Submission = Promise<Change<Made>>

/** What the buyer wants of each shop, as an order names it too. */
export const wantedGoods = ({ shop }: Settlement): string[] =>
  shop.map(({ goods }) =>
    goods
      .map((one) => lineOf(one.name, one.spec_value, one.num))
      .sort()
      .join(),
  )

const unpaidOrder = record({ id, order_goods: list(goodsLine) })

/** The unpaid order of these goods; with several shops' orders the trade's number is lost, and the id empty. */
export async function findUnpaid(wanted: string[]): Promise<Made | undefined> {
  const page = { type: 'pay', page_no: 1, page_size: 20 }
  const unpaid = await known(read('order/lists', page, record({ list: list(unpaidOrder) })))
  const goodsOf = ({ order_goods }: Clean<typeof unpaidOrder>) =>
    order_goods
      .map((one) => lineOf(one.goods_name, one.spec_value, one.goods_num))
      .sort()
      .join()
  const made = wanted.map((goods) => unpaid.list.find((order) => goodsOf(order) === goods)?.id)
  if (!made.every(Boolean)) return undefined
  return { order_id: made.length === 1 ? made[0]! : '', type: 'order' }
}

export const submitOrder = (data: Fields) => change('order/submit_order', data, submittedOrder)
