import { device } from '../../device'
import { usePage } from '../../engine/page'

/** What an outside site has added to the address it leads back to, before its "#" or after it. */
export const useLanding = <Q extends object>(): Partial<Q> => ({
  ...(device.app.launchQuery() as Partial<Q>),
  ...usePage().query,
})
