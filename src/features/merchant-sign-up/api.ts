import { getIdentity } from '../../domain/user/identity'
import { sendSms } from '../../domain/user/sms'
import { read, readByPost } from '../../platform/calls'
import { change } from '../../platform/change'
import { id, list, record, text, type Clean } from '../../platform/clean'
import { aboutTheApp, myRequest, type ApiResult } from '../../platform/request'

export const getPoster = () => read('index/config', {}, record({ poster_image: text }))

const checkShopAccount = (mobile: string, loading = true) =>
  myRequest({ url: 'shopApply/checkShopAccount', method: 'POST', data: { mobile }, loading })

/** The number that signs up, and why it may not. */
export interface Applicant {
  phone: string
  refusal?: string
}

export async function getOwnApplicant(): Promise<ApiResult<Applicant>> {
  const user = await getIdentity()
  const phone = user.data.mobile
  if (user.code !== 1) return { ...user, data: { phone } }
  const { code, msg } = await checkShopAccount(phone, false)
  // A gateway's error page or an expired sign-in is no verdict on the number.
  if (code === 1 || aboutTheApp.includes(code)) return { code, msg, data: { phone } }
  return { code: 1, msg, data: { phone, refusal: msg || '该手机号已入驻成为商家，换个手机号试试！' } }
}

/** Whether a number belongs to a merchant by now. */
export async function isMerchant(mobile: string): Promise<boolean> {
  const { code } = await checkShopAccount(mobile, false)
  return code !== 1 && !aboutTheApp.includes(code)
}

export const messageKey = 'SJSQYZ'

/** Only a number that may still sign up gets a code. */
export async function sendSignUpCode(mobile: string): Promise<ApiResult> {
  const verdict = await checkShopAccount(mobile)
  return verdict.code === 1 ? sendSms(mobile, messageKey) : verdict
}

const category = record({ id, name: text })
export type Category = Clean<typeof category>

/** Several store types may share a `type`, by which their categories are asked for. */
const storeType = record({ id, type: text, name: text })
export type StoreType = Clean<typeof storeType>

export const getStoreTypes = () => readByPost('shopApply/selectStoreType', {}, list(storeType))

/** The first level's `pid` is 0. */
export const getCategories = (shop_type: string, pid = '0') =>
  readByPost('shopApply/selectShopCategory', { pid, shop_type }, list(category))

const newShop = record({ mobile: text, shop_url: text, download_url: text })
export type NewShop = Clean<typeof newShop>

export const registerShop = (data: Record<'mobile' | 'name' | 'shop_type' | 'cid' | 'cid_two', string>) =>
  change('shopApply/shopSettled', data, newShop)
