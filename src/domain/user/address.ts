import type { Id } from '../../base/types'
import { navigateTo } from '../../engine/stack'
import { read } from '../../platform/calls'
import { flag, id, list, record, text, type Clean } from '../../platform/clean'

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

/** The default address first; of several, the last. */
function inDisplayOrder(data: unknown) {
  const all = list(userAddress)(data)
  const first = all.findLast((one) => one.is_default)
  return first ? [first, ...all.filter((one) => one !== first)] : all
}

export const getAddresses = () => read('useraddress/lists', {}, inDisplayOrder)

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

/** What to say where a tap on "pay" saw another address than the order would go to: it was edited on another phone. */
export const whatMoved = (seen: HeldAddress, now: HeldAddress): string | undefined =>
  JSON.stringify(seen) === JSON.stringify(now) ? undefined : '收货地址已更新，请确认后再支付'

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
