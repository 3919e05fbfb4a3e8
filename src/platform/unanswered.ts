import { NoAnswer } from './request'

/** `await request().catch(unanswered)` gives nothing where no answer came: for a step that may have been made even so. */
export function unanswered(error: unknown): undefined {
  if (!(error instanceof NoAnswer)) throw error
}
