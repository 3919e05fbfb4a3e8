import type { Id } from '../../base/types'
import { userAddress } from '../../domain/user/address'
import { id, list, record } from '../../platform/clean'
import { myRequest } from '../../platform/request'

/** The default address first; of several, the last. */
function inDisplayOrder(data: unknown) {
  const all = list(userAddress)(data)
  const first = all.findLast((one) => one.is_default)
  return first ? [first, ...all.filter((one) => one !== first)] : all
}

export const getAddresses = () => myRequest({ url: 'useraddress/lists', loading: false, as: inDisplayOrder })

const regionIds = record({ province_id: id, city_id: id, district_id: id })

function withRegionIds(data: unknown) {
  const address = userAddress(data)
  return { ...address, ...regionIds(address) }
}

export const getAddress = (id: Id) =>
  myRequest({
    url: 'useraddress/detail',
    data: { id },
    loading: false,
    as: withRegionIds,
  })

export interface AddressFields {
  contact: string
  telephone: string
  address: string
  is_default: 0 | 1
  province_id: string
  city_id: string
  district_id: string
  latitude: number | ''
  longitude: number | ''
}

/** Without an id it is a new one. */
export const saveAddress = (fields: AddressFields, id?: Id) =>
  myRequest({
    url: id === undefined ? 'useraddress/add' : 'useraddress/update',
    method: 'POST',
    data: { ...fields, street: '', ...(id !== undefined && { id }) },
  })

export const deleteAddress = (id: Id) => myRequest({ url: 'useraddress/del', method: 'POST', data: { id } })
