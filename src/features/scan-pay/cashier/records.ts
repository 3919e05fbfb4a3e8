import { trueLike } from '../../../domain/pay/scanned'
import { amount, flag, list, maybe, num, orZero, record, text, type Clean, type Shape } from '../../../platform/clean'

/** Goes back to the pay service as it came, a number or a text. */
const asSent =
  (shape: Shape<string>): Shape<string | number> =>
  (value) =>
    typeof value === 'number' ? value : shape(value)
const key = asSent(text)
const money = asSent(amount)
const part = asSent(orZero(amount))

const scanPayCoupon = record({
  couponListId: key,
  /** 0 the shop's, 1 the platform's. */
  couponType: num,
  couponMoney: money,
  conditionMoney: orZero(amount),
  useTimeEnd: num,
})
export type ScanPayCoupon = Clean<typeof scanPayCoupon>

/** `cardType` 0 is a member card, 1 a welfare card. */
const scanPayCard = record({ cardId: key, cardType: num, balance: money, shopName: text, logo: text })
export type ScanPayCard = Clean<typeof scanPayCard>

const scanPayEwallet = record({
  index: key,
  eWalletName: text,
  balance: money,
  useFlag: flag,
  useRules: text,
  /** It goes with no member or welfare card. */
  superCard: flag,
})
export type ScanPayEwallet = Clean<typeof scanPayEwallet>

const ewallet = record({
  /** The user has all-in-one cards for this shop. */
  ewalletFlag: flag,
  /** The shop takes such cards. */
  easytongFlag: flag,
  ewallets: list(scanPayEwallet),
})

export const initData = record({
  shopName: text,
  logo: text,
  ip: text,
  /** The shop writes orders off. */
  isSpecial: flag,
  /** An order that waits for its write-off; nothing else counts then. */
  orderSn: text,
  coupon: (value) => (Array.isArray(value) ? list(scanPayCoupon)(value) : undefined),
  prepaid: (value) => (Array.isArray(value) ? list(scanPayCard)(value) : undefined),
  point: num,
  pointMoney: orZero(amount),
  ewallet,
})
export type InitData = Clean<typeof initData>

export const scanPayPricing = record({
  /** Left for WeChat or Alipay. */
  money,
  giftPoint: num,
  ewalletMoney: part,
  point: num,
  pointMoney: part,
  couponListId: key,
  platformCouponListId: key,
  cardId: key,
  prepaidMoney: money,
  prepaidPassword: trueLike,
  // Of the default pricing only.
  ewallet,
  ewalletIndex: key,
})
export type ScanPayPricing = Clean<typeof scanPayPricing>

export const couponIds = record({ availableCouponId: list(text), disableCouponId: list(text) })
export type CouponIds = Clean<typeof couponIds>

export const createdOrder = record({
  /** 0: paid in full already. */
  app_pay: maybe(num),
  txn_seqno: text,
  user_id: key,
  /** 4003: the payer's ID photos are needed first. */
  ret_code: num,
})

export const onGoingData = record({
  /** Empty where there is no unfinished order. */
  orderSn: text,
  orderAmount: amount,
  money,
  payMethodsArr: list(text),
  prepaidPassword: trueLike,
})
export type OnGoingData = Clean<typeof onGoingData>

/** What pays besides WeChat or Alipay. */
export interface Deductions {
  coupon?: ScanPayCoupon
  platCoupon?: ScanPayCoupon
  ewallet?: ScanPayEwallet
  card?: ScanPayCard
  useIntegral: boolean
}

/** A price, with the amount and the deductions that it belongs to. An order is made of nothing else. */
export interface Quote {
  orderAmount: string
  used: Deductions
  price: ScanPayPricing
}
