import { inject, onScopeDispose, ref, watch } from 'vue'
import { onShown, pageKey } from '../engine/page'

/** In ms; tests tap on purpose. */
export const firstMoment = { lasts: 1500 }

/**
 * For a button that does harm when it is tapped unread: it charges at once, with no other app's sheet or password in between,
 * or says yes to a question that has come up by itself. True while it has only just come under the finger, where a tap may have
 * been meant for what lay there before. Disable the button for as long.
 *
 *   const justShown = useFirstMoment(() => amount)
 *
 * The moment begins anew with each charge, whenever the page is shown, and with every tap while it lasts, wherever that falls:
 * only a pause ends it. Without a charge there is none.
 */
export function useFirstMoment(charge: () => unknown) {
  const justShown = ref(false)
  let timer: ReturnType<typeof setTimeout> | undefined

  function begin() {
    clearTimeout(timer)
    justShown.value = Boolean(charge()) && firstMoment.lasts > 0
    timer = setTimeout(() => (justShown.value = false), firstMoment.lasts)
  }
  /** A disabled button gets no click, but every browser tells of the finger. A scroll ends without this. */
  const tapOn = () => justShown.value && begin()

  watch(charge, begin, { immediate: true })
  addEventListener('pointerup', tapOn)
  // A question can come before any page.
  if (inject(pageKey, undefined)) onShown(begin)
  else document.addEventListener('visibilitychange', begin)
  onScopeDispose(() => {
    clearTimeout(timer)
    removeEventListener('pointerup', tapOn)
    document.removeEventListener('visibilitychange', begin)
  })
  return justShown
}
