import { amount, id, list, maybe, num, record, text, type Clean } from '../../platform/clean'
import { myRequest, type RequestOptions } from '../../platform/request'
import type { ClaimNeeds } from '../../domain/card/welfare'

const user = record({
  id,
  avatar: text,
  nickname: text,
  sn: text,
  card_balance: text,
  integral: text,
  voucher: text,
  coupon: text,
})

/** What the user has set up, and how they stand in the group-leader programme. */
export interface UserSetting extends ClaimNeeds {
  /** "-1" not applied, "0" under review, "1" leader, "2" refused. */
  distribution_member: number | string
  distribution_denial_reason: string
  /** The member number. */
  sn?: string
  mobile?: string
}
const userSetting = record({ distribution_member: text, distribution_denial_reason: text, sn: text, mobile: text })

/** Orders in one state. */
const orderCount = record({ name: text, num })
export type OrderCount = Clean<typeof orderCount>

const advert = record({
  image: text,
  /** A page of the operator's mini program. */
  link: text,
})
export type Advert = Clean<typeof advert>

const pendingCard = record({
  key: text,
  card_amount: amount,
  ShopTable: record({ name: text }),
  /** The account it was given to. */
  import_mobile: text,
})
export type PendingCard = Clean<typeof pendingCard>

/** A canteen card: `status` 0 none, 1 found but not bound yet, 2 bound. The page that binds it reads the rest. */
const easyCard = record({ status: maybe(num), title: text })
export type EasyCard = Clean<typeof easyCard>

/** The tab asks anew on every visit: an answer that isn't good leaves all as it was, in silence. */
async function ask<T>(options: RequestOptions<T>, loading = false): Promise<T | undefined> {
  const { code, data } = await myRequest<T>({ ...options, loading })
  return code === 1 ? data : undefined
}

export const getUser = (loading: boolean) => ask({ url: 'user/center', as: maybe(user) }, loading)
export const getUserSetting = (loading: boolean) =>
  myRequest<UserSetting>({ url: 'user/info', loading, as: userSetting })
export const getOrderStat = () => ask({ url: 'order/orderstat', method: 'POST', as: list(orderCount) })
/** Hotel orders that wait for the check-in. */
export const getHotelTraces = () => ask({ url: 'hotel/hotelOrder/hotelOrderTraces', as: record({ num }) })
export const getShopCredit = () => ask({ url: 'credit/getshopcredit_list', method: 'POST' })
export const getAdverts = () => ask({ url: 'useradv', method: 'POST', as: list(advert) })
export const getPendingCards = () =>
  ask({ url: 'card/checkCardCashInactivateData', method: 'POST', as: list(pendingCard) })
export const checkCard = () => ask({ url: 'EasyCard/checkCard', method: 'POST', as: easyCard })
