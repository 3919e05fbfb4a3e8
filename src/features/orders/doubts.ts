import type { Order } from '../../domain/order/detail'
import { quietly } from '../../platform/change'
import type { PagedList } from '../../ui/loads'

/** An order whose row may be wrong. Its `story` is what the order itself told, and missing where that is gone or refused. */
export type Doubt = { id: string; story?: string }

export const doubtOf = (id: string, order: Order): Doubt => ({
  id,
  story: JSON.stringify([order.order_status, order.aftersale_status, order.order_goods, order.officcode_list]),
})

/**
 * Reads a list anew for orders in doubt, and says whether it did. Once for each story is enough: where a list goes on telling
 * another, it would be read at every return.
 */
export function useDoubts(list: PagedList) {
  const heard = new Map<string, string>()
  return async (doubts: (Doubt | undefined)[]): Promise<boolean> => {
    if (!doubts.some((one) => one && (!one.story || heard.get(one.id) !== one.story))) return false
    await quietly(list.refresh)
    // Another read that began meanwhile takes this one's place, and may fail.
    if (!list.failed && list.status !== 'loading')
      for (const one of doubts) if (one?.story) heard.set(one.id, one.story)
    return true
  }
}
