/**
 * Of several requests for one thing only the newest counts, whichever is answered last.
 *
 *   const { begin, drop } = onlyNewest()
 *   const isNewest = begin()
 *   const answer = await …
 *   if (!isNewest()) return
 *
 * `drop` makes those that are out count no more.
 */
export function onlyNewest() {
  let latest = 0
  function begin(): () => boolean {
    const mine = ++latest
    return () => mine === latest
  }
  return { begin, drop: () => void latest++ }
}

/** The same step, which now ends when its newest run has: a later one may have overtaken this one. */
export function untilNewest<Args extends unknown[]>(step: (...args: Args) => Promise<void>) {
  let newest: Promise<void> | undefined
  return async (...args: Args): Promise<void> => {
    newest = step(...args)
    for (let awaited; awaited !== newest;) await (awaited = newest)
  }
}
