/* How the controls see what is being loaded; `useLoad` and `usePagedList` of the platform make them. */

export interface Load<Data = unknown> {
  /** The latest good answer; it stays while the next one is asked for. */
  data: Data | undefined
  readonly loading: boolean
  /** The last request brought nothing that could be shown. */
  readonly failed: boolean
  /** Why nothing came, where the server has answered: its own words, if it has any. */
  readonly refusal: string
  /** It was refused only for want of a sign-in. */
  readonly needsSignIn: boolean
  /** Asks again: after a failure, a pull or a change. */
  again: () => Promise<void>
  /** Drops what is here and asks again: another id, tab or filter. */
  restart: () => Promise<void>
}

export interface PagedList<Row = unknown, Data = unknown> {
  readonly rows: Row[]
  /** As in the footer: ready for the next page, asking for it, or complete. */
  readonly status: 'loadmore' | 'loading' | 'nomore'
  /** The last request brought nothing, not even an empty page. */
  readonly failed: boolean
  /** As those of a `Load`. */
  readonly refusal: string
  readonly needsSignIn: boolean
  /** It has been answered, and there is nothing in it. */
  readonly empty: boolean
  /** The latest answer, for what it tells beside the rows. */
  readonly data: Data | undefined
  /** Asks for the next page; does nothing while one is on its way or when the list is complete. */
  more: () => Promise<void>
  /** Empties the list and begins again: another filter, tab or word. */
  restart: () => Promise<void>
  /** Reads as much anew as is here, and keeps the old rows until it has come: after a change. */
  refresh: () => Promise<void>
  /** Takes out a row that the server has dropped, without losing the one that moves up in its place. */
  remove(row: Row): void
  /** As `remove`, but the row stays on screen. */
  unlist(row: Row): void
  /** Follows the change of a row that stays: a refresh on its way may bring the old one back, and is asked for again. */
  repeatRefresh(): void
}
