import type { Id } from '../../base/types'
import { userAddress } from '../../domain/user/address'
import { read } from '../../platform/calls'
import { change } from '../../platform/change'
import { id, num, record } from '../../platform/clean'

/** Where it lies; 0, 0 where the server doesn't tell. */
const place = record({ province_id: id, city_id: id, district_id: id, latitude: num, longitude: num })

function withPlace(data: unknown) {
  const address = userAddress(data)
  return { ...address, ...place(address) }
}

export const getAddress = (id: Id) => read('useraddress/detail', { id }, withPlace)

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
  change(id === undefined ? 'useraddress/add' : 'useraddress/update', {
    ...fields,
    street: '',
    ...(id !== undefined && { id }),
  })

export const deleteAddress = (id: Id) => change('useraddress/del', { id })
