import type { Id } from '../../base/types'
import type { HeldAddress } from '../../domain/user/address'
import type { PageTable } from '../../engine/declared'

declare module '../../engine/declared' {
  interface Pages {
    'packagePageA/pages/my/address/address-list': {
      query: { from?: 'order'; addressId?: Id }
      tells: { renovateOrder: HeldAddress }
    }
    'packagePageA/pages/my/address/address-edit': {
      query: { type: 'add' } | { type: 'edit'; id: Id }
      tells: { changed: undefined }
    }
  }
}

export default {} satisfies PageTable
