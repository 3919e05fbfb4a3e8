import type { Id } from '../../base/types'
import { amount, maybe, num, record, text } from '../../platform/clean'

/** 1 WeChat Pay, 2 Alipay. */
export type PayWay = 1 | 2

/** Opens the cashier. */
export interface PayInfo {
  orderId: Id
  orderSn?: string
  /** The order's kind as the server names it: "order", "trade", "telephoneBill". */
  orderType: string
  /** The caller's road, "offline", "xsOrder" or "telephoneBill": it decides where the result pages lead. */
  from?: string
  /** The order was settled online just now. The cashier knows by the order's id whether the kept settlement is its own. */
  cartStatus?: boolean
  /** A member card was chosen in the checkout. The cashier goes by the server's word instead. */
  useCardStatus?: boolean
  /** The way that is chosen at first. */
  isPay?: PayWay
}

/** Opens the cashier of vouchers. */
export interface VoucherPayInfo {
  orderId: Id
  orderSn: string
  from: 'voucher'
  price: string
  priceLine?: string
  shopName: string
  name: string
}

/** A payment on its way through a channel, as it travels between the app's pages. */
export interface PayHandoffData {
  /** "voucher", "recharge", "electricityBill", "telephoneBill", "orderFood", "hotel", "aggregatePay", or the cashier's. */
  from?: string
  orderType?: string
  orderId?: Id
  /** A voucher order goes by its number. */
  orderSn?: string
  payWay?: PayWay
  amount?: string | number
  /** The wallet password is asked first. */
  lianlianPwdPay?: 'wx' | 'ali' | 'lianlianPwd'
  orderAli?: 'ali'
  /** The return check begins by paying. */
  firstPay?: boolean
  /** The merchant whose page follows a top-up. */
  shopId?: Id
  /** Of that merchant; 1, a local one, where nobody knows. */
  shoptype?: Id
  is_recuperation?: Id
  /** Scan-to-pay: the body for the pay service. It can hold a password's cipher. */
  extra?: Record<string, unknown>
}

/** The same in the words of the mini program. Links come in either. */
export type MiniHandoffData = Omit<PayHandoffData, 'orderId' | 'payWay'> & { order_id?: Id; pay_way?: PayWay }

const handoffData = record({
  from: text,
  orderType: text,
  order_id: text,
  orderId: text,
  orderSn: text,
  pay_way: num,
  payWay: num,
  amount: maybe(amount),
  lianlianPwdPay: text,
  shopId: text,
  shoptype: maybe(num),
  is_recuperation: num,
})

/** What a hand-off record says, whoever wrote it. */
export function readPayment(data: unknown) {
  const { from, orderType, order_id, orderId, orderSn, pay_way, payWay, amount, lianlianPwdPay, ...shop } =
    handoffData(data)
  const id = order_id || orderId
  // These two are roads to the cashier, which the server doesn't know.
  const kind = orderType || (from === 'offline' || from === 'xsOrder' ? 'order' : from)
  return {
    from,
    kind,
    id,
    /** What the pay endpoints know the order by. */
    key: (kind === 'voucher' && orderSn) || id,
    way: ((pay_way || payWay) === 1 ? 1 : 2) as PayWay,
    amount,
    lianlianPwdPay,
    shop: { id: shop.shopId, shoptype: shop.shoptype ?? 1, is_recuperation: shop.is_recuperation },
  }
}

export type Payment = ReturnType<typeof readPayment>

/** Above a card part of so many fen, the wallet password is asked. */
export const passwordLimit = 200_00
