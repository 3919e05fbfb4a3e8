import { inject } from 'vue'
import { pageKey } from './page'
import { engine, type Page } from './stack'

/*
 * Any link can open a page with any record. A page that acts on its record by itself, or believes it, does so only when
 * the app's own code has opened it here. The page list's `internal` wouldn't do: links may name what to show, and a
 * reload, which keeps an internal page's query, must not act once more.
 */

const vouched = new WeakSet<Page>()

export function vouch(open: () => void): void {
  const opener = engine.top
  open()
  if (engine.top && engine.top !== opener) vouched.add(engine.top)
}

/** Whether the app itself has opened this page: no link, and no reload. */
export const useVouched = (): boolean => vouched.has(inject(pageKey)!)
