import { onScopeDispose, shallowReactive } from 'vue'
import { NoAnswer, type ApiResult } from '../platform/request'
import { toast } from './feedback'

/** The fields by which the server counts a list's pages. */
export type PageFields = { page_no: number; page_size: number }

/** The rows of an answer, wherever they stand in it; `{}` is how the server writes "none". */
export type RowsOf<Data> = Data extends readonly (infer Row)[]
  ? Row
  : Data extends { lists: readonly (infer Row)[] } | { list: readonly (infer Row)[] } | { data: readonly (infer Row)[] }
    ? Row
    : never

interface Options<Data, Row> {
  /** Rows asked for at a time. */
  size?: number
  /** A page with fewer rows is the last one; `size` when left out. Not asked where the answer tells a `count`. */
  lastBelow?: number
  /** False where `{}` in place of rows leaves open whether more will come. */
  noneEnds?: boolean
  /** Takes the rows out of the answer, where they stand elsewhere or are to become something else. */
  rows?: (data: Data) => readonly Row[]
  /** Loads nothing until the first `restart`. */
  later?: boolean
}

export interface PagedList<Row = unknown, Data = unknown> {
  readonly rows: Row[]
  /** As in the footer: ready for the next page, asking for it, or complete. */
  readonly status: 'loadmore' | 'loading' | 'nomore'
  /** The last request brought nothing, not even an empty page. */
  readonly failed: boolean
  /** It has been answered, and there is nothing in it. */
  readonly empty: boolean
  /** The latest answer, for what it tells beside the rows. */
  readonly data: Data | undefined
  /** Asks for the next page; does nothing while one is on its way or when the list is complete. */
  more: () => Promise<void>
  /** Empties the list and begins again: another filter, tab or word. */
  restart: () => Promise<void>
  /** Begins again, but keeps the old rows until the new ones are here: after a pull or a change. */
  refresh: () => Promise<void>
}

/**
 * A list that comes page by page. `ListFooter` below its rows asks for the next page and shows how it stands.
 *
 *   const goods = usePagedList((page) => searchGoods({ ...page, keyword: keyword.value }))
 *   watch(keyword, goods.restart)
 *
 * `load` also gets the answer before, for servers that go on from a mark in it. Rows are shallow: to change one, put
 * a new record in its place.
 */
export function usePagedList<Data, Row = RowsOf<Data>>(
  load: (page: PageFields, previous: Data | undefined) => Promise<ApiResult<Data>>,
  { size = 10, lastBelow = size, noneEnds = true, rows: take = findRows, later = false }: Options<Data, Row> = {},
): PagedList<Row, Data> {
  const rows = shallowReactive<Row[]>([])
  const state = shallowReactive({
    started: false,
    loading: false,
    ended: false,
    failed: false,
    data: undefined as Data | undefined,
  })
  let pageNo = 1
  /** Answers to an earlier request than this one come too late. */
  let latest = 0

  async function ask(page_no: number): Promise<void> {
    const request = ++latest
    Object.assign(state, { started: true, loading: true, failed: false })
    let answer: ApiResult<Data> | undefined
    try {
      answer = await load({ page_no, page_size: size }, page_no === 1 ? undefined : state.data)
    } catch (error) {
      if (!(error instanceof NoAnswer)) throw error
    } finally {
      if (request === latest) Object.assign(state, { loading: false, failed: answer?.code !== 1 })
    }
    if (request !== latest || !answer) return
    if (answer.code === 1) accept(answer.data, page_no)
    else toast(answer.msg)
  }

  function accept(data: Data, page_no: number): void {
    const page = take(data)
    state.data = data
    if (page_no === 1) rows.splice(0)
    rows.push(...page)
    const none = !Array.isArray(data) && Object.keys(data ?? {}).length === 0
    if (none && !noneEnds) return
    pageNo = page_no + 1
    const count = (data as { count?: number | string } | null)?.count
    const last = count === undefined ? page.length < lastBelow : rows.length >= Number(count)
    state.ended = last || page.length === 0
  }

  const refresh = () => ask(1)
  const restart = () => {
    rows.splice(0)
    pageNo = 1
    Object.assign(state, { ended: false, data: undefined })
    return refresh()
  }
  const more = async () => {
    if (state.started && !state.loading && !state.ended) await ask(pageNo)
  }
  onScopeDispose(() => latest++)
  if (!later) void refresh()

  return {
    rows,
    get status() {
      if (state.loading) return 'loading'
      return state.ended ? 'nomore' : 'loadmore'
    },
    get failed() {
      return state.failed
    },
    get empty() {
      return rows.length === 0 && state.data !== undefined
    },
    get data() {
      return state.data
    },
    more,
    restart,
    refresh,
  }
}

/** Also for lists that come whole. */
export function findRows<Row>(data: unknown): readonly Row[] {
  const { lists, list, data: inner } = (data ?? {}) as Record<string, unknown>
  return ([data, lists, list, inner].find(Array.isArray) ?? []) as Row[]
}
