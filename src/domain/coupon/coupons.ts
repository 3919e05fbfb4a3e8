import type { Id } from '../../base/types'
import { navigateTo } from '../../engine/stack'
import { read } from '../../platform/calls'
import { changeBy } from '../../platform/change'
import { amount, flag, id, list, num, orZero, record, text, type Clean } from '../../platform/clean'
import { untilNewest } from '../../platform/newest'
import { myRequest } from '../../platform/request'
import { toast } from '../../ui/feedback'
import { useBusyRows } from '../../ui/useBusy'

/** What every list says of a coupon. */
export const couponFields = {
  id,
  name: text,
  /** 0 the platform's own. */
  shop_id: num,
  /** 0 a coupon, 1 a voucher, which is bought. */
  data_type: num,
  /** 1 in orders, 2 at the counter. */
  how_to_use: num,
  money: amount,
  /** 1 has no threshold. */
  condition_type: num,
  condition_money: orZero(amount),
  use_scene_desc: text,
  user_time_desc: text,
}

/** A coupon or voucher on offer, with this user's counts. */
export const couponOfferFields = {
  ...couponFields,
  /** 1 without limit, 2 `get_num` a user, 3 `get_num` a day. */
  get_num_type: num,
  get_num: num,
  /** Copies that the user has received, ever and today. */
  is_get_num: num,
  today_num: num,
  /** It can be received; 0 while it is held. */
  is_receive: flag,
  /** 0 until it was received. */
  is_get: num,
  buy_money: amount,
}

const coupon = record(couponFields)
export type Coupon = Clean<typeof coupon>
export const couponOffer = record(couponOfferFields)
export type CouponOffer = Clean<typeof couponOffer>

const offers = (url: string) => (shop_id: Id) => read(url, { shop_id }, record({ lists: list(couponOffer) }))

/** A local merchant's own. */
export const getShopCoupons = offers('coupon/getCouponList')
/** The platform's that count in a shop. */
export const getPlatformCoupons = offers('coupon/platformCouponList')

type Counts = Pick<CouponOffer, 'get_num_type' | 'get_num' | 'is_get_num' | 'today_num'>

export const isWithinLimit = ({ get_num_type, get_num, is_get_num, today_num }: Counts): boolean =>
  get_num_type === 2 ? is_get_num < get_num : get_num_type !== 3 || today_num < get_num

export const isReceivable = (offer: CouponOffer): boolean => offer.is_receive && isWithinLimit(offer)

/** The same where the server counts: `is_receive_num` of the copies received are used up or have run out. */
export const isOpenToUser = (offer: Counts & { is_receive_num: number }): boolean =>
  offer.is_get_num === offer.is_receive_num && isWithinLimit(offer)

type Terms = Pick<Coupon, 'money' | 'condition_type' | 'condition_money'>

/** "满30元可用" */
export const conditionOf = ({ condition_type, condition_money }: Terms): string =>
  condition_type === 1 ? '无门槛' : `满${condition_money}元可用`

/** "满30减5" */
export const reductionOf = ({ condition_type, condition_money, money }: Terms): string =>
  condition_type === 1 ? '无门槛' : `满${condition_money}减${money}`

/** Answers with the id of the user's own copy. */
export const getCoupon = (coupon_id: Id, { loading = true, coupon_code = '' } = {}) =>
  myRequest({
    url: 'coupon/getCoupon',
    method: 'POST',
    data: { coupon_id, ...(coupon_code && { coupon_code }) },
    as: record({ id }),
    loading,
  })

/** Tells the user how it went; true when the coupon is theirs. A pack's gift comes only with its `coupon_code`. */
export async function receiveCoupon(
  coupon_id: Id,
  { inServersWords = false, coupon_code = '' } = {},
): Promise<boolean> {
  const received = await changeBy(getCoupon(coupon_id, { loading: false, coupon_code }))
  if (received.is === 'done') toast((inServersWords && received.msg) || '领取成功', { icon: 'success' })
  else if (received.is === 'refused') toast(received.msg)
  return received.is === 'done'
}

/** For a list, which is read anew in any case: the coupon may be theirs though the answer was lost, or gone. */
export async function receiveListed(
  coupon_id: Id,
  reread: () => unknown,
  coupon_code?: string,
  /** How many of it are theirs by the list. */
  copies: () => number = () => 0,
): Promise<void> {
  const before = copies()
  const isReceived = await receiveCoupon(coupon_id, { coupon_code }).finally(reread)
  // A browser can have sent it twice, and the second is refused.
  if (!isReceived && copies() > before) toast('领取成功', { icon: 'success' })
}

/** The same for a list whose coupons are received one after the other: each is busy until the list shows how it went. */
export function useReceiving(reread: () => Promise<void>, copies = (_id: string): number | undefined => 0) {
  const { isBusy, once } = useBusyRows()
  const readAnew = untilNewest(reread)
  return {
    isReceiving: isBusy,
    receive: (id: string, code?: string) => once(id, () => receiveListed(id, readAnew, code, () => copies(id) ?? 0)),
  }
}

/** Opens a coupon's own page. */
export interface CouponData {
  id: Id
  name: string
  /** 1 not received, 2 received. */
  couponStatus: 1 | 2
  couponType: Id
  /** The user's own copy. */
  useId?: Id
  from?: 'platform'
  /** Reached through a scanned code; the shop's page is told. */
  isScanCode?: boolean
}

export function openCoupon(
  { id, name, shop_id, how_to_use }: Pick<Coupon, 'id' | 'name' | 'shop_id' | 'how_to_use'>,
  received: boolean,
  more?: Partial<CouponData>,
): void {
  const data: CouponData = { id, name, couponStatus: received ? 2 : 1, couponType: how_to_use, ...more }
  if (shop_id) navigateTo('packagePageA/pages/my/coupon/coupon-detail', { couponData: data })
  else navigateTo('packagePageA/pages/my/coupon/shop-coupon-detail', { data })
}
