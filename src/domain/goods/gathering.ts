import { amount, list, num, orZero, record, text, type Clean } from '../../platform/clean'
import { mallGoodsRow } from './product'

/** Of a coupon's goods that are chosen in the cart: how many, their sum, and what is missing to the threshold. */
export const couponProgressFields = {
  selectcount: num,
  goods_amount: amount,
  dff_amount: orZero(amount),
  coupon: record({ money: amount, condition_type_desc: text }),
}

/** A page of the mall's goods to which a coupon applies. */
export const couponGoods = record({ ...couponProgressFields, goods: list(mallGoodsRow), count: num })
export type CouponGoods = Clean<typeof couponGoods>
