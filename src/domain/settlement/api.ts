import { readByPost } from '../../platform/calls'
import { change } from '../../platform/change'
import { id, list, record, type Clean } from '../../platform/clean'
import { myRequest } from '../../platform/request'
import { goodsLine } from '../order/order'
import { settlement, shopCoupons, submittedOrder, type Settlement } from './settlement'

/* Some orders carry the buyer's identity papers: nothing of them is logged or stored. */

export type Fields = Record<string, unknown>

export const settleOrder = (data: Fields, loading: boolean) =>
  myRequest({ url: 'order/settlement', method: 'POST', data, as: settlement, loading })

export const getOrderCoupons = (data: Fields) => readByPost('order/orderCouponlist', data, shopCoupons)

export type Made = Clean<typeof submittedOrder>

export const submitOrder = (data: Fields) => change('order/submit_order', data, submittedOrder)

const unpaidOrder = record({ id, order_goods: list(goodsLine) })
export type UnpaidOrder = Clean<typeof unpaidOrder>

/** Asked for beforehand, so it says nothing by itself. */
export const getUnpaid = () =>
  myRequest({
    url: 'order/lists',
    data: { type: 'pay', page_no: 1, page_size: 20 },
    as: record({ list: list(unpaidOrder) }),
    loading: false,
    redirect: false,
    quiet: true,
  })

const goodsText = (lines: [name: string, spec: string, num: number][]) => lines.map(String).sort().join()

/** What the buyer wants of each shop, which becomes an order of its own. */
export const wantedGoods = ({ shop }: Settlement): string[] =>
  shop.map(({ goods }) => goodsText(goods.map(({ name, spec_value, num }) => [name, spec_value, num])))

export const orderedGoods = ({ order_goods }: UnpaidOrder): string =>
  goodsText(order_goods.map(({ goods_name, spec_value, goods_num }) => [goods_name, spec_value, goods_num]))
