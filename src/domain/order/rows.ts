import type { PagedList } from '../../ui/loads'

/** What has gone on shows that in its row, which stays where it is, also where the server `drops` it from this list. */
export function setRow<Row extends object>(
  list: PagedList<Row>,
  row: Row,
  changes: Partial<Row>,
  drops: boolean,
): void {
  const at = list.rows.indexOf(row)
  if (at < 0) return
  if (drops) list.unlist(row)
  else list.repeatRefresh()
  list.rows[at] = { ...row, ...changes }
}
