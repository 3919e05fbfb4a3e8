import { settle } from '../engine/history'

/** The release that has last started anew; the start itself clears it. */
const last = (history.state as { anew?: string } | null)?.anew

let isLeaving = false

/**
 * A new release takes the old one's files away, and some browsers never ask again for code that once didn't come. So where
 * code is missing though the server answers, the app starts anew at the same place: unasked once a release, lest it never
 * rests. Answers whether it does.
 */
export async function startAnew(asked = false): Promise<boolean> {
  if (last === import.meta.url && !asked) return false
  const question = { method: 'HEAD', cache: 'no-store', signal: AbortSignal.timeout(5000) } as const
  const answer = await fetch(location.pathname, question).catch(() => undefined)
  if (!answer?.ok) return false
  if (isLeaving) return true
  isLeaving = true
  await settle()
  history.replaceState({ ...history.state, anew: import.meta.url }, '')
  location.reload()
  return true
}
