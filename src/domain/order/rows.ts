import type { PagedList } from '../../ui/loads'

/** What has gone on shows that in its row, which stays where it is, also where the server `drops` it from this list. */
export function setRow<Row extends { id: string }>(
  list: PagedList<Row>,
  { id }: Row,
  changes: Partial<Row>,
  drops: boolean,
): void {
  // A refresh may have put another record in its place.
  const at = list.rows.findIndex((one) => one.id === id)
  const row = list.rows[at]
  if (!row) return
  if (drops) list.unlist(row)
  else list.repeatRefresh()
  list.rows[at] = { ...row, ...changes }
}
