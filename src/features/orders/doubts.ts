import type { Order } from '../../domain/order/detail'
import { quietly } from '../../platform/change'
import type { PagedList } from '../../ui/loads'

/** An order that its list has to tell of, and what the order itself told. */
export type Doubt = { id: string; story?: string }

export const doubtOf = (id: string, order: Order): Doubt => ({
  id,
  story: JSON.stringify([order.order_status, order.aftersale_status, order.order_goods, order.officcode_list]),
})

/**
 * Reads a list for orders in doubt, and says whether it did: once for each story, since a list may count in its own way, and
 * would else be read at every return.
 */
export function useDoubts(list: PagedList) {
  const heard = new Map<string, string>()
  return async (doubts: (Doubt | undefined)[]): Promise<boolean> => {
    if (!doubts.some((one) => one && (!one.story || heard.get(one.id) !== one.story))) return false
    await quietly(list.refresh)
    // One that was asked for meanwhile takes its place, and may fail.
    if (!list.failed && list.status !== 'loading')
      for (const one of doubts) if (one?.story) heard.set(one.id, one.story)
    return true
  }
}
