import { config } from '../../base/config'
import { later } from '../../engine/stack'
import { unsettled } from '../../platform/unsettled'

/** In seconds. The news of a payment comes at once, or takes its time. */
const waits = [1.5, 5, 10, 20, 40, 80, 160, 320, 600]

let latest = 0

/**
 * Asks what became of unsettled payments, ever more rarely, and tells the user on whichever page they are by then. Each
 * call begins anew.
 */
export function followPayments(round = 0): void {
  const mine = ++latest
  later((waits[round] ?? waits.at(-1)!) * 1000, async () => {
    // The app that has opened the mini program keeps account.
    if (mine !== latest || config.isMiniProgram || !unsettled.payments().length) return
    const news = await import('./news').catch(() => undefined)
    await news?.askForNews()
    if (mine === latest) followPayments(round + 1)
  })
}

/** While the app is put away. */
export const restFromPayments = (): void => void latest++
