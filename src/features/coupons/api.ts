import type { Id } from '../../base/types'
import { couponFields, couponOfferFields } from '../../domain/coupon/coupons'
import { read } from '../../platform/calls'
import { change, type Change } from '../../platform/change'
import { id, list, maybe, num, record, text, type Clean } from '../../platform/clean'
import { standpoint } from '../../platform/location'
import { glance } from '../../platform/redeem'
import { myRequest } from '../../platform/request'
import { getHeld } from './held/api'
import { termsFields } from './terms'

/** Where the coupon centre looks. */
export function centrePlace() {
  const { lng, lat, adcode: city } = standpoint()
  return { lng, lat, city }
}
export type CentrePlace = ReturnType<typeof centrePlace>

const rushSlot = record({
  /** 0 not started, 1 running, 2 ended. */
  status: num,
  start_time: text,
  start_time_int: num,
  end_time_int: num,
})

const rushCoupon = record({
  ...couponFields,
  condition_type_desc: text,
  /** 1 of the running slot, 0 of the next. */
  is_shop: num,
  /** "receive", "use", or "rob" when sold out. */
  is_receive_status: text,
  is_get: num,
  /** 0 the whole platform, 1 the mall, 2 local merchants. */
  shop_type: num,
  /** None or 0 where it isn't narrowed to some shops or goods. */
  offline_scenes: num,
  online_scenes: num,
})
export type RushCoupon = Clean<typeof rushCoupon>

export const getPtCoupon = (addcode: string) =>
  read(
    'coupon/platformCouponList',
    { addcode },
    record({ get_coupon: text, time_list: list(rushSlot), lists: list(rushCoupon) }),
  )

const centreCoupon = record({
  ...couponOfferFields,
  /** 2 has a limited total, of which so many are `remaining`. */
  send_total_type: num,
  remaining: maybe(num),
  is_receive_num: num,
})
export type CentreCoupon = Clean<typeof centreCoupon>

const centreShop = record({ id, name: text, logo: text, shoptype: num, coupon_lists: list(centreCoupon) })

/** `shop_type` 2 is the mall, 1 the merchants nearby. */
type CentreScope = CentrePlace & { shop_type: 1 | 2 }

export const getCouponCenterClassify = (scope: CentreScope) =>
  read('coupon/getCouponCenterClassify', scope, list(record({ id, name: text })))

export const getCouponCenter = (scope: CentreScope, classify: Id) =>
  read('coupon/getCouponCenter', { ...scope, classify }, list(centreShop))

const exchanged = record({ user_mobile: text, coupon_id: id })

async function heldCopies() {
  const held = await glance(() => getHeld(false, 'valid'))
  return held?.code === 1 ? held.data.lists.flatMap((group) => group.coupon_list) : undefined
}

/** A browser can have sent the code twice. It is refused as used then, though it has just brought its coupon. */
export async function exchangeCouponCode(coupon_code: string): Promise<Change<Clean<typeof exchanged>>> {
  const before = await heldCopies()
  const ended = await change('coupon/couponIncorporation', { coupon_code }, exchanged)
  if (ended.is !== 'refused' || ended.code !== 0 || !before) return ended
  const brought = (await heldCopies())?.find((copy) => !before.some(({ id }) => id === copy.id))
  return brought ? { is: 'done', data: { coupon_id: brought.coupon_id, user_mobile: '' }, msg: '' } : ended
}

const platformCoupon = record({
  ...termsFields,
  condition_type_desc: text,
  /** Where it counts, in words. */
  coupon_title: text,
  shop_type: num,
  offline_scenes: num,
  online_scenes: num,
  is_receive_num: num,
})

export const getPlatformCouponDetails = (coupon_id: Id) =>
  read('coupon/getPlatformCouponDetails', { coupon_id }, platformCoupon)

export type ScanKind = 'coupon_scan_code' | 'voucher_scan_code'

/** Tells the platform that the news of a till's scan has arrived. */
export const couponSign = (coupon_code: string, type: ScanKind) =>
  myRequest({ url: 'coupon/couponSign', method: 'POST', data: { coupon_code, type }, loading: false })
