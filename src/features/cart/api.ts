import type { Id } from '../../base/types'
import { couponProgressFields, type CouponGoods } from '../../domain/goods/gathering'
import { mallGoodsRow } from '../../domain/goods/product'
import { list, num, record, text, type Shape } from '../../platform/clean'
import { myRequest } from '../../platform/request'
import type { PageFields } from '../../platform/usePagedList'

const post = { method: 'POST', loading: false } as const

/** `selectcart` 2 asks for the bonded cart. */
export const getCartTabs = () =>
  myRequest({
    ...post,
    url: 'cart/onlinelists',
    as: record({ selectcart: num, text: list(record({ name: text, count: num })) }),
  })

const gatherGoods: Shape<CouponGoods> = (value) => {
  const answer = record({ ...couponProgressFields, goods: record({ list: list(mallGoodsRow), count: num }) })(value)
  return { ...answer, goods: answer.goods.list, count: answer.goods.count }
}

export const getGatherGoods = (page: PageFields, coupon_id: Id) =>
  myRequest({ ...post, url: 'cart/coupon_goods', data: { coupon_id, ...page }, as: gatherGoods })
