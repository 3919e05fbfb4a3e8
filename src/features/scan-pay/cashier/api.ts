/*
 * Asks the pay service what the cashier needs: what a shop takes and a user has, which coupons
 * fit, what an amount costs, and the order with its payment. The questions go through `post`,
 * which sends the token and shapes the answer. Making and paying an order go through `changeBy` as
 * well, whose result tells done, refused and unknown apart. `scanPayOrder` sends nothing: it
 * builds a body from a priced quote, to which `usePayment` adds the password before `createOrder`.
 */
import type { PayWay } from '../../../domain/pay/records'
import type { Identity } from '../../../domain/user/identity'
import { changeBy } from '../../../platform/change'
import { num, record, text, type Shape } from '../../../platform/clean'
import { asApiResult, createTimestamp, postToPayService } from '../../../platform/payService'
import { clientCode } from '../../../platform/request'
import { isPositive } from '../../../ui/format'
import {
  couponIds,
  createdOrder,
  initData,
  onGoingData,
  scanPayPricing,
  type Deductions,
  type InitData,
  type Quote,
  type ScanPayCoupon,
} from './records'

/** Who pays whom. `shopId` is the shop's number at the payment provider, not the app's own id. */
export interface Parties {
  shopId: string | undefined
  user: Identity
}

/** With what the shop takes, and what the user has for it. */
export interface Till extends Parties {
  initData: InitData
}

type Body = Record<string, unknown>

const post = <T>(name: string, body: Body, as: Shape<T>) =>
  asApiResult(postToPayService({ path: `pay/api/pay/${name}`, body, withToken: true, as }))

const clients = () => ({ client: clientCode(), client_type: clientCode() })

export function getInitData({ shopId, user }: Parties) {
  const { client, client_type } = clients()
  const body = { shopId, client, userId: user.sn, openId: user.mnp_config.openid, client_type }
  return post('initialize-query-pay', body, initData)
}

/** 1 offers a member card's top-up, 2 a welfare card's. */
export const getRecharge = ({ shopId, user }: Parties) =>
  post('card-recharge', { shopId, ...clients(), userId: user.sn }, num)

export const getDefaultPricing = ({ shopId, user }: Parties, orderAmount: string) =>
  post('default-query-pay', { shopId, orderAmount, ...clients(), userId: user.sn }, scanPayPricing)

export const getShopCouponIds = ({ shopId, user }: Parties, orderAmount: string) =>
  post('query-shop-coupon', { shopId, orderAmount, client: clientCode(), userId: user.sn }, couponIds)

/** Which platform coupons go with this shop coupon. */
export function getPlatCouponIds({ shopId, user }: Parties, orderAmount: string, beside?: ScanPayCoupon) {
  // Without `beside` the id is undefined, which JSON leaves out, so the body then names no shop
  // coupon.
  const body = { shopId, orderAmount, client: clientCode(), couponListId: beside?.couponListId, userId: user.sn }
  return post('query-coupon', body, couponIds)
}

/** `byPoints`: the user has just switched points on. */
export function getPricing(till: Till, orderAmount: string, wanted: Deductions, byPoints = false) {
  const { coupon, platCoupon, ewallet, card, useIntegral } = wanted
  // 1 only right after points were switched on; it is sent along with a card or with points, and
  // left out with neither.
  const cardPayStatus = Number(byPoints)
  // A flag of 0 or 1 goes out for each means of payment, but its details only if it is chosen,
  // since spreading undefined or false adds nothing. With a card chosen and points just switched
  // on, the body holds `isUseCard` 1, `isUsePoint` 1 and `cardPayStatus` 1.
  const body = {
    shopId: till.shopId,
    orderAmount,
    isUseCoupon: coupon ? 1 : 0,
    isUseCard: card ? 1 : 0,
    isUsePoint: useIntegral ? 1 : 0,
    isUsePlatformCoupon: platCoupon ? 1 : 0,
    client: clientCode(),
    clientType: clientCode(),
    isUseEwallet: ewallet ? 1 : 0,
    userId: till.user.sn,
    ...(coupon && { couponListId: coupon.couponListId, couponMoney: coupon.couponMoney }),
    ...(platCoupon && { platformCouponListId: platCoupon.couponListId, platformCouponMoney: platCoupon.couponMoney }),
    ...(ewallet && { ewallet: { balance: ewallet.balance, index: ewallet.index } }),
    ...(card && { cardPayStatus, cardId: card.cardId, cardType: card.cardType, balance: card.balance }),
    ...(useIntegral && { point: till.initData.point, cardPayStatus }),
  }
  return post('assign-query-pay', body, scanPayPricing)
}

/**
 * Covers an address that is empty as well as data that has not loaded, so the body has a value in
 * either case.
 */
export const clientIp = (data?: InitData): string => data?.ip || '127.0.0.1'

export function scanPayOrder({ shopId, user, initData }: Till, quote: Quote, payWay: PayWay, remark: string) {
  // Price and deductions come from the same quote, so that the order names just what was priced.
  const { price, used } = quote
  const { coupon, platCoupon, ewallet, card } = used
  // Points that take nothing off are not spent, even with the switch on.
  const pointUsed = used.useIntegral && isPositive(price.pointMoney) ? price.point : 0
  // The list stays empty when nothing is left to pay. With a card and 41.80 left for Alipay,
  // `payMethodsArr` becomes ALIPAY_APP and BALANCE; a card that covers everything gives BALANCE
  // alone.
  const channel = isPositive(price.money) ? [payWay === 1 ? 'WECHAT_WXA' : 'ALIPAY_APP'] : []
  return {
    txn_type: 'SECURED_CONSUME',
    user_type: user.is_activate ? 'REGISTERED' : 'ANONYMOUS',
    shopId,
    orderAmount: Number(quote.orderAmount),
    money: price.money,
    pointUsed,
    generalPointUsed: pointUsed,
    couponListId: coupon?.couponListId ?? null,
    pointMoney: used.useIntegral ? price.pointMoney : 0,
    isScanCode: 1,
    // The order's kind, whichever app pays it.
    payWay: 4,
    client_ip: clientIp(initData),
    cardId: card?.cardId ?? null,
    prepaidMoney: card ? price.prepaidMoney : 0,
    contractFlag: Number(user.protocol_status),
    // Half of an emoji can't be encoded.
    orderRemarks: encodeURIComponent(remark.replace(/\p{Surrogate}/gu, '')),
    timestamp: createTimestamp(),
    client_type: clientCode(),
    pay_client: payWay === 1 ? 'WECHAT' : 'ALIPAY',
    client: clientCode(),
    payMethodsArr: card ? [...channel, 'BALANCE'] : channel,
    ewallet: ewallet && { ewalletAmount: price.ewalletMoney, index: ewallet.index },
    // "conponType" is the service's own spelling.
    platCoupon: platCoupon && {
      couponListId: platCoupon.couponListId,
      couponMoney: platCoupon.couponMoney,
      conponType: platCoupon.couponType,
    },
    user_id: user.sn,
    userCard: card && { cardType: card.cardType, cardId: card.cardId, prepaidMoney: price.prepaidMoney },
  }
}

/**
 * After an unknown result the order may exist, so `usePayment` looks for an unfinished one before
 * it makes another.
 */
export const createOrder = (order: Body) => changeBy(post('app-tradecreate', order, createdOrder))

/** Answers with Alipay's address; an order that leaves nothing for Alipay is paid by this call itself. */
export const appPay = (extra: Body) =>
  changeBy(post('app-pay', { ...extra, client: clientCode() }, record({ gateway_url: text })))

/**
 * An answer without an `orderSn` means that nothing is unfinished.
 */
export function getOngoingOrder({ shopId, user }: Parties) {
  const [timestamp, openid] = [createTimestamp(), user.mnp_config.openid]
  return post('ongoing-order', { shopId, timestamp, client_type: clientCode(), userId: user.sn, openid }, onGoingData)
}
