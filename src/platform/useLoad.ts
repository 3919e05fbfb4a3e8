import { onScopeDispose, shallowReactive } from 'vue'
import { toast } from '../ui/feedback'
import type { Load } from '../ui/loads'
import { onlyNewest } from './newest'
import { awaitsSignIn, NoAnswer, refusalOf, type ApiResult } from './request'
import { onceSignedIn, session } from './session'

interface Options<Data> {
  /** Loads nothing until the first `again`. */
  later?: boolean
  /** An answer without a record is a good one too. */
  optional?: boolean
  /** No `Loaded` draws it, so a refusal is told in passing. */
  aside?: boolean
  /** Follows each good answer that is still the newest. */
  onData?: (data: Data) => unknown
}

/**
 * One thing that a page needs from the server; `Loaded` draws it, its skeleton or its failure. The newest answer wins,
 * and none arrives after the page has ended.
 *
 *   const card = useLoad(() => getCard(query.id))
 *   <Loaded v-slot="{ data }" :load="card">…</Loaded>
 */
export function useLoad<Data>(
  request: () => Promise<ApiResult<Data>>,
  { later = false, optional = false, aside = false, onData }: Options<Data> = {},
): Load<Data> & { clear(): void } {
  const { begin, drop } = onlyNewest()

  /** `bySignIn`: it comes anew by itself, since members may see other prices than the guest who was answered. */
  async function ask(bySignIn = false): Promise<void> {
    const isNewest = begin()
    const { token } = session
    Object.assign(load, { loading: true, failed: false, refusal: '', needsSignIn: false })
    let answer: ApiResult<Data> | undefined
    try {
      answer = await request()
    } catch (error) {
      if (!(error instanceof NoAnswer)) reportError(error)
    }
    if (!isNewest()) return
    load.loading = false
    if (awaitsSignIn(token, answer)) onceSignedIn(() => isNewest() && ask(true), token)
    if (answer?.code === 1 && (optional || !answer.none || Array.isArray(answer.data))) {
      // The same again undoes nothing that was chosen by it.
      if (bySignIn && JSON.stringify(answer.data) === JSON.stringify(load.data)) return
      load.data = answer.data
      await onData?.(answer.data)
      return
    }
    load.failed = true
    if (!answer) return
    Object.assign(load, refusalOf(answer))
    // The page goes on showing what it has, so the failure has no place of its own.
    if (answer.code !== 1 && answer.msg && (aside || load.data !== undefined)) toast(answer.msg)
  }

  const again = () => ask()
  function restart(): Promise<void> {
    load.data = undefined
    return again()
  }

  /** Forgets the data, and any answer that is still to come. */
  function clear(): void {
    drop()
    Object.assign(load, { data: undefined, loading: false, failed: false })
  }

  const load = shallowReactive({
    data: undefined as Data | undefined,
    loading: false,
    failed: false,
    refusal: '',
    needsSignIn: false,
    again,
    restart,
    clear,
  })
  onScopeDispose(drop)
  if (!later) void again()
  return load
}
