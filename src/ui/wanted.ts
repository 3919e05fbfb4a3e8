import { CodeGone } from '../base/importWhole'
import { settle } from '../engine/history'
import { ask, underLoadingSign } from './feedback'

/** The release that has last started anew; the start itself clears it. */
const last = (history.state as { anew?: string } | null)?.anew

addEventListener('input', ({ target }) => ((target as HTMLElement).dataset.typed = ''))
const hasTyped = () =>
  [...document.querySelectorAll<HTMLInputElement>('[data-typed]')].some((field) => field.value.trim())

const loss = {
  title: '应用已更新',
  content: '重新加载后才能继续，尚未提交的内容需要重新填写',
  confirmText: '重新加载',
  cancelText: '暂不',
  harmful: true,
}

/**
 * What waits for the code: a page or a part of it, a page that the user has told to load again, a step of one, or a
 * question, without which there is no asking.
 */
export type Waiting = 'page' | 'retry' | 'step' | 'question'

/**
 * For code that the user waits for. Where a new release has taken it away, the app starts anew at the same place. It asks
 * before that costs the user anything; otherwise it does so by itself, though only once a release, lest it never rests.
 */
export async function wanted<Module>(code: Promise<Module>, by: Waiting = 'page'): Promise<Module> {
  try {
    return await (by === 'step' ? underLoadingSign(code) : code)
  } catch (error) {
    if (!(error instanceof CodeGone)) throw error
    const asksFirst = by !== 'question' && (by === 'step' || hasTyped())
    const hasStartedAnew = last === import.meta.url
    const mayStartAnew = asksFirst ? await ask(loss) : by === 'retry' || !hasStartedAnew
    if (mayStartAnew) await startAnew()
    throw error
  }
}

async function startAnew(): Promise<never> {
  await settle()
  history.replaceState({ ...history.state, anew: import.meta.url }, '')
  location.reload()
  return new Promise(() => {})
}
