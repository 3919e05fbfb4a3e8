import { ref, watch, type Ref } from 'vue'
import { call, type Page } from '../../engine/stack'

/** How far a pull must reach, in px. */
const enough = 60

/** How far the page is pulled down at the moment, in px; a full pull starts the page's refresh. */
export function usePullDown(scroller: Readonly<Ref<HTMLElement | null>>, page: Page): Readonly<Ref<number>> {
  const pulled = ref(0)
  if (!page.window.pullDown) return pulled
  /** Where the finger came down; nothing when it doesn't pull the page. */
  let from: Touch | undefined

  const start = (event: TouchEvent) => {
    from = scroller.value?.scrollTop === 0 && !page.refreshing ? event.touches[0] : undefined
  }
  const move = (event: TouchEvent) => {
    const finger = event.touches[0]
    if (!from || !finger) return
    const distance = finger.clientY - from.clientY
    if (!pulled.value) {
      const aside = Math.abs(finger.clientX - from.clientX)
      if (Math.max(aside, distance) < 8) return
      // Sideways it moves a carousel or a row.
      if (aside > distance) return void (from = undefined)
    }
    if (distance > 0 && event.cancelable) event.preventDefault()
    pulled.value = Math.min(100, Math.max(0, distance * 0.5))
  }
  const end = () => {
    if (pulled.value >= enough) {
      page.refreshing = true
      call(page.hooks.pulledDown)
    }
    pulled.value = 0
    from = undefined
  }
  watch(scroller, (element) => {
    element?.addEventListener('touchstart', start, { passive: true })
    element?.addEventListener('touchmove', move, { passive: false })
    element?.addEventListener('touchend', end)
    element?.addEventListener('touchcancel', end)
  })
  return pulled
}
