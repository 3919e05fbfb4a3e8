import { toast } from '../ui/feedback'
import { NoAnswer, notTheApi, type ApiResult } from './request'

/** `await request().catch(unanswered)` gives nothing where no answer came: for a step that may have been made even so. */
export function unanswered(error: unknown): undefined {
  if (!(error instanceof NoAnswer)) throw error
}

/** Whether a change was made. What it changes is read again then, and also where its answer is lost. */
export async function changeAndReread(change: Promise<ApiResult>, reread: () => Promise<unknown>): Promise<boolean> {
  const answer = await change.catch(unanswered)
  if (answer && answer.code !== 1) toast(answer.msg)
  if (!answer || answer.code === 1 || answer.code === notTheApi) await reread()
  return answer?.code === 1
}
