import { merchantFields } from '../../../domain/shop/merchants'
import { read, readByPost } from '../../../platform/calls'
import { id, list, record, text, type Clean } from '../../../platform/clean'
import type { PageFields } from '../../../platform/usePagedList'
import { category, categoryFields } from '../categories'

type Fields = Record<string, unknown>

function cardShopClass(value: unknown) {
  const row = record({ ...categoryFields, class_id: id, son: list(record({ class_id: id, name: text })) })(value)
  return { ...row, id: row.class_id }
}

export const getJointShopClasses = (data: Fields) => readByPost('card/jointShopClass', data, list(cardShopClass))

const cardScopeShop = record({ ...merchantFields, address: text })
export type CardScopeShop = Clean<typeof cardScopeShop>

export const getCardShops = (data: Fields & PageFields) =>
  read('card/cardShopLists', data, record({ lists: list(cardScopeShop) }))

/** `city_code` is the administrative code here, not the telephone code. */
export const getShopClasses = (city_code: string, shop_type: 1 | 2) =>
  read('shop/shopClassList', { city_code, shop_type }, list(category))
