import { usePagedList } from '../../platform/usePagedList'
import type { PagedList } from '../../ui/loads'
import type { Answer, Batch, Turn } from './platform'

/** A list of an outside platform, each of whose pages says itself how the list goes on. */
export function useOutsideList<Row>(ask: (turn: Turn) => Answer<Batch<Row>>, { later = false } = {}): PagedList<Row> {
  let cursor: Turn['cursor'] = {}
  const list: PagedList<Row> = usePagedList(
    ({ page_no: page }) => ask({ page, shown: page === 1 ? 0 : list.rows.length, cursor }),
    {
      later,
      rows(batch) {
        cursor = batch.cursor ?? {}
        return batch.rows
      },
      ends: (batch) => batch.last || list.rows.length === 0,
      looksLast: (batch) => !!batch.looksLast,
    },
  )
  return list
}
