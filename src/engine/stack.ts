import { shallowReactive, shallowRef } from 'vue'
import { pageList, type PagePath, type PageWindow } from '../base/pageList'
import type { Opening, QueryOf, TellsOf } from './declared'
import { follow } from './history'
import { copyQuery, readAddress, type Query } from './address'

/** How a page hands results to the page that opened it. */
// eslint-disable-next-line @typescript-eslint/no-explicit-any -- each listener names the type of its own result
export type Listeners = Record<string, (result: any) => unknown>

export interface PageHooks {
  shown: Set<() => unknown>
  /** What stands on the page may have changed while it was on screen. */
  outdated: Set<() => unknown>
  hidden: Set<() => unknown>
  ended: Set<() => unknown>
  bottom: Set<() => unknown>
  pulledDown: Set<() => unknown>
  /** True keeps the page open. */
  back: Set<() => boolean>
}

export interface Page {
  readonly id: number
  readonly path: PagePath
  readonly query: Query
  readonly listeners: Listeners
  readonly window: PageWindow
  readonly hooks: PageHooks
  /** Set by the page at run time; its window's title until then. */
  title?: string
  /** The pull-down indicator is shown. */
  refreshing: boolean
  /** It has a frame on screen, which removes it once it has slid out. */
  framed: boolean
  /** The page's code has drawn; its shown step runs from then on. */
  mounted: boolean
  /** Gone from the stack; its frame may still be sliding out. */
  ended: boolean
}

type Flagged<Flag extends keyof PageWindow> = {
  [P in PagePath]: (typeof pageList)[P] extends Record<Flag, true> ? P : never
}[PagePath]
export type TabPath = Flagged<'tab'>
export type StackPath = Exclude<PagePath, TabPath>
export const homePath: TabPath = 'pages/index/index'

/** From the bottom up; the last page is the one on screen. */
const stack = shallowRef<Page[]>([])
/** Tab pages live on while another tab or page is on screen. */
const tabs = new Map<PagePath, Page>()
/** Every page with an instance, in the order they were made, and those still sliding out. */
const living = shallowReactive<Page[]>([])

let nextId = 1
let inFront = true
let motion: 'push' | 'back' | 'none' = 'none'
let guards: ((path: PagePath) => boolean)[] = []

export const engine = {
  get stack(): readonly Page[] {
    return stack.value
  },
  get living(): readonly Page[] {
    return living
  },
  get top(): Page | undefined {
    return stack.value.at(-1)
  },
  /** How the last change of the stack moves on screen. */
  get motion() {
    return motion
  },
}

export const isTabPath = (path: PagePath): path is TabPath => 'tab' in pageList[path]

/** Cancels the push of a page when it answers false. */
export function guardPushes(guard: (path: PagePath) => boolean): void {
  guards.push(guard)
}

function make(path: PagePath, query: Query = {}, listeners: Listeners = {}): Page {
  const hooks = () => new Set<never>()
  return shallowReactive<Page>({
    id: nextId++,
    path,
    query: copyQuery(query),
    listeners,
    window: pageList[path],
    hooks: {
      shown: hooks(),
      outdated: hooks(),
      hidden: hooks(),
      ended: hooks(),
      bottom: hooks(),
      pulledDown: hooks(),
      back: hooks(),
    },
    refreshing: false,
    framed: false,
    mounted: false,
    ended: false,
  })
}

/** The only way the stack changes: hides and shows pages, ends those that are gone, and lets the browser follow. */
function go(next: Page[], how: typeof motion, endTabs = false): void {
  const before = engine.top
  const after = next.at(-1)
  motion = how
  for (const page of next) {
    if (!living.includes(page)) living.push(page)
    if (page.window.tab) tabs.set(page.path, page)
  }
  stack.value = next
  if (before && before !== after) run(before, 'hidden')
  for (const page of living.slice()) {
    const kept = next.includes(page) || (!endTabs && tabs.get(page.path) === page)
    if (kept || page.ended) continue
    end(page)
    // After what it may still tell while going. A page in its place answers for it.
    if (!next.some(({ listeners }) => listeners === page.listeners))
      queueMicrotask(() => page.listeners.closed?.(undefined))
  }
  if (after && after !== before) run(after, 'shown')
  // A shown step may have gone on already.
  follow(stack.value)
}

function end(page: Page): void {
  if (page.ended) return
  page.ended = true
  if (tabs.get(page.path) === page) tabs.delete(page.path)
  call(page.hooks.ended)
  if (!page.framed) removePage(page)
}

/** Called by the page's frame once it has left the screen. */
export function removePage(page: Page): void {
  const at = living.indexOf(page)
  if (at >= 0) living.splice(at, 1)
}

function run(page: Page, hook: 'shown' | 'outdated' | 'hidden'): void {
  if (page.mounted && inFront) call(page.hooks[hook])
}

/** One page's broken step must not keep the others from running. */
export function call(hooks: Set<() => unknown>): void {
  for (const hook of hooks) {
    try {
      hook()
    } catch (error) {
      reportError(error)
    }
  }
}

/** Called by the page's frame when the page's own code has drawn. */
export function pageMounted(page: Page): void {
  page.mounted = true
  if (page === engine.top) run(page, 'shown')
}

/** The app left the front for another app, or came back. */
export function setInFront(value: boolean): void {
  if (value === inFront) return
  const top = engine.top
  if (!value && top) run(top, 'hidden')
  inFront = value
  if (value && top) run(top, 'shown')
}

/** For a change that came through after its page was left: the page on screen reads anew what it keeps fresh. */
export function readAnew(): void {
  if (engine.top) run(engine.top, 'outdated')
}

export function navigateTo<P extends StackPath>(path: P, ...opening: Opening<P>): void {
  const [query, listeners] = opening as [Query?, Listeners?]
  if (guards.every((guard) => guard(path))) go([...stack.value, make(path, query, { ...listeners })], 'push')
  else listeners?.closed?.(undefined)
}

/** Opens a page for one result, and answers with it; with nothing when the page closes without. */
export function openFor<P extends StackPath, Name extends keyof TellsOf<P>>(
  name: Name,
  path: P,
  query: QueryOf<P>,
): Promise<TellsOf<P>[Name] | undefined> {
  return new Promise((resolve) => {
    navigateTo(path, ...([query, { [name]: resolve, closed: resolve }] as unknown as Opening<P>))
  })
}

/** The new page takes the place of the one on screen, and answers to the same opener. */
export function redirectTo<P extends StackPath>(path: P, ...opening: Opening<P>): void {
  const [query, listeners] = opening as [Query?, Listeners?]
  go([...stack.value.slice(0, -1), make(path, query, listeners ? { ...listeners } : engine.top?.listeners)], 'none')
}

/** Ends every page and opens this one. */
export function reLaunch(path: PagePath, query?: Query): void {
  go([make(path, query)], 'none', true)
}

export function switchTab(path: TabPath): void {
  go([tabs.get(path) ?? make(path)], 'none')
}

/**
 * Goes back, at most to the first page; 0 stays. With `reload` the page then on top starts anew, with its query and its
 * opener's listeners: after a sign-in, for example.
 */
export function navigateBack(pages = 1, { reload = false } = {}): void {
  const next = stack.value.slice(0, Math.max(1, stack.value.length - pages))
  const top = next.at(-1)
  if (reload && top) {
    tabs.delete(top.path)
    next[next.length - 1] = make(top.path, top.query, top.listeners)
  }
  go(next, pages > 0 ? 'back' : 'none')
}

/** Runs a step that leads on from this page: now, or when nothing lies above it any more. */
export function whenOnTop(page: Page, step: () => unknown): void {
  if (engine.top === page) return void step()
  const lead = () => {
    // Another step may have led on first.
    if (engine.top !== page) return
    page.hooks.shown.delete(lead)
    step()
  }
  page.hooks.shown.add(lead)
}

/** For an answer that leads somewhere: it is nothing where the user has gone to another page meanwhile. */
export async function unlessLeft<T>(answer: Promise<T>): Promise<T | undefined> {
  const from = engine.top
  const value = await answer
  return engine.top === from ? value : undefined
}

/** What a back arrow does: one page back, and from an only page to the home tab. */
export function goBackOrHome(): void {
  if (stack.value.length > 1) navigateBack()
  else switchTab(homePath)
}

/** Follows an address from outside: a server's link, a push, a shared link. Unknown ones open nothing. */
export function openLink(address: string, { byOperator = false } = {}): boolean {
  const target = readAddress(address, byOperator)
  if (!target) return false
  if (isTabPath(target.path)) switchTab(target.path)
  else navigateTo(target.path, target.query)
  return true
}

const endSteps = new Set<() => unknown>()

/** For whatever must not outlive the app's run, such as an open connection; answers with how to forget it. */
export function onAppEnd(step: () => unknown): () => void {
  endSteps.add(step)
  return () => void endSteps.delete(step)
}

/** A delayed step of the app itself, which runs whatever page is on screen by then. */
export function later(ms: number, step: () => unknown): void {
  const timer = setTimeout(() => {
    forget()
    step()
  }, ms)
  const forget = onAppEnd(() => clearTimeout(timer))
}

/** Ends everything; the next start begins anew. */
export function resetEngine(): void {
  call(endSteps)
  endSteps.clear()
  for (const page of living.slice()) end(page)
  living.splice(0)
  tabs.clear()
  stack.value = []
  guards = []
  inFront = true
}
