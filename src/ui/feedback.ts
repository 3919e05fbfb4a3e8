import { reactive } from 'vue'
import { engine, type Page } from '../engine/stack'

/*
 * What the app says over any page: short results, the loading sign, and questions. Drawn by FeedbackHost.
 */

export interface Question {
  title?: string
  content?: string
  confirmText?: string
  /** No cancel button when it is null. */
  cancelText?: string | null
  /** A cross in its corner says no, where the only button leads away. */
  closable?: boolean
  /** News for any page: it stays when the one on screen is left. */
  everywhere?: boolean
  /** A tap beside it is no answer. Nor is it where the buttons say something of their own. */
  stays?: boolean
  /** It comes up by itself, and a yes that nobody meant does harm: there is none in its first moment. */
  harmful?: boolean
}

export interface Choice {
  title?: string
  items: string[]
}

export interface Asked<Shown, Result> {
  shown: Shown
  answer: (result: Result) => void
  /** The page it was asked over. */
  page?: Page
}

interface Wait {
  text: string
  /** The page that waits. */
  page?: Page
}

export const feedback = reactive({
  toast: undefined as { text: string; icon?: 'success' | 'error' } | undefined,
  waits: new Set<Wait>(),
  questions: [] as Asked<Question, boolean>[],
  choices: [] as Asked<Choice, number | undefined>[],
  /** What a permission is for, while the system asks for it. */
  purpose: undefined as { title: string; text: string } | undefined,
})

let toastTimer: ReturnType<typeof setTimeout> | undefined

export function toast(text: string, { icon, ms = 2000 }: { icon?: 'success' | 'error'; ms?: number } = {}): void {
  clearTimeout(toastTimer)
  feedback.toast = text ? { text, icon } : undefined
  toastTimer = setTimeout(() => (feedback.toast = undefined), ms)
}

/** Shows the loading sign until the work has ended, for as long as the page on screen stays there. */
export async function underLoadingSign<T>(work: Promise<T>, text = '加载中'): Promise<T> {
  const wait = { text, page: engine.top }
  // Quick answers don't flash it.
  const timer = setTimeout(() => feedback.waits.add(wait), 250)
  return work.finally(() => {
    clearTimeout(timer)
    feedback.waits.delete(wait)
  })
}

export const waitingHere = () => [...feedback.waits].findLast(({ page }) => page === engine.top)

/** For a question that the sign would cover. */
export const hideLoading = (): void => feedback.waits.clear()

/**
 * A question belongs to the page on screen: another page covers it, too, and when its page is left nobody answers, so that
 * the step which asked goes no further.
 */
const wait = <Shown, Result>(asked: Asked<Shown, Result>[], shown: Shown, page?: Page): Promise<Result> =>
  new Promise((answer) => asked.push({ shown, answer, page }))

export const askedHere = <Shown, Result>(asked: Asked<Shown, Result>[]) =>
  asked.find(({ page }) => !page || page === engine.top)

/** True when the user confirms. */
export const ask = (question: Question): Promise<boolean> =>
  wait(feedback.questions, question, question.everywhere ? undefined : engine.top)

/** The index of the item chosen from a bottom sheet; nothing when it was dismissed. */
export const choose = (choice: Choice): Promise<number | undefined> => wait(feedback.choices, choice, engine.top)

/** News is for one person. */
export const dropNews = () => void (feedback.questions = feedback.questions.filter(({ page }) => page))

export function resetFeedback(): void {
  clearTimeout(toastTimer)
  hideLoading()
  Object.assign(feedback, { toast: undefined, questions: [], choices: [], purpose: undefined })
}
