import type { Component } from 'vue'
import { expect } from 'vitest'
import { page as browser, userEvent } from 'vitest/browser'
import type { Answer, World } from '../sandbox/kit'
import { config, type Config } from '../src/base/config'
import type { PagePath } from '../src/base/pageList'
import { loadedPages } from '../src/app/pages'
import { pressBack, startApp } from '../src/app/start'
import { device, resetDevice, type Device } from '../src/device'
import { http } from '../src/device/browser/net'
import type { Query } from '../src/engine/address'
import { settle } from '../src/engine/history'
import { engine, isTabPath, navigateTo, type Listeners } from '../src/engine/stack'
import { firstMoment } from '../src/ui/firstMoment'

/*
 * Starts the real app against a world of its own and uses it as a person would:
 *
 *   const app = await openApp({ at: 'pages/my/index', signedIn: true })
 *   await app.tap('优惠券')
 *   await app.sees('我的优惠券')
 */

interface Opening {
  /** The page to start on; the home tab when left out. */
  at?: PagePath
  query?: Query
  /** What the opener of the page would hear. */
  listeners?: Listeners
  signedIn?: boolean
  /** False on the very first launch. */
  consent?: boolean
  device?: Parameters<typeof resetDevice>[0]
  phone?: Partial<World['phone']>
  settings?: Partial<Config>
  /** Stored on the device before the start. */
  stored?: Record<string, unknown>
  /** Components in the place of these pages' own, to try the house itself. */
  pages?: Partial<Record<PagePath, Component>>
  /** Endpoints that answer otherwise than the sandbox would, from the start. */
  answers?: Record<string, Partial<Answer>>
}

interface Override {
  answer?: Answer
  /** In ms, before the answer. */
  delay?: number
  /** An answer that isn't the API's own, such as a gateway's error page. */
  body?: string
  status?: number
  /** How many requests it answers; all when left out. */
  times?: number
}

let running: { stop: () => void; world: TestWorld; pages: PagePath[]; opening: Opening } | undefined
let opened = 0
let errors: (ErrorEvent | PromiseRejectionEvent)[] = []

const collect = (event: ErrorEvent | PromiseRejectionEvent) => void errors.push(event)

/** What nobody took care of; the app itself prevents the rest, after `collect` has heard of it. */
const uncaught = () =>
  errors.filter((event) => !event.defaultPrevented).map((event) => ('reason' in event ? event.reason : event.error))

/** A number in the wanted text must stand there whole: "￥1" isn't in "￥12.5". */
function holds(shown: string, text: string): boolean {
  const start = /^\d/.test(text) ? '(?<!\\d\\.?)' : ''
  const end = /\d$/.test(text) ? '(?!\\.?\\d)' : ''
  return new RegExp(start + text.replace(/[\\^$.*+?()[\]{}|]/g, '\\$&') + end).test(shown)
}

/** What Vue has warned of, and pages that couldn't be loaded or drawn. */
let warnings: unknown[] = []
const { warn } = console
console.warn = (...told: unknown[]) => {
  const [what, why] = told
  if (/^\[Vue warn\]|^Page /.test(String(what)))
    warnings.push(`${what} ${why instanceof Error ? why.stack : (why ?? '')}`)
  warn(...told)
}

/** For a test whose very point is a warning: answers with those so far, and forgives them. */
export const takeWarnings = () => warnings.splice(0)

/** What has gone wrong in the app since this was last asked. */
export function takeTrouble(): unknown[] {
  const trouble = [...uncaught(), ...takeWarnings()]
  errors = []
  return trouble
}

/** The real one, also where a test has stopped the clock. */
const { setTimeout } = globalThis
/** `VITE_LAG=200 npm test` holds each answer for up to so many ms, which shows the tests that pass by luck. */
const lag = Number(import.meta.env.VITE_LAG)
/** `VITE_LATE=400 npm test` looks at the page only after so many ms, as on a busy machine. */
const late = Number(import.meta.env.VITE_LATE)

/**
 * The sandbox as a test sees it: other people's doings, set answers, and what the app has sent. The app's requests and
 * the test's own reach it one at a time, in the order they were made, so that none overtakes another by chance.
 */
class TestWorld {
  private turn: Promise<unknown> = Promise.resolve()
  private delayed = new Set<string>()
  private isLeft = false
  /** How many of the app's requests wait for their answer. */
  unanswered = 0

  constructor(readonly base: string) {}

  /** An answer that a test has delayed is there to be overtaken. */
  private inTurn<T>(send: () => Promise<T>, isDelayed = false): Promise<T> {
    const answer = this.turn.then(send)
    this.turn = isDelayed
      ? this.turn.then(() => new Promise((next) => setTimeout(next, 50)))
      : answer.catch(() => undefined)
    return answer
  }

  /** The app's line to this world. */
  http: Device['http'] = async (request) => {
    const isDelayed = [...this.delayed].some((endpoint) => new URL(request.url).pathname.endsWith(endpoint))
    this.unanswered++
    const outcome = await this.inTurn(() => http(request), isDelayed)
    if (lag) await new Promise((next) => setTimeout(next, Math.random() ** 2 * lag))
    this.unanswered--
    return this.isLeft ? new Promise(() => {}) : outcome
  }

  /** The app has ended. An answer that is still on its way would act in the next test's app. */
  leave(): void {
    this.isLeft = true
  }

  private async post(path: string, body: unknown): Promise<Record<string, unknown>> {
    const request = { method: 'POST', headers: { 'content-type': 'application/json' }, body: JSON.stringify(body) }
    const answer = await this.inTurn(() => fetch(this.base + path, request))
    expect(answer.ok, `${path}: ${answer.status}`).toBe(true)
    return answer.json()
  }

  /** Somebody else does something, as on the sandbox's panel. */
  async act<T = unknown>(action: string, fields: Record<string, unknown> = {}): Promise<T> {
    return (await this.post(`do/${action}`, fields)).result as T
  }

  /** Lets an endpoint answer otherwise; `data` alone is a good answer. */
  answer(endpoint: string, answer: Partial<Answer>, more: Omit<Override, 'answer'> = {}): Promise<unknown> {
    const { code = 1, msg = '', data = {} } = answer
    return this.override(endpoint, { answer: { code, msg, data }, ...more })
  }

  override(endpoint: string, override: Override): Promise<unknown> {
    if (override.delay) this.delayed.add(endpoint)
    else this.delayed.delete(endpoint)
    return this.post(`override/${endpoint}`, { times: Number.MAX_SAFE_INTEGER, ...override })
  }

  async settings(): Promise<Partial<Config>> {
    return (await fetch(`${this.base}settings`)).json()
  }

  async set(changes: Partial<Pick<World, 'phone' | 'settings' | 'down'>>): Promise<void> {
    await this.post('set', changes)
    // The app's line to its phone opens only a moment after the start.
    Object.assign(config.phone, changes.phone)
  }

  /** The fields of every request to an endpoint so far. */
  async calls(endpoint: string): Promise<Record<string, string>[]> {
    return (await this.record()).calls.filter((call) => call.name === endpoint).map((call) => call.data)
  }

  async record(): Promise<Pick<World, 'calls' | 'faults'>> {
    return (await this.inTurn(() => fetch(`${this.base}record`))).json()
  }

  end(): Promise<unknown> {
    return this.post('end', {})
  }
}

export async function openApp(opening: Opening = {}): Promise<TestApp> {
  await closeApp()
  const world = new TestWorld(
    `${location.origin}/sandbox/t${Date.now().toString(36)}${opened++}-${crypto.randomUUID()}/`,
  )
  if (opening.phone) await world.set({ phone: opening.phone as World['phone'] })
  for (const [endpoint, answer] of Object.entries(opening.answers ?? {})) await world.answer(endpoint, answer)
  const settings = await world.settings()

  localStorage.clear()
  resetDevice({ http: world.http, ...opening.device })
  if (opening.consent !== false) device.storage.set('appAuthStatus', true)
  if (opening.signedIn) {
    device.storage.set('token', 'token-xiaoman')
    device.storage.set('socketkey', 'socket-xiaoman')
  }
  for (const [key, value] of Object.entries(opening.stored ?? {})) device.storage.set(key as never, value as never)

  for (const [path, component] of Object.entries(opening.pages ?? {})) loadedPages.set(path as PagePath, component)
  errors = []
  warnings = []
  addEventListener('error', collect)
  addEventListener('unhandledrejection', collect)
  return start(world, settings, opening)
}

/** Waits for nothing, so that the app finds the device as it was prepared. */
function start(world: TestWorld, settings: Partial<Config>, opening: Opening): TestApp {
  const { at: path = 'pages/index/index', query = {}, listeners } = opening
  const byStack = listeners && !isTabPath(path)
  // Tests tap what they have seen.
  firstMoment.lasts = 0
  const stop = startApp(
    document.querySelector('#app')!,
    { ...settings, logs: false, ...opening.settings },
    byStack ? undefined : { path, query },
  )
  running = { stop, world, pages: Object.keys(opening.pages ?? {}) as PagePath[], opening }
  if (byStack) navigateTo(path, query as never, listeners)
  return new TestApp(world)
}

/** The phone has ended the app, and the user opens it anew: only what the device keeps is left. */
export async function restartApp(at?: PagePath, query?: Query): Promise<TestApp> {
  const { stop, world, opening } = running!
  world.leave()
  await settle()
  stop()
  const next = new TestWorld(world.base)
  const settings = await next.settings()
  resetDevice({ http: next.http, ...opening.device })
  return start(next, settings, { ...opening, at, query, listeners: undefined })
}

/** Ends the app and fails the test for whatever went wrong unseen. */
export async function closeApp(): Promise<void> {
  if (!running) return
  const { stop, world, pages } = running
  running = undefined
  world.leave()
  await settle()
  stop()
  for (const path of pages) loadedPages.delete(path)
  removeEventListener('error', collect)
  removeEventListener('unhandledrejection', collect)
  const { faults } = await world.record()
  await world.end()
  expect([...takeTrouble(), ...faults], 'Nothing went wrong unseen').toEqual([])
}

/** With what frames show in their own place. */
const elementsIn = (page: Document | null): HTMLElement[] =>
  [...(page?.querySelectorAll<HTMLElement>(page === document ? '#app *' : 'body *') ?? [])].flatMap((element) =>
    element.tagName === 'IFRAME' ? elementsIn((element as HTMLIFrameElement).contentDocument) : element,
  )

class TestApp {
  constructor(readonly world: TestWorld) {}

  /** Paths of the open pages, from the bottom up. */
  get stack(): PagePath[] {
    return engine.stack.map((page) => page.path)
  }

  get path(): PagePath | undefined {
    return engine.top?.path
  }

  get query(): Query | undefined {
    return engine.top?.query
  }

  /** Waits until the page on screen has this path. */
  async isAt(path: PagePath): Promise<void> {
    await expect.poll(() => this.path, { interval: 20 }).toBe(path)
  }

  /** Waits; a failure names the page that is on screen by then. */
  async until(isSo: () => boolean, failure: string, timeout?: number): Promise<void> {
    if (late) await new Promise((next) => setTimeout(next, late))
    try {
      await expect.poll(isSo, { interval: 20, timeout }).toBe(true)
    } catch (error) {
      throw Object.assign(error as Error, { message: `${failure} on ${this.path}` })
    }
  }

  /** Waits until a text can be seen. */
  async sees(text: string | RegExp): Promise<HTMLElement> {
    let found: HTMLElement | undefined
    await this.until(() => !!(found = this.find(text)), `${text} can't be seen`)
    return found!
  }

  /** Waits until a text can't be seen, or no longer. */
  async misses(text: string | RegExp): Promise<void> {
    await this.until(() => !this.find(text), `${text} can still be seen`)
  }

  /** Waits until the app has every answer that it has asked for: for those that change nothing on screen. */
  async rests(): Promise<void> {
    await expect.poll(() => this.world.unanswered, { interval: 20 }).toBe(0)
  }

  /** Taps a text, a label or a placeholder; `nth` counts from 0 where several look alike. */
  async tap(text: string | RegExp, nth = 0): Promise<void> {
    await this.sees(text)
    const element = this.findAll(text)[nth]
    expect(element, `${text} stands ${nth + 1} times on ${this.path}`).toBeTruthy()
    if (element!.ownerDocument === document) return userEvent.click(element!)
    await this.enterFrame()
    element!.click()
  }

  /** Puts a finger on the web page in front, once it has loaded. */
  async enterFrame(): Promise<void> {
    // In its first moment the sign is there, but can't be seen yet.
    await this.until(() => !document.querySelector('.page:not(.covered) .web-frame > [role=status]'), 'Still loading')
    const frame = [...document.querySelectorAll('.web-frame iframe')].at(-1)
    if (frame && document.activeElement !== frame) await userEvent.click(frame, { position: { x: 2, y: 2 } })
  }

  /** What the user takes the next time that the system lets them pick files. */
  picks(...files: File[]): void {
    const { click } = HTMLInputElement.prototype
    HTMLInputElement.prototype.click = function () {
      HTMLInputElement.prototype.click = click
      const picked = new DataTransfer()
      for (const file of files) picked.items.add(file)
      this.files = picked.files
      this.dispatchEvent(new Event('change'))
    }
  }

  async type(field: string, text: string): Promise<void> {
    const input = await this.sees(field)
    if (input.ownerDocument === document) await userEvent.fill(input, text)
    else Object.assign(input, { value: text }).dispatchEvent(new Event('input'))
  }

  /** The system's back control. Answers when what it has closed is off the screen, with all its texts. */
  async back(): Promise<void> {
    pressBack()
    await new Promise((next) => setTimeout(next))
  }

  find = (text: string | RegExp): HTMLElement | undefined => this.findAll(text)[0]

  /** Visible elements with this text of their own, label or placeholder, also in frames; whole matches first. */
  findAll(text: string | RegExp): HTMLElement[] {
    const whole: HTMLElement[] = []
    const part: HTMLElement[] = []
    for (const element of elementsIn(document)) {
      const own = [...element.childNodes].filter((node) => node.nodeType === Node.TEXT_NODE)
      const texts = [
        own.map((node) => node.textContent).join(''),
        element.getAttribute('aria-label'),
        element.getAttribute('placeholder'),
        element.getAttribute('alt'),
        element instanceof HTMLInputElement ? element.value : '',
      ].map((one) => one?.trim() ?? '')
      const matches = texts.some((one) => (typeof text === 'string' ? one === text : text.test(one)))
      const includes = typeof text === 'string' && texts.some((one) => holds(one, text))
      if ((!matches && !includes) || element.matches('.only-heard')) continue
      if (element.checkVisibility({ visibilityProperty: true, opacityProperty: true })) {
        ;(matches ? whole : part).push(element)
      }
    }
    return whole.length ? whole : part
  }

  /** For looking at what a test sees. */
  async screenshot(path: string): Promise<void> {
    await browser.screenshot({ path })
  }
}
