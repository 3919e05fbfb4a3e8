import { shallowReactive, watch } from 'vue'
import { pageList } from '../base/pageList'
import { readAddress, type Address, type Query } from './address'

/*
 * The stack of pages is the truth, and the browser's history follows it:
 * - Each page has an entry, made when it opens. Queries never show in the address; the entry keeps them for a reload.
 * - `settle` leads the browser to the page on top, one step at a time: through entries that it has, or to new ones.
 * - A press of back takes the browser there first. The stack may go back too or stay, and the browser follows it again.
 * - Where entries are lost, their pages get new ones. An entry that isn't ours opens the app anew at its address.
 */

interface EntryState {
  run: number
  depth: number
  query?: Query
  /** The user who was there. */
  whose?: string
}

export interface BackControl {
  /** One press of the browser's or the system's back control. */
  back(): void
  /** A page whose address was typed by hand, or whose entry is left over from before a reload. */
  open(target?: Address): void
  /** Tells one user of the phone from the next. */
  whose(): string
}

/** The pages' entries, from the first page on. */
let trail = {
  /** Tells them from those of other starts. */
  run: 0,
  entries: [] as { key?: string; query?: Query; untouched?: boolean }[],
  /** The one where the browser stands. */
  depth: 0,
  /** How many entries the browser had after our last one. */
  length: 0,
}
/** Earlier runs of this start, whose entries the browser still has though their pages live on in newer ones. */
const leftRuns = new Set<number>()
let pages: readonly Address[] = []
let catchingUp: Promise<void> | undefined
/** Ends the wait for a step through the history that the app itself has asked for. */
let arrive: (() => void) | undefined
let control: BackControl | undefined

/**
 * Back on iPhones skips an entry that was made over 10 s after the last touch, and the one before it: from the second
 * page that would leave the app. So such an entry is made anew at the next touch.
 */
let lastTouch = -Infinity
const isTouched = () => performance.now() - lastTouch < 9000
const firstUntouched = () => trail.entries.findIndex((entry) => entry?.untouched)
function onTouch(): void {
  lastTouch = performance.now()
  if (firstUntouched() > 0) void settle()
}

/** Popups that a tap outside may close, the topmost last; a press of back closes them before the page. */
const popups = shallowReactive<(() => void)[]>([])

export function openPopup(close: () => void): () => void {
  popups.push(close)
  return () => {
    const at = popups.indexOf(close)
    if (at >= 0) popups.splice(at, 1)
  }
}

export function closeTopPopup(): boolean {
  const close = popups.at(-1)
  close?.()
  return close !== undefined
}

// A popup over the first page has an entry of its own: without it, back would leave the app.
const goal = () => pages.length - 1 + (pages.length === 1 && popups.length > 0 ? 1 : 0)
const pageAt = (at: number) => pages[Math.min(at, pages.length - 1)]!

/** The page that the browser's address names. What somebody else has seen there is not for this user. */
export function readEntry(whose = control?.whose()): Address | undefined {
  const target = readAddress(location.hash)
  const kept = history.state as EntryState | null
  return target && kept?.query && kept.whose === whose ? { ...target, query: kept.query } : target
}

export function startHistory(backControl: BackControl): () => void {
  control = backControl
  begin()
  addEventListener('popstate', onPopState)
  addEventListener('click', onTouch, true)
  const stopWatching = watch(() => popups.length, settle)
  return () => {
    removeEventListener('popstate', onPopState)
    removeEventListener('click', onTouch, true)
    stopWatching()
    popups.splice(0)
    control = undefined
  }
}

function begin(): void {
  const run = Math.max(Date.now(), trail.run + 1)
  trail = { run, entries: [{}], depth: 0, length: history.length }
  history.replaceState({ run, depth: 0 } satisfies EntryState, '')
}

/** The pages get new entries from here on. */
function beginAgain(): void {
  leftRuns.add(trail.run)
  begin()
  write('replaceState')
}

function write(how: 'pushState' | 'replaceState'): void {
  const { run, depth } = trail
  const at = how === 'pushState' ? depth + 1 : depth
  const { path, query } = pageAt(at)
  // Browsers write their history to disk.
  const kept = 'secret' in pageList[path] ? undefined : query
  history[how]({ run, depth: at, query: kept, whose: control?.whose() } satisfies EntryState, '', `#/${path}`)
  trail.depth = at
  const untouched = how === 'pushState' ? !isTouched() : trail.entries[at]?.untouched
  trail.entries[at] = { key: window.navigation?.currentEntry?.key, query, untouched }
  if (how === 'replaceState') return
  // A new entry ends all that were ahead.
  trail.entries.length = at + 1
  trail.length = history.length
}

export function follow(next: readonly Address[]): void {
  pages = next
  void settle()
}

/** Lets the browser catch up with the stack; answers once it has. */
export function settle(): Promise<void> {
  if (!control || pages.length === 0) return Promise.resolve()
  return (catchingUp ??= catchUp())
}

/** The entries of closed pages stay in the browser, with their queries, until a new entry takes their place. */
export async function dropEntriesAhead(): Promise<void> {
  await settle()
  if (!control || catchingUp) return
  write('pushState')
  await settle()
}

async function catchUp(): Promise<void> {
  try {
    // The page is drawn first: an entry takes slow phones as long as half a page.
    await Promise.resolve()
    const first = firstUntouched()
    // Back to below it: from there on the pages get new entries.
    if (first > 0 && first <= trail.depth && isTouched()) await traverse(first - 1)
    while (trail.depth !== goal()) {
      const target = goal()
      const last = trail.entries.length - 1
      // What opens by itself takes over an entry that is there; a touch makes a new one.
      if (trail.depth > target || (trail.depth < last && !isTouched())) await traverse(Math.min(target, last))
      else write('pushState')
    }
    if (trail.entries[trail.depth]?.query !== pageAt(trail.depth).query) write('replaceState')
    // The entries ahead are kept for what opens by itself. A frame in the page may have ended them, which only `navigation`
    // tells; the first page seldom has one.
    if (!window.navigation) {
      const isKept = trail.depth === 0 && trail.entries[1]?.untouched === false
      trail.entries.length = trail.depth + (isKept ? 2 : 1)
    }
  } catch (error) {
    // Safari takes only so many entries in half a minute.
    if ((error as Error).name !== 'SecurityError') throw error
    setTimeout(settle, 5000)
  } finally {
    catchingUp = undefined
  }
}

async function traverse(to: number): Promise<void> {
  const key = trail.entries[to]?.key
  const from = trail.depth
  // Unlike history.go, `navigation` steps over the entries that frames inside a page have added.
  if (!window.navigation && history.length !== trail.length) return forgetLostEntries(from, to)
  trail.depth = to
  // After a step that failed the browser may stand there already, and would tell of no arrival.
  if (key && key === window.navigation?.currentEntry?.key) return
  const isLost = await new Promise<boolean>((resolve) => {
    arrive = () => resolve(false)
    const look = () => resolve((history.state as EntryState | null)?.depth !== to)
    // A browser may drop the step without a word. The history would then never follow again.
    setTimeout(look, 3000)
    if (key && window.navigation) {
      const { committed, finished } = window.navigation.traverseTo(key)
      // The entry is gone, or the same tap has opened another app, which ends the step on iPhones.
      Promise.all([committed, finished]).catch(look)
    } else history.go(to - from)
  })
  if (isLost && control) forgetLostEntries(from, to)
}

/** Pages get new entries for those that are gone: ahead when a frame has added its own, behind beyond some fifty. */
function forgetLostEntries(from: number, to: number): void {
  if (to < from) return beginAgain()
  trail.depth = from
  trail.entries.length = from + 1
}

function onPopState(event: PopStateEvent): void {
  const state = event.state as EntryState | null
  if (state?.run === trail.run) {
    // A step of the app itself, for which the trail was changed ahead.
    if (state.depth === trail.depth) return arrive?.()
    const wentBack = state.depth < trail.depth
    trail.depth = state.depth
    // Chromium forgets the touch, too: its next back would skip the entries from which the app goes on without another.
    lastTouch = -Infinity
    if (wentBack) control?.back()
  } else if (state && leftRuns.has(state.run)) {
    // Back leads there. In WebKit so does the app's own step down to the first page, where a closed page's frame has made
    // steps: that closes nothing.
    const wentBack = trail.depth > 0
    beginAgain()
    if (wentBack) control?.back()
    arrive?.()
  } else {
    const target = readEntry()
    begin()
    return control?.open(target)
  }
  void settle()
}
