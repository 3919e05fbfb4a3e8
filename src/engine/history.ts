import { shallowReactive, watch } from 'vue'
import type { PagePath } from '../app/pageList'

/*
 * The stack of pages is the truth, and the browser's history follows it one step at a time: one entry for each page,
 * made when it opens. Queries never show in the address.
 */

interface EntryState {
  run: number
  depth: number
}

export interface BackControl {
  /** One press of the browser's or the system's back control. */
  back(): void
  /** An address typed by hand, or left over from before a reload. */
  open(address: string): void
}

let run = 0
/** Where the browser stands, and how far the entries made so far reach. */
let depth = 0
let keys: (string | undefined)[] = []
let paths: PagePath[] = []
let catchingUp = false
let caughtUp = Promise.resolve()
/** Ends the wait for a step through the history that the app itself has asked for. */
let arrive: (() => void) | undefined
let control: BackControl | undefined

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
const goal = () => paths.length - 1 + (paths.length === 1 && popups.length > 0 ? 1 : 0)
const address = (at: number) => `#/${paths[Math.min(at, paths.length - 1)]}`

export function startHistory(backControl: BackControl): () => void {
  control = backControl
  begin()
  addEventListener('popstate', onPopState)
  const stopWatching = watch(() => popups.length, settle)
  return () => {
    removeEventListener('popstate', onPopState)
    stopWatching()
    popups.splice(0)
    control = undefined
  }
}

function begin(): void {
  run = Date.now()
  depth = 0
  keys = []
  remember(history.replaceState.bind(history), location.hash || '#/')
}

function remember(write: typeof history.pushState, url: string): void {
  write({ run, depth } satisfies EntryState, '', url)
  keys[depth] = window.navigation?.currentEntry?.key
}

export function follow(next: PagePath[]): void {
  paths = next
  void settle()
}

/** Lets the browser catch up with the stack; answers once it has. */
export function settle(): Promise<void> {
  if (!catchingUp) caughtUp = catchUp()
  return caughtUp
}

async function catchUp(): Promise<void> {
  if (!control || paths.length === 0) return
  catchingUp = true
  while (depth !== goal()) {
    const target = goal()
    const last = keys.length - 1
    if (depth > target || depth < last) await traverse(Math.min(target, last))
    else {
      depth++
      remember(history.pushState.bind(history), address(depth))
    }
  }
  if (location.hash !== address(depth)) remember(history.replaceState.bind(history), address(depth))
  catchingUp = false
}

function traverse(to: number): Promise<void> {
  const key = keys[to]
  const steps = to - depth
  depth = to
  return new Promise((resolve) => {
    arrive = resolve
    if (key && window.navigation) {
      // Unlike history.go, this steps over the entries that frames inside a page have added.
      window.navigation.traverseTo(key).finished?.catch(() => resolve())
    } else history.go(steps)
  })
}

function onPopState(event: PopStateEvent): void {
  const state = event.state as EntryState | null
  if (state?.run !== run) {
    const target = location.hash
    begin()
    control?.open(target)
    return
  }
  if (state.depth === depth) return arrive?.()
  const wentBack = state.depth < depth
  depth = state.depth
  if (wentBack) control?.back()
  void settle()
}
