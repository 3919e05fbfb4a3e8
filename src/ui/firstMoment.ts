import { onScopeDispose, ref, watch } from 'vue'
import { onShown } from '../engine/page'

/** In ms; tests tap on purpose. */
export const firstMoment = { lasts: 1500 }

/**
 * For a button that charges at once, with no other app's sheet or password in between: true while it has only just come under
 * the finger, where a tap may have been meant for what lay there before. Disable the button for as long.
 *
 *   const justShown = useFirstMoment(() => amount)
 *
 * The moment begins anew with each charge, and whenever the page is shown; without a charge there is none.
 */
export function useFirstMoment(charge: () => unknown) {
  const justShown = ref(false)
  let timer: ReturnType<typeof setTimeout> | undefined

  function begin() {
    clearTimeout(timer)
    justShown.value = Boolean(charge()) && firstMoment.lasts > 0
    timer = setTimeout(() => (justShown.value = false), firstMoment.lasts)
  }
  watch(charge, begin, { immediate: true })
  onShown(begin)
  onScopeDispose(() => clearTimeout(timer))
  return justShown
}
