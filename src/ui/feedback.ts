import { reactive } from 'vue'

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
}

export interface Choice {
  title?: string
  items: string[]
}

interface Asked<Shown, Result> {
  shown: Shown
  answer: (result: Result) => void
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

/** True when the user confirms. */
export function ask(question: Question): Promise<boolean> {
  return new Promise((answer) => feedback.questions.push({ shown: question, answer }))
}

/** The index of the item chosen from a bottom sheet; nothing when it was dismissed. */
export function choose(choice: Choice): Promise<number | undefined> {
  return new Promise((answer) => feedback.choices.push({ shown: choice, answer }))
}

export function resetFeedback(): void {
  clearTimeout(toastTimer)
  hideLoading()
  Object.assign(feedback, { toast: undefined, questions: [], choices: [], purpose: undefined })
}
