import { shallowRef, watch } from 'vue'
import type { ApiResult } from '../../platform/request'
import { usePagedList, type PageFields } from '../../platform/usePagedList'
import type { SortOrder, SortOption } from '../search/sort'

export const goodsOrders: SortOption[] = [
  { title: '推荐', field: 'is_recommend' },
  { title: '销量', field: 'sales' },
  { title: '价格', field: 'price', turns: true },
]

/** A paged list of goods that begins again with each order put into `order`, and with `reset` in its first one. */
export function useSortedGoods<Data>(
  request: (fields: PageFields & SortOrder) => Promise<ApiResult<Data>>,
  sort: SortOrder['sort'] = 'asc',
) {
  const first = (): SortOrder => ({ field: 'is_recommend', sort })
  const order = shallowRef(first())
  const goods = usePagedList((page) => request({ ...page, ...order.value }))
  watch(order, goods.restart)
  return { goods, order, reset: () => void (order.value = first()) }
}
