/*
 * Supplies what paying a scanned order needs: the payer's identity and the order's amounts. The
 * identity comes with a check of the sign-in, while the order is asked of the pay service and
 * shaped by `orderInfo`.
 */
import { getIdentity } from '../../domain/user/identity'
import { checkData } from '../../platform/signInCheck'
import { amount, num, orZero, record, text, type Clean } from '../../platform/clean'
import { asApiResult, createTimestamp, postToPayService } from '../../platform/payService'

/** The user, with the stored sign-in checked alongside; one that has run out is gone afterwards. */
export async function getPayer({ redirect }: { redirect: boolean }) {
  // Both run at once, and a rejection of either rejects the whole. The check's own result is
  // dropped; it is awaited for its effect on the stored sign-in.
  const [, identity] = await Promise.all([checkData(false, redirect), getIdentity({ redirect })])
  return identity
}

const orderInfo = record({
  orderAmount: amount,
  pointAmount: orZero(amount),
  ewalletAmount: orZero(amount),
  cardAmount: orZero(amount),
  cardShopName: text,
  /** The shop's coupon, and the platform's. */
  shopCardAmount: orZero(amount),
  platCardAmount: orZero(amount),
  money: amount,
  givePoint: num,
  dateTime: text,
  txn_seqno: text,
  orderSn: text,
  shopBranchName: text,
  shop_code: text,
})

export type OrderInfo = Clean<typeof orderInfo>

export const getOrderInfo = (orderSn: string) =>
  asApiResult(
    postToPayService({
      path: 'pay/api/pay/order-info',
      body: { orderSn, timestamp: createTimestamp() },
      as: orderInfo,
    }),
  )
