import type { Id } from '../../../base/types'
import { read } from '../../../platform/calls'
import { changeBy } from '../../../platform/change'
import { amount, flag, id, list, num, orZero, record, text, type Clean } from '../../../platform/clean'
import { myRequest } from '../../../platform/request'
import { couponCode, termsFields } from '../terms'

const voucherFields = { ...termsFields, shop: record({ id, name: text, logo: text, shoptype: num }) }

const voucherOffer = record({ ...voucherFields, is_superimpose: flag, sales: num })
export type VoucherOffer = Clean<typeof voucherOffer>

export const getVoucherOffer = (voucher_id: Id) => read('coupon/voucherDetails', { voucher_id }, voucherOffer)

/** No points are taken, and the way of paying is chosen at the cashier whatever is said here. */
export const buyVoucher = ({ id: coupon_id, shop }: VoucherOffer, count: number) =>
  changeBy(
    myRequest({
      url: 'coupon/buyVoucher',
      method: 'POST',
      data: { coupon_id, shop_id: shop.id, num: count, order_integral: 0, pay_way: 1 },
      as: record({ order_id: id, order_sn: text }),
      loading: false,
    }),
  )

const voucherOrder = record({
  order_sn: text,
  pay_time: text,
  mobile: text,
  voucher_amount: amount,
  voucher_num: num,
  total_price: amount,
  integral_amount: orZero(amount),
  order_amount: amount,
})
export type VoucherOrder = Clean<typeof voucherOrder>

/** One purchase with its codes. */
export const getBoughtVoucher = (data: { order_sn: Id } | { voucher_id: Id }) =>
  read(
    'Coupon/voucherUseInfo',
    data,
    record({
      ...voucherFields,
      coupon_order_num: num,
      /** Also after it has expired. */
      is_allow_refund: num,
      code_data: list(couponCode),
      order: voucherOrder,
    }),
  )
