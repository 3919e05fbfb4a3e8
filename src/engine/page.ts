import { computed, getCurrentInstance, inject, onBeforeUnmount, type InjectionKey } from 'vue'
import { windowTitle } from '../base/config'
import { engine, goBackOrHome, whenOnTop, type Page, type PageHooks } from './stack'
import type { Arrived, Pages, QueryOf, TellsOf } from './declared'

export const pageKey: InjectionKey<Page> = Symbol('page')

type Told<Result> = undefined extends Result ? [result?: Result] : [result: Result]

function currentPage(): Page {
  const page = inject(pageKey)
  if (!page) throw new Error('Only a page and the components in it have a page')
  return page
}

/** What a page is, also where its bar doesn't say so. */
export const nameOf = (page: Page): string => page.title || windowTitle(page.window) || page.window.name || ''

/** The page that a component stands in. A page names its own path, to get its query and results typed. */
export function usePage<P extends keyof Pages | undefined = undefined>() {
  const page = currentPage()
  return {
    path: page.path,
    name: computed(() => nameOf(page)),
    query: page.query as Arrived<QueryOf<P>>,
    isOnTop: computed(() => engine.top === page),
    /** For a step that leaves the page or opens another: it waits while one that the user has opened lies above. */
    whenOnTop: (step: () => unknown) => whenOnTop(page, step),
    /** No other page lies below; decided anew when asked. */
    isOnly: () => engine.stack.length === 1,
    setTitle: (title: string) => void (page.title = title),
    stopPullDown: () => void (page.refreshing = false),
    /** Hands a result to the page that opened this one. Told while going back, it arrives after that page was shown. */
    tell<Name extends keyof TellsOf<P> & string>(name: Name, ...[result]: Told<TellsOf<P>[Name]>) {
      const listener = page.listeners[name]
      if (!listener) return
      delete page.listeners.closed
      queueMicrotask(() => listener(result))
    },
    leave: goBackOrHome,
  }
}

function useHook<Name extends keyof PageHooks>(
  name: Name,
  step: PageHooks[Name] extends Set<infer Step> ? Step : never,
) {
  const hooks = currentPage().hooks[name] as Set<typeof step>
  hooks.add(step)
  if (getCurrentInstance()) onBeforeUnmount(() => void hooks.delete(step))
}

/** Each time the page comes on screen, also when the app comes back from another app. */
export const onShown = (step: () => unknown) => useHook('shown', step)
/** A change came through after its page was left, and may concern what stands here. Somebody may be using the page. */
export const onOutdated = (read: () => unknown) => useHook('outdated', read)
/**
 * For what other pages change: read whenever this one is shown, and when it is outdated. `read` is for a step that leaves out
 * a load on its way: that can have been answered before the change.
 */
export function keepFresh(step: () => unknown, read = step): void {
  onShown(step)
  onOutdated(read)
}
export const onHidden = (step: () => unknown) => useHook('hidden', step)
/** The page's scroll area is near its end; how near stands in the page list. */
export const onReachBottom = (step: () => unknown) => useHook('bottom', step)
/** The page was pulled down; `stopPullDown` hides the indicator. */
export const onPullDown = (step: () => unknown) => useHook('pulledDown', step)
/** Before the browser's or the system's back control closes the page; true keeps it open. */
export const onBack = (step: () => boolean) => useHook('back', step)

/** Timers that end with the page, or with the component that set them. */
export function useTimers() {
  const page = currentPage()
  const running = new Set<ReturnType<typeof setTimeout>>()
  let stopped = false
  function stop() {
    stopped = true
    running.forEach(clearTimeout)
  }
  /** A late answer may still set one when the page has gone. */
  function keep(timer: ReturnType<typeof setTimeout>) {
    running.add(timer)
    if (stopped) stop()
    return () => clearTimeout(timer)
  }
  page.hooks.ended.add(stop)
  onBeforeUnmount(() => {
    stop()
    page.hooks.ended.delete(stop)
  })
  const after = (ms: number, step: () => unknown) => {
    const timer = setTimeout(() => {
      running.delete(timer)
      step()
    }, ms)
    return keep(timer)
  }
  return {
    after,
    /** For a delayed step that opens or leaves a page: `whenOnTop`, so many ms from now. */
    leaveAfter(ms: number, step: () => unknown) {
      let isWanted = true
      const forget = after(ms, () => whenOnTop(page, () => isWanted && !stopped && step()))
      return () => {
        isWanted = false
        forget()
      }
    },
    every: (ms: number, step: () => unknown) => keep(setInterval(step, ms)),
  }
}
