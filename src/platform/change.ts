import { engine, later, readAnew } from '../engine/stack'
import { ask, toast, underLoadingSign } from '../ui/feedback'
import { post } from './calls'
import type { Shape } from './clean'
import { aboutTheApp, asking, NoAnswer, networkTrouble, notTheApi, withoutAnswer, type ApiResult } from './request'

/*
 * Whatever changes something on the server ends in one of three ways, and a page says what the third means for it.
 */

export type Change<T = unknown> =
  | { is: 'done'; data: T; msg: string }
  /** A refusal that is no `verdict` concerns the sign-in or the whole app, not what was asked. */
  | { is: 'refused'; code: number; msg: string; verdict: boolean }
  /** No answer came, and the user has been told. It may have been made all the same. */
  | { is: 'unknown' }

/** How the change that an answer tells of has ended. */
export async function changeBy<T>(request: Promise<ApiResult<T>>): Promise<Change<T>> {
  const from = engine.top
  const answer = await request.catch(withoutAnswer)
  // Its page can't tell the one below any more. Even what was refused or has no answer may have been made.
  if (from?.ended) later(0, () => quietly(readAnew))
  if (!answer) return { is: 'unknown' }
  const { code, msg, data } = answer
  if (code === 1) return { is: 'done', data: data ?? ({} as T), msg }
  if (code !== notTheApi) return { is: 'refused', code, msg, verdict: !aboutTheApp.includes(code) }
  toast(msg || networkTrouble)
  return { is: 'unknown' }
}

/** Changes something on the server, under the loading sign. */
export const change = <T>(url: string, data?: object, as?: Shape<T>) => changeBy(post(url, data, as))

/** What `begin` asks at once tells nobody that no answer came. */
export function quietly<T>(begin: () => T): T {
  const before = asking.quietly
  asking.quietly = true
  try {
    return begin()
  } finally {
    asking.quietly = before
  }
}

/**
 * A look at how things stand, under the loading sign. Without an answer it fails with `NoAnswer`, of which the user is told.
 * With `most`, it is given up after so many ms, and nothing is ever told. What `find` asks after an `await` has to be wrapped
 * in `quietly` once more, or the user is told of it.
 */
export async function look<T>(find: () => Promise<T>, most?: number): Promise<T> {
  const looks = [quietly(find)]
  if (most) looks.push(new Promise((_, giveUp) => setTimeout(giveUp, most, new NoAnswer('look'))))
  try {
    return await underLoadingSign(Promise.race(looks))
  } catch (error) {
    withoutAnswer(error)
    if (!most) toast(String((error as NoAnswer).cause ?? networkTrouble), { icon: 'error' })
    throw error
  }
}

/** In ms: how long a refusal's own words wait for a look. */
const patience = 5000

/** What a look at how things stand has found: the data, or whether a change was made that answers with none. */
type Found<T> = (unknown extends T ? boolean : T) | undefined | void

interface Looks<T> {
  /**
   * Looks for what was made, and takes nothing older for it. Also after a refusal: where a connection dies, browsers send the
   * request again by themselves, and the server refuses what it has just done.
   */
  find?: () => Promise<Found<T>>
  /** Follows a lost answer alone. */
  ifUnknown?: () => Promise<Found<T>>
  /** Shows how things stand by now: after a refusal that `find` can't explain, and after a lost answer in its place. */
  inDoubt?: () => unknown
  /** Reads what the change touches anew, unless it was refused. */
  reread?: () => unknown
}

/**
 * The data of a change that was made, if only `{}`; nothing where it wasn't, and a refusal's words are shown. What can be sent
 * again does without a look.
 */
export async function done<T>(
  sent: Promise<Change<T>>,
  { find, ifUnknown = find, inDoubt, reread }: Looks<T> = {},
): Promise<T | undefined> {
  const ended = await sent
  if (ended.is === 'refused') {
    const found = ended.verdict && find && (await look(find, patience).catch(withoutAnswer))
    if (!found) {
      toast(ended.msg)
      return void (ended.verdict && (await inDoubt?.()))
    }
    await reread?.()
    return found as T
  }
  await reread?.()
  if (ended.is === 'done') return ended.data || ({} as T)
  if (inDoubt) return void (await inDoubt())
  const found = ifUnknown && (await look(ifUnknown))
  if (!found) return undefined
  // It went well after all.
  toast('')
  return found as T
}

/** For a look after what was sent: the data of a good answer. Any other says nothing of what exists, and ends the step. */
export async function dataOrEnd<T>(answer: Promise<ApiResult<T>>): Promise<T> {
  const { code, msg, data } = await answer
  if (code === 1) return data
  throw new NoAnswer('look', { cause: msg })
}

export const lostAnswer = '上一次提交没有收到结果，可能已经成功'

const again = {
  title: '提示',
  content: lostAnswer,
  cancelText: '返回',
  confirmText: '再次提交',
}

/** Whether the user sends once more what may have been made already. */
export const mayRepeat = () => ask(again)

/**
 * Sends what must not exist twice. Where an answer was lost, `find` looks for what was sent, at once and before anything
 * else is sent; it answers as the server would have, or with nothing where it isn't there. It looks after a refusal, too,
 * and takes nothing older for what was sent. Without `find` the user decides before the same is sent again.
 *
 *   const add = neverTwice(addTitle, async (sent) => (await dataOrEnd(getTitles())).find((one) => isSame(one, sent)))
 */
export function neverTwice<Args extends unknown[], T>(
  send: (...args: Args) => Promise<Change<T>>,
  find?: (...args: Args) => Promise<T | undefined>,
): (...args: Args) => Promise<Change<T>> {
  let doubted: Args | undefined

  /** What became of the one in doubt; nothing where it wasn't made. */
  async function lookAgain(most?: number): Promise<Change<T> | undefined> {
    const found = await look(() => find!(...doubted!), most).then((data) => ({ data }), withoutAnswer)
    if (!found) return { is: 'unknown' }
    if (found.data === undefined) return undefined
    // A lost answer has been told already.
    toast('')
    return { is: 'done', data: found.data, msg: '' }
  }

  return async (...args) => {
    if (doubted) {
      const isSame = JSON.stringify(doubted) === JSON.stringify(args)
      const earlier = find && (await lookAgain())
      if (earlier?.is === 'unknown') return earlier
      if (earlier) doubted = undefined
      if (earlier && isSame) return earlier
      if (!find && isSame && !(await mayRepeat())) return { is: 'unknown' }
    }

    doubted = args
    let ended = await send(...args)
    const isClear = ended.is === 'done' || (ended.is === 'refused' && !ended.verdict)
    const seen = find && !isClear ? await lookAgain(ended.is === 'refused' ? patience : undefined) : undefined
    if (seen?.is === 'done') ended = seen
    if (ended.is !== 'unknown') doubted = undefined
    return ended
  }
}
