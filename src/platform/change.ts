import { ask, toast } from '../ui/feedback'
import { aboutTheApp, NoAnswer, networkTrouble, notTheApi, type ApiResult } from './request'

/*
 * Whatever changes something on the server ends in one of three ways, and a page says what the third means for it. The
 * requests that make a change are written with `change` of `calls.ts`.
 */

export type Change<T = unknown> =
  | { is: 'done'; data: T; msg: string }
  /** A refusal that is no `verdict` concerns the sign-in or the whole app, not what was asked. */
  | { is: 'refused'; code: number; msg: string; verdict: boolean }
  /** No answer came, and the user has been told. It may have been made all the same. */
  | { is: 'unknown' }

/** How the change that an answer tells of has ended. */
export async function changeBy<T>(request: Promise<ApiResult<T>>): Promise<Change<T>> {
  const answer = await request.catch((error: unknown) => {
    if (!(error instanceof NoAnswer)) throw error
  })
  if (!answer) return { is: 'unknown' }
  const { code, msg, data } = answer
  if (code === 1) return { is: 'done', data: data ?? ({} as T), msg }
  if (code !== notTheApi) return { is: 'refused', code, msg, verdict: !aboutTheApp.includes(code) }
  toast(msg || networkTrouble)
  return { is: 'unknown' }
}

/** For a change that can be sent again without harm: the user taps once more. */
export const harmless = async (): Promise<undefined> => undefined

/**
 * The data of a change that was made; a refusal's words are shown. `ifUnknown` looks how things stand where nobody knows:
 * what it answers with counts as the data.
 */
export async function made<T>(
  change: Promise<Change<T>>,
  ifUnknown: () => Promise<T | undefined | void>,
): Promise<T | undefined> {
  const ended = await change
  if (ended.is === 'done') return ended.data
  if (ended.is === 'refused') return void toast(ended.msg)
  const found = await ifUnknown()
  // It went well after all.
  if (found !== undefined) toast('')
  return found as T | undefined
}

/** Reads again what a change may have touched; true when it was made. */
export async function rereadAfter(change: Promise<Change>, reread: () => Promise<unknown>): Promise<boolean> {
  const ended = await change
  if (ended.is === 'refused') toast(ended.msg)
  else await reread()
  return ended.is === 'done'
}

/** For `find` of `neverTwice`: the data of a good answer. Any other says nothing of what exists. */
export async function known<T>(answer: Promise<ApiResult<T>>): Promise<T> {
  const { code, msg, data } = await answer
  if (code === 1) return data
  toast(msg)
  throw new NoAnswer()
}

const again = {
  title: '提示',
  content: '上一次提交没有收到结果，可能已经成功',
  cancelText: '返回',
  confirmText: '再次提交',
}

/**
 * Sends what must not exist twice. Where an answer was lost, `find` looks for what was sent, at once and before anything
 * else is sent; it answers as the server would have, or with nothing where it isn't there. Something else that is sent
 * after that gets what was found, to change it in place of making a second. Without `find` the user decides.
 *
 *   const save = neverTwice(addTitle, async (sent) => (await known(getTitles())).find((one) => isSame(one, sent)))
 */
export function neverTwice<Sent, T>(
  send: (what: Sent, found?: T) => Promise<Change<T>>,
  find?: (what: Sent) => Promise<T | undefined>,
): (what: Sent) => Promise<Change<T>> {
  let doubted: { what: Sent } | undefined

  async function look(): Promise<Change<T> | undefined> {
    try {
      const data = await find!(doubted!.what)
      return data === undefined ? undefined : { is: 'done', data, msg: '' }
    } catch (error) {
      if (!(error instanceof NoAnswer)) throw error
      return { is: 'unknown' }
    }
  }

  return async (what) => {
    const isSame = JSON.stringify(doubted?.what) === JSON.stringify(what)
    const before = doubted && find && (await look())
    if (before?.is === 'unknown' || (before && isSame)) {
      if (before.is === 'done') doubted = undefined
      return before
    }
    if (doubted && !find && isSame && !(await ask(again))) return { is: 'unknown' }

    doubted = { what }
    const change = await send(what, before?.is === 'done' ? before.data : undefined)
    const ended = change.is === 'unknown' && find ? ((await look()) ?? change) : change
    if (ended.is === 'unknown') return ended
    doubted = undefined
    // A lost answer has been told already.
    if (change.is === 'unknown') toast('')
    return ended
  }
}
