/*
 * Reads the cart's tabs and the goods that can be gathered for a coupon, both by POST and through
 * shapes that type the answer.
 */
import type { Id } from '../../base/types'
import { couponProgressFields, type CouponGoods } from '../../domain/goods/gathering'
import { mallGoodsRow } from '../../domain/goods/product'
import { readByPost } from '../../platform/calls'
import { list, num, record, text, type Shape } from '../../platform/clean'
import type { PageFields } from '../../platform/usePagedList'

/** `selectcart` 2 asks for the bonded cart. */
export const getCartTabs = () =>
  readByPost('cart/onlinelists', {}, record({ selectcart: num, text: list(record({ name: text, count: num })) }))

/**
 * Lifts the nested list one level: `goods: { list: [a, b], count: 9 }` becomes `goods: [a, b]`
 * beside `count: 9`, as `CouponGoods` wants it.
 */
const gatherGoods: Shape<CouponGoods> = (value) => {
  const answer = record({ ...couponProgressFields, goods: record({ list: list(mallGoodsRow), count: num }) })(value)
  return { ...answer, goods: answer.goods.list, count: answer.goods.count }
}

export const getGatherGoods = (page: PageFields, coupon_id: Id) =>
  readByPost('cart/coupon_goods', { coupon_id, ...page }, gatherGoods)
