import type { Id } from '../../base/types'
import type { HeldAddress, UserAddress } from '../../domain/user/address'
import type { PageTable } from '../../engine/declared'

declare module '../../engine/declared' {
  interface Pages {
    'packagePageA/pages/my/address/address-list': {
      query: { from?: 'order'; addressId?: Id }
      tells: { renovateOrder: HeldAddress }
    }
    'packagePageA/pages/my/address/address-edit': {
      query: { type: 'add' } | { type: 'edit'; id: Id }
      /** A new address has no `id` yet. */
      tells: { saved: UserAddress; deleted: undefined }
    }
  }
}

export default {
  'packagePageA/pages/my/address/address-list': () => import('./AddressListPage.vue'),
  'packagePageA/pages/my/address/address-edit': () => import('./AddressEditPage.vue'),
} satisfies PageTable
