import type { Config, Phone } from '../src/base/config'

/*
 * What the areas of the sandbox are written with. The sandbox plays everything outside the app; each area file brings
 * its records, its endpoints and what other people can do in it.
 */

export interface Answer {
  code: number
  msg: string
  data: unknown
}

export const ok = (data: unknown = {}, msg = '成功'): Answer => ({ code: 1, msg, data })
export const fail = (msg: string, code = 0, data: unknown = {}): Answer => ({ code, msg, data })

/** The server sends `{}` for a list without rows. */
export const orNone = (rows: unknown[]) => (rows.length ? rows : {})

export interface Person {
  id: number
  mobile: string
  nickname: string
  password: string
  token: string
  socketKey: string
  /** The account is gone; the record stays so that its id is never given again. */
  deleted?: true
}

export interface Call {
  world: World
  /** The endpoint, such as "home/getPages". */
  name: string
  /** The request's fields as texts, whichever way they came. */
  data: Record<string, string>
  headers: Record<string, string>
  files: File[]
  /** Whose token the request carries. */
  person: Person | undefined
}

export type Endpoint = (call: Call) => Answer | Promise<Answer>

/** Options by value. Where `chosen` is a list, several can be chosen; they arrive joined by commas. */
export interface Choice {
  label: string
  options: Record<string, string>
  chosen: string | string[]
}

/** What somebody else does, such as a till that scans a code. The panel shows each as a button with its fields. */
export interface Action {
  title: string
  /** Texts to start from, and choices. Choices alone need no button: each change is carried out at once. */
  fields?: Record<string, string | Choice> | ((world: World) => Record<string, string | Choice>)
  /** Shown with it: addresses, by their captions. */
  pictures?: (world: World) => Record<string, string>
  /** Changes nothing: the panel keeps its result on screen by itself. */
  live?: boolean
  run(world: World, fields: Record<string, string>): unknown
}

export interface Area {
  /** Shown as a heading on the panel. */
  title: string
  api?: Record<string, Endpoint>
  /** Endpoints that need no sign-in answer without one; all others in `signedInApi` answer 403 first. */
  signedInApi?: Record<string, Endpoint>
  /** Calls of the pay service: JSON bodies, success 200. */
  pay?: Record<string, (world: World, body: Record<string, unknown>) => unknown>
  /** Answers a socket message of a page. */
  socket?: Record<string, (world: World, person: Person) => unknown>
  actions?: Record<string, Action>
  /** Plain web pages and files of outside sites, by path below the world's base; "files/*" answers for a whole folder. */
  web?: Record<string, (world: World, query: URLSearchParams, path: string) => Response | Promise<Response>>
}

export const defineArea = (area: Area): Area => area

export interface World {
  name: string
  /** Address of everything in this world, ending in "/". */
  base: string
  phone: Omit<Phone, 'offline'>
  /** Settings that this world gives the app over the usual ones. */
  settings: Partial<Config>
  /** Every request so far, for tests and the panel. */
  calls: { name: string; data: Record<string, string>; headers: Record<string, string>; answer?: Answer }[]
  /** Answers set by a test, used instead of the endpoint's own; once, or until taken back. */
  overrides: Map<string, { answer?: Answer; delay?: number; status?: number; body?: string; times: number }>
  /** What went wrong in a way that must fail a test: endpoints nobody has written, broken handlers. */
  faults: string[]
  /** While set, every request is dropped, as without a network. */
  down: boolean
  /** While set, the platform serves nobody, and says so with a picture. */
  stopped: boolean
  /** Open sockets, by the key they were opened with. */
  sockets: Map<string, Set<Line>>
}

export interface Line {
  send(message: unknown): void
  close(): void
}

/** Records that each world has of its own, made when first asked for: `const shops = records(() => makeShops())`. */
export function records<T>(make: (world: World) => T): (world: World) => T {
  const made = new WeakMap<World, T>()
  return (world) => {
    if (!made.has(world)) made.set(world, make(world))
    return made.get(world)!
  }
}

/**
 * Sends something to the phone itself, past the platform: a notification, or how the phone has changed. Says so when
 * the app isn't running.
 */
export function tellPhone(world: World, news: object = { phone: phoneOf(world) }): string | undefined {
  const open = world.sockets.get('phone')
  open?.forEach((line) => line.send(news))
  return open?.size ? undefined : '应用没有在运行'
}

export const phoneOf = (world: World): Phone => ({ ...world.phone, offline: world.down })

/** Sends a message to a signed-in person's open sockets. */
export function tellSocket(world: World, person: Person, message: unknown): number {
  const open = world.sockets.get(person.socketKey)
  open?.forEach((line) => line.send(message))
  return open?.size ?? 0
}

/** One page of a list, by the request's `page_no` and `page_size`. */
export function pageOf<T>(list: T[], data: Record<string, string>): T[] {
  const size = Number(data.page_size) || 10
  const start = ((Number(data.page_no) || 1) - 1) * size
  return list.slice(start, start + size)
}

/** A drawn picture: its `kind` chooses what it shows, and the same seed gives the same picture. */
export const picture = (world: World, kind: string, seed: string | number = 0): string =>
  `${world.base}img/${encodeURIComponent(kind)}/${encodeURIComponent(String(seed))}.svg`
