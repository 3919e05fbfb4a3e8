import { later } from '../../engine/stack'
import { unsettled } from '../../platform/unsettled'

/** Tells the user of payments that have come through, on whichever page they are by then. */
export const tellNews = (ms: number) =>
  later(ms, async () => {
    if (!unsettled.all().length) return
    const news = await import('./news').catch(() => undefined)
    await news?.askForNews()
  })
