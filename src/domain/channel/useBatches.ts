import { usePagedList } from '../../platform/usePagedList'
import type { PagedList } from '../../ui/loads'
import type { Answer, Batch, Turn } from './platform'

/** A list of an outside platform, each of whose pages says itself how the list goes on. */
export function useBatches<Row>(ask: (turn: Turn) => Answer<Batch<Row>>, { later = false } = {}): PagedList<Row> {
  let cursor: Turn['cursor'] = {}
  let shown = 0
  return usePagedList(
    ({ page_no: page }) => {
      if (page === 1) shown = 0
      return ask({ page, shown, cursor })
    },
    {
      later,
      rows(batch) {
        cursor = batch.cursor ?? {}
        shown += batch.rows.length
        return batch.rows
      },
      ends: (batch) => batch.last || shown === 0,
      looksLast: (batch) => !!batch.looksLast,
    },
  )
}
