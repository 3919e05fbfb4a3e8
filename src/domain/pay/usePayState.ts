import { shallowRef } from 'vue'
import { usePage, useTimers } from '../../engine/page'
import { onShownSignedIn } from '../../platform/shownSignedIn'
import { unsettled, type Named } from '../../platform/unsettled'
import { showsPayment } from './news'
import { payState, type PayState, type Telling } from './payment'

interface Options {
  onPaid: () => unknown
  /** False while the page can't use an answer. */
  asks?: () => boolean
}

/**
 * How the payment of a page stands. The server is asked whenever the page is shown; and again some seconds later where
 * one was sent, since the news of it can lag.
 */
export function usePayState(payment: Named, { onPaid, asks = () => true }: Options) {
  const { isOnTop } = usePage()
  const { after } = useTimers()
  showsPayment(payment)
  const state = shallowRef<PayState>()

  const wasSent = () => Boolean(unsettled.find(payment))
  let unpaidAt = 0
  /** It was sent, and the server hasn't called it unpaid since. */
  const inDoubt = () => (unsettled.find(payment)?.time ?? 0) > unpaidAt

  async function check(telling: Telling = { quiet: true }): Promise<void> {
    if (!payment.key || !isOnTop.value || !asks()) return
    const asked = Date.now()
    const answer = await payState(payment, telling)
    if (answer.is === 'unpaid') unpaidAt = asked
    state.value = answer
    if (answer.is === 'paid' && isOnTop.value) onPaid()
  }

  let again: (() => void)[] = []
  onShownSignedIn(() => {
    again.forEach((stop) => stop())
    again = [3000, 10_000].map((ms) => after(ms, () => wasSent() && check({ unseen: true })))
    return check()
  })
  return { state, wasSent, inDoubt, check }
}
