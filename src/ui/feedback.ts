import { reactive } from 'vue'
import { engine, type Page } from '../engine/stack'

/*
 * What the app says over any page: short results, the one loading sign, and questions. Drawn by FeedbackHost.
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

export const feedback = reactive({
  toast: undefined as { text: string; icon?: 'success' | 'error' } | undefined,
  loading: '',
  questions: [] as Asked<Question, boolean>[],
  choices: [] as Asked<Choice, number | undefined>[],
  /** What a permission is for, while the system asks for it. */
  purpose: undefined as { title: string; text: string } | undefined,
})

let toastTimer: ReturnType<typeof setTimeout> | undefined
let loadingTimer: ReturnType<typeof setTimeout> | undefined

export function toast(text: string, { icon, ms = 2000 }: { icon?: 'success' | 'error'; ms?: number } = {}): void {
  clearTimeout(toastTimer)
  feedback.toast = text ? { text, icon } : undefined
  toastTimer = setTimeout(() => (feedback.toast = undefined), ms)
}

/** One loading sign serves the whole app: the first `hideLoading` hides it. It waits a moment, so quick answers don't flash. */
export function showLoading(text = '加载中', delay = 250): void {
  clearTimeout(loadingTimer)
  loadingTimer = setTimeout(() => (feedback.loading = text), delay)
}

export function hideLoading(): void {
  clearTimeout(loadingTimer)
  feedback.loading = ''
}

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

export function resetFeedback(): void {
  clearTimeout(toastTimer)
  hideLoading()
  Object.assign(feedback, { toast: undefined, questions: [], choices: [], purpose: undefined })
}
