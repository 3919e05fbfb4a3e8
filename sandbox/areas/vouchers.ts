/*
 * Sells vouchers, shows the bought ones and takes them back. Buying books a payable, and the
 * vouchers come into being in its `onPaid`, which also writes a purchase under the same `sn`. That
 * `sn` ties the purchase to the payable later, when a refund marks single copies and works out the
 * money to return.
 */
import { defineArea, fail, ok, type World } from '../kit'
import { codeRow, counter, couponOf, couponTerms, giveCoupon, heldBy, type HeldCoupon } from '../records/coupons'
import { clockText, fen, now, yuanText } from '../records/money'
import { bookPayable, payables } from '../records/payables'
import { purchases, purchasesOf } from '../records/vouchers'

/**
 * The app sends `reason_id` counted from 1, so the order of this list is part of the interface.
 */
const reasons = ['买多了/买错了', '计划有变，没时间消费', '商家停业或不接待', '有更优惠的方式', '其他原因']

/**
 * Gives the coupon only if its `data_type` is set, so ordinary coupons count as not found in the
 * voucher endpoints.
 */
const voucherOf = (world: World, id: unknown) => [couponOf(world, id)].find((coupon) => coupon?.data_type)

export default defineArea({
  title: '代金券',

  api: {
    'coupon/voucherDetails'({ world, data, person }) {
      const voucher = voucherOf(world, data.voucher_id)
      if (!voucher) return fail('代金券不存在或已下架')
      // Made up from the id, so a voucher shows the same number each time, below 23,000. Id 3
      // gives 23757 % 23000 = 757.
      const sales = (voucher.id * 7919) % 23_000
      return ok({ ...couponTerms(world, voucher, person), is_superimpose: voucher.shop_id % 2, sales })
    },
    'Coupon/refundReason': () => ok(reasons.map((reason, at) => ({ id: at + 1, reason }))),
  },

  signedInApi: {
    'coupon/buyVoucher'({ world, data, person }) {
      const coupon = voucherOf(world, data.coupon_id)
      const count = Number(data.num)
      if (!coupon || coupon.shop_id !== Number(data.shop_id)) return fail('代金券不存在或已下架')
      if (!Number.isInteger(count) || count < 1) return fail('请选择购买数量')
      // Counts afresh on each call what the person holds, because it is used right here and also
      // handed to the payable. A `get_num_type` of 1 means no limit. With a limit of 3 and 2 held,
      // buying 2 more makes 4 and is refused.
      const obstacle = () => {
        const bought = heldBy(world, person).filter((held) => held.coupon === coupon).length
        const over = coupon.get_num_type !== 1 && bought + count > coupon.get_num
        return over ? `每人累计最多购买${coupon.get_num}张，您已购买${bought}张` : undefined
      }
      const refusal = obstacle()
      if (refusal) return fail(refusal)

      const book = purchases(world)
      // `onPaid` reads `sn`, which has no value until `bookPayable` returns, so the callback must
      // not run inside that call.
      const { id, sn } = bookPayable(world, {
        from: 'voucher',
        person: person!.id,
        shop: coupon.shop_id,
        cash: fen(coupon.buy_money) * count,
        obstacle,
        onPaid(): void {
          const copies = Array.from({ length: count }, () => giveCoupon(world, person!, coupon))
          book.push({ sn, person: person!.id, coupon, payTime: now(), copies })
        },
      })
      return ok({ order_id: id, order_sn: sn })
    },

    'Coupon/voucherUseInfo'({ world, data, person }) {
      const isUnused = (held: HeldCoupon) => codeRow(world, held).status === 0
      // An order number picks one purchase; without it, all the person's purchases of the voucher
      // are candidates.
      const found = purchasesOf(world, person!.id).filter(({ sn, coupon }) =>
        data.order_sn ? sn === data.order_sn : coupon.id === Number(data.voucher_id),
      )
      // Takes the last purchase that still has an unused code, and if all are used up, simply the
      // last one.
      const purchase = found.findLast(({ copies }) => copies.some(isUnused)) ?? found.at(-1)
      if (!purchase) return fail('没有找到这张代金券')
      const { sn, coupon, payTime, copies } = purchase
      // This request also changes state: the counter now holds the copies being shown.
      counter(world).shown = copies
      const total = yuanText(fen(coupon.buy_money) * copies.length)
      return ok({
        ...couponTerms(world, coupon, person, copies[0]),
        coupon_order_num: copies.length,
        is_allow_refund: 0,
        code_data: copies.map((held) => codeRow(world, held)),
        order: {
          order_sn: sn,
          pay_time: clockText(payTime),
          mobile: person!.mobile,
          voucher_amount: coupon.buy_money.toFixed(2),
          voucher_num: copies.length,
          total_price: total,
          integral_amount: null,
          order_amount: total,
        },
      })
    },

    'Coupon/voucherRefund'({ world, data, person }) {
      // A missing field gives one empty code rather than none, which then matches no voucher and
      // is refused below.
      const codes = (data.coupon_code ?? '').split(',')
      const { copies = [] } = purchasesOf(world, person!.id).find(({ sn }) => sn === data.order_sn) ?? {}
      const chosen = copies.filter((held) => codes.includes(held.code) && codeRow(world, held).status === 0)
      if (!reasons[Number(data.reason_id) - 1]) return fail('请选择退款原因')
      // All or nothing: an unknown, used or repeated code makes `chosen` shorter than `codes`.
      // Nothing is marked before this check has passed.
      if (chosen.length !== codes.length || chosen.length !== Number(data.voucher_num)) return fail('券码不可退款')
      for (const held of chosen) held.refunded = true
      const paid = payables(world).find(({ from, sn }) => from === 'voucher' && sn === data.order_sn)
      // The vouchers that people start with were bought before the books begin.
      if (paid) {
        // Worked out anew from all refunded copies, not added up. Of three vouchers paid with 3000
        // fen, one refunded gives 1000 and two give 2000; the third reaches the full 3000 and
        // turns the state to `refunded`.
        paid.cashBack = (paid.cash / copies.length) * copies.filter((held) => held.refunded).length
        if (paid.cashBack === paid.cash) paid.state = 'refunded'
      }
      return ok({}, '退款成功')
    },
  },
})
