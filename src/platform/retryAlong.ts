import { watch } from 'vue'
import type { Load, PagedList } from '../ui/loads'

/** Side requests have no retry of their own: those that have failed are tried again once `main` has recovered. */
export function retryAlong(main: Load | PagedList, ...sides: (Load | PagedList)[]): void {
  let hasFailed = false
  watch([() => main.failed, () => main.data], ([failed, data], [, before]) => {
    hasFailed ||= failed
    if (!hasFailed || failed || data === before) return
    hasFailed = false
    for (const side of sides) if (side.failed) void ('more' in side ? side.more() : side.again())
  })
}
