import { shallowRef } from 'vue'
import { usePage } from '../../engine/page'
import { onShownSignedIn } from '../../platform/shownSignedIn'
import type { Named } from '../../platform/unsettled'
import { showsPayment } from './news'
import { payState, type PayState, type Telling } from './payment'

interface Options {
  onPaid: () => unknown
  /** False while the page can't use an answer. */
  asks?: () => boolean
}

/** How the payment of a page stands. The server is asked whenever the page is shown, and now and then while it was sent. */
export function usePayState(payment: Named, { onPaid, asks = () => true }: Options) {
  const { isOnTop } = usePage()
  const state = shallowRef<PayState>()

  async function check(telling: Telling = { wordless: true }): Promise<void> {
    if (!payment.key || !isOnTop.value || !asks()) return
    state.value = await payState(payment, telling)
    if (state.value.is === 'paid' && isOnTop.value) onPaid()
  }

  showsPayment(
    () => payment,
    () => check({ quiet: true }),
  )
  onShownSignedIn(() => check())
  return { state, check }
}
