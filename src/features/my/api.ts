import { myRequest, type RequestOptions } from '../../platform/request'
import type { ClaimNeeds, WelfareCard } from '../../domain/card/welfare'
import type { UserInfo } from '../../domain/user/user'
import { findRows } from '../../platform/usePagedList'

/** What the user has set up, and how they stand in the group-leader programme. */
export interface UserSetting extends ClaimNeeds {
  /** "-1" not applied, "0" under review, "1" leader, "2" refused. */
  distribution_member: number | string
  distribution_denial_reason: string
}

/** Orders in one state. */
export interface OrderCount {
  name: string
  num: number | string
}

export interface Advert {
  image: string
  /** A page of the operator's mini program. */
  link: string
}

export interface PendingCard extends WelfareCard {
  /** The account it was given to. */
  import_mobile: string
}

/** A canteen card: `status` 0 none, 1 found but not bound yet, 2 bound. The page that binds it reads the rest. */
export interface EasyCard {
  status: number | string
  title: string
}

/** The tab asks anew on every visit: an answer that isn't good leaves all as it was, in silence. */
async function ask<T>(options: RequestOptions<T>, loading = false): Promise<T | undefined> {
  const { code, data } = await myRequest<T>({ ...options, loading })
  return code === 1 ? data : undefined
}

async function askForList<Row>(url: string): Promise<readonly Row[] | undefined> {
  const data = await ask({ url, method: 'POST' })
  return data === undefined ? undefined : findRows<Row>(data)
}

export const getUser = (loading: boolean) => ask<UserInfo>({ url: 'user/center' }, loading)
export const getUserSetting = (loading: boolean) => myRequest<UserSetting>({ url: 'user/info', loading })
export const getOrderStat = () => askForList<OrderCount>('order/orderstat')
/** Hotel orders that wait for the check-in. */
export const getHotelTraces = () => ask<{ num: number | string }>({ url: 'hotel/hotelOrder/hotelOrderTraces' })
export const getShopCredit = () => ask({ url: 'credit/getshopcredit_list', method: 'POST' })
export const getAdverts = () => askForList<Advert>('useradv')
export const getPendingCards = () => askForList<PendingCard>('card/checkCardCashInactivateData')
export const checkCard = () => ask<EasyCard>({ url: 'EasyCard/checkCard', method: 'POST' })
