import { readonly, ref, toValue, watch, type MaybeRefOrGetter, type Ref } from 'vue'
import { onShown, useTimers } from '../engine/page'

/**
 * Whole seconds left until a moment, a Unix time in seconds; 0 from then on, or without one. `countDown` writes them.
 *
 *   const left = useCountdown(() => order.value?.cancel_time)
 *
 * `ended` hears when it has run out, but not of an end that was over already when it came.
 */
export function useCountdown(end: MaybeRefOrGetter<number | undefined>, ended?: () => unknown): Readonly<Ref<number>> {
  const { after } = useTimers()
  const left = ref(0)
  let stop: (() => void) | undefined

  // Counted from the clock, so that it is right again after the app was away.
  function tick() {
    stop?.()
    const ms = Math.round((toValue(end) ?? 0) * 1000 - Date.now())
    left.value = Math.max(0, Math.ceil(ms / 1000))
    stop = ms > 0 ? after(ms % 1000 || 1000, tick) : undefined
  }
  watch(() => toValue(end), tick, { immediate: true })
  onShown(tick)
  if (ended)
    watch([left, () => toValue(end)], ([seconds, at], [, before]) => seconds === 0 && at && at === before && ended())
  return readonly(left)
}
