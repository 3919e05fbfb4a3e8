import { ref, watch, type Ref } from 'vue'
import { call, type Page } from './stack'

/** How far a pull must reach, in px. */
const enough = 60

/** How far the page is pulled down at the moment, in px; a full pull starts the page's refresh. */
export function usePullDown(scroller: Readonly<Ref<HTMLElement | null>>, page: Page): Readonly<Ref<number>> {
  const pulled = ref(0)
  if (!page.window.pullDown) return pulled
  let startY: number | undefined

  const start = (event: TouchEvent) => {
    startY = scroller.value?.scrollTop === 0 && !page.refreshing ? event.touches[0]?.clientY : undefined
  }
  const move = (event: TouchEvent) => {
    if (startY === undefined) return
    const distance = (event.touches[0]?.clientY ?? startY) - startY
    if (distance > 0 && event.cancelable) event.preventDefault()
    pulled.value = Math.min(100, Math.max(0, distance * 0.5))
  }
  const end = () => {
    if (pulled.value >= enough) {
      page.refreshing = true
      call(page.hooks.pulledDown)
    }
    pulled.value = 0
    startY = undefined
  }
  watch(scroller, (element) => {
    element?.addEventListener('touchstart', start, { passive: true })
    element?.addEventListener('touchmove', move, { passive: false })
    element?.addEventListener('touchend', end)
    element?.addEventListener('touchcancel', end)
  })
  return pulled
}
