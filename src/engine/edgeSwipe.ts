/** A swipe from the left edge goes back, as the phone's own gesture does; answers with how to stop listening. */
export function onEdgeSwipe(column: Element, back: () => void): () => void {
  // Browsers on iPhones, which alone know this style, have the gesture themselves: one swipe would close two pages.
  if (CSS.supports('-webkit-touch-callout', 'none')) return () => {}
  const listening = new AbortController()
  let start: Touch | undefined

  const touch = (event: Event) => {
    const { touches } = event as TouchEvent
    const fromEdge = touches[0]!.clientX - column.getBoundingClientRect().left < 20
    start = touches.length === 1 && fromEdge ? touches[0] : undefined
  }
  const release = (event: Event) => {
    const end = (event as TouchEvent).changedTouches[0]!
    if (start && end.clientX - start.clientX > 80 && Math.abs(end.clientY - start.clientY) < 80) back()
    start = undefined
  }
  column.addEventListener('touchstart', touch, { passive: true, signal: listening.signal })
  column.addEventListener('touchend', release, { signal: listening.signal })
  return () => listening.abort()
}
