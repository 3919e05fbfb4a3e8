import { inject, onScopeDispose, ref, watch } from 'vue'
import { onShown, pageKey } from '../engine/page'

/** In ms; tests tap on purpose. */
export const firstMoment = { lasts: 1500 }

/** In ms. Hammering is quicker than that. */
const afterTap = 600

/**
 * For a button that does harm when it is tapped unread: it charges at once, with no other app's sheet or password in between,
 * or says yes to a question that has come up by itself. True while it has only just come under the finger, where a tap may have
 * been meant for what lay there before. Disable the button for as long.
 *
 *   const justShown = useFirstMoment(() => amount)
 *
 * The moment begins anew with each charge and whenever the page is shown. A tap while it lasts, wherever that falls, draws it
 * out until a short pause has followed. Without a charge there is none.
 */
export function useFirstMoment(charge: () => unknown) {
  const justShown = ref(false)
  let end = 0
  let timer: ReturnType<typeof setTimeout> | undefined

  function endAt(time: number) {
    end = time
    clearTimeout(timer)
    timer = setTimeout(() => (justShown.value = false), end - performance.now())
  }
  function begin() {
    justShown.value = Boolean(charge()) && firstMoment.lasts > 0
    endAt(performance.now() + firstMoment.lasts)
  }
  /** A disabled button gets no click, but every browser tells of the finger. A scroll ends without this. */
  const tapOn = () => justShown.value && endAt(Math.max(end, performance.now() + afterTap))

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
