import type { Id } from '../../base/types'
import { navigateTo } from '../../engine/stack'
import { flag, id, record, text, type Clean } from '../../platform/clean'

export const userAddress = record({
  id,
  contact: text,
  telephone: text,
  province: text,
  city: text,
  district: text,
  /** Street, building and door. */
  address: text,
  is_default: flag,
})
export type UserAddress = Clean<typeof userAddress>

export const fullAddress = (at: Pick<UserAddress, 'province' | 'city' | 'district' | 'address'>) =>
  at.province + at.city + at.district + at.address

/** What a checkout keeps of its address; all empty while it has none. */
export interface HeldAddress {
  addressId: string
  psAddress: string
  userInfo: { carrier_name: string; carrier_mobile: string }
}

export const heldAddress = (at?: UserAddress): HeldAddress => ({
  addressId: at?.id ?? '',
  psAddress: at ? fullAddress(at) : '',
  userInfo: { carrier_name: at?.contact ?? '', carrier_mobile: at?.telephone ?? '' },
})

/**
 * Opens the address book as a checkout's picker. `renovateOrder` hears each change of what the checkout holds, so that it
 * can settle again: the user picked an address, edited the one it holds, or that one is no longer in the book.
 */
export const pickAddress = (addressId: Id | undefined, renovateOrder: (held: HeldAddress) => unknown) =>
  navigateTo(
    'packagePageA/pages/my/address/address-list',
    { from: 'order', addressId: addressId ?? '' },
    { renovateOrder },
  )
