import { onScopeDispose, shallowReactive } from 'vue'
import { quietly } from './change'
import { isNone, num } from './clean'
import { onlyNewest } from './newest'
import { asking, awaitsSignIn, NoAnswer, refusalOf, type ApiResult } from './request'
import { onceSignedIn, session } from './session'
import { toast } from '../ui/feedback'
import type { PagedList } from '../ui/loads'

/** After so many more pages without anything new, a server that sends rows is asked on a tap only, and any other no more. */
const mostIdle = 5

/** The fields by which the server counts a list's pages. */
export type PageFields = { page_no: number; page_size: number }

/** The rows of an answer, wherever they stand in it; `{}` is how the server writes "none". */
export type RowsOf<Data> = Data extends readonly (infer Row)[]
  ? Row
  : Data extends { lists: readonly (infer Row)[] } | { list: readonly (infer Row)[] } | { data: readonly (infer Row)[] }
    ? Row
    : never

export interface ListOptions<Data, Row> {
  /** Rows asked for at a time. */
  size?: number
  /** A page with fewer rows is the last one; `size` when left out. Not asked where the answer tells a `count`. */
  lastBelow?: number
  /** Whether an answer was the last one, where neither its length nor a `count` tells. `here` is how many rows there are with it. */
  ends?: (data: Data, here: number) => boolean
  /** Whether the footer says after an answer that there is no more, though the next page is still asked for. */
  looksLast?: (data: Data) => boolean
  /** False where `{}` in place of rows leaves open whether more will come. */
  noneEnds?: boolean
  /** Takes the rows out of the answer, where they stand elsewhere or are to become something else. */
  rows?: (data: Data) => readonly Row[]
  /** Loads nothing until the first `restart`. */
  later?: boolean
  /** Its `ListFooter` is out of sight, as in a closed popup, so a refusal is told in passing. */
  aside?: boolean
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
  {
    size = 10,
    lastBelow = size,
    ends,
    looksLast,
    noneEnds = true,
    rows: take = findRows,
    later = false,
    aside,
  }: ListOptions<Data, Row> = {},
): PagedList<Row, Data> {
  const rows = shallowReactive<Row[]>([])
  const state = shallowReactive({
    started: false,
    loading: false,
    ended: false,
    failed: false,
    refusal: '',
    needsSignIn: false,
    data: undefined as Data | undefined,
  })
  /** How far into the server's list we are, in rows: whole pages, less what it has dropped from them since. */
  let behind = 0
  const unlisted = new Set<string>()
  /** The request on its way begins the list anew. */
  let renewing = false
  const { begin, drop } = onlyNewest()

  /** `idle`: how many pages in a row have brought nothing new. */
  async function ask(anew = false, idle = 0): Promise<void> {
    const isNewest = begin()
    const { token } = session
    const first = anew ? 1 : Math.floor(behind / size) + 1
    const pages: Data[] = []
    let here = 0
    let empty = 0
    renewing = anew
    Object.assign(state, { started: true, loading: true, failed: false, refusal: '', needsSignIn: false })
    let answer: ApiResult<Data> | undefined
    try {
      const { quietly: unasked } = asking
      let goesOn = false
      do {
        const page_no = first + pages.length
        const next = () => load({ page_no, page_size: size }, page_no === 1 ? undefined : (pages.at(-1) ?? state.data))
        answer = await (unasked ? quietly(next) : next())
        if (answer.code !== 1 || !isNewest()) break
        pages.push(answer.data)
        const came = take(answer.data).length
        here += came
        empty = came ? 0 : empty + 1
        // Whoever is far down a list keeps their place when it is read anew.
        goesOn = anew && here < rows.length && empty <= mostIdle && !isLast(answer.data, page_no, here)
      } while (goesOn)
    } catch (error) {
      answer = undefined
      if (!(error instanceof NoAnswer)) throw error
    } finally {
      if (isNewest()) Object.assign(state, { loading: false, failed: answer?.code !== 1 })
    }
    if (!isNewest()) return
    // A guest who has gone on in the list keeps their place in it.
    if ((anew || answer?.code !== 1) && awaitsSignIn(token, answer)) onceSignedIn(() => isNewest() && ask(anew), token)
    if (!answer) return
    if (answer.code === 1) return accept(pages, first, anew, idle)
    Object.assign(state, refusalOf(answer))
    // Rows stay on screen, so the refusal has no place of its own.
    if (aside || rows.length) toast(answer.msg)
  }

  const sizeOf = (data: Data) => Math.max(take(data).length, findRows(data).length)
  function isLast(data: Data, page_no: number, here: number): boolean {
    const came = sizeOf(data)
    const count = num((data as { count?: unknown } | null)?.count)
    return ends?.(data, here) ?? (came === 0 || (count ? (page_no - 1) * size + came >= count : came < lastBelow))
  }

  async function accept(pages: Data[], first: number, anew: boolean, idle: number): Promise<void> {
    if (anew) {
      rows.splice(0)
      unlisted.clear()
      behind = 0
    }
    const hasNew = pages.map((data, at) => add(data, first + at)).at(-1)
    if (hasNew || state.ended) return
    // A page that brings nothing to see gives the footer no reason to ask on.
    if (idle < mostIdle) await ask(false, idle + 1)
    else state.ended = sizeOf(pages.at(-1)!) === 0
  }

  /** Whether there was anything new in it. */
  function add(data: Data, page_no: number): boolean {
    const before = (page_no - 1) * size
    // Rows move up when others are dropped, and down when new ones come: a page can bring some that are here already.
    // Unless it reaches back to what was asked before, equal rows without an id may well be two.
    const reachesBack = before < behind
    const comparable = reachesBack ? rows : rows.filter(idOf)
    const here = new Set(comparable.map(keyOf))
    const page = take(data)
    const fresh = here.size ? page.filter((row) => !here.has(keyOf(row))) : page
    rows.push(...fresh)
    state.data = data ?? ({} as Data)
    if (!noneEnds && isNone(data) && !Array.isArray(data)) return true
    behind = before + size
    state.ended = isLast(data, page_no, rows.length)
    return fresh.length > 0
  }

  const refresh = () => ask(true)
  const restart = () => {
    rows.splice(0)
    behind = 0
    Object.assign(state, { ended: false, data: undefined })
    return refresh()
  }
  const more = async () => {
    if (state.started && !state.loading && !state.ended) await ask()
  }
  const unlist = (row: Row) => {
    if (!rows.includes(row) || unlisted.has(keyOf(row))) return
    unlisted.add(keyOf(row))
    behind--
    // Nobody knows whether the answer on its way still counts it.
    if (state.loading) void ask(renewing)
  }
  const repeatRefresh = () => {
    if (state.loading && renewing) void ask(true)
  }
  const remove = (row: Row) => {
    unlist(row)
    if (rows.includes(row)) rows.splice(rows.indexOf(row), 1)
  }
  onScopeDispose(drop)
  if (!later) void refresh()

  return {
    rows,
    get status() {
      if (state.loading) return 'loading'
      return state.ended || (state.data !== undefined && looksLast?.(state.data)) ? 'nomore' : 'loadmore'
    },
    get failed() {
      return state.failed
    },
    get refusal() {
      return state.refusal
    },
    get needsSignIn() {
      return state.needsSignIn
    },
    get empty() {
      const isSettled = state.ended || (behind === 0 && !state.loading && !state.failed)
      return rows.length === 0 && state.data !== undefined && isSettled
    },
    get data() {
      return state.data
    },
    more,
    restart,
    refresh,
    remove,
    unlist,
    repeatRefresh,
  }
}

const idOf = (row: unknown) => (row as { id?: unknown }).id
const keyOf = (row: unknown) => JSON.stringify(idOf(row) || row)

/** Also for lists that come whole. */
export function findRows<Row>(data: unknown): readonly Row[] {
  const { lists, list, data: inner } = (data ?? {}) as Record<string, unknown>
  return ([data, lists, list, inner].find(Array.isArray) ?? []) as Row[]
}
