/** Lets a mouse pull sideways rows as a finger does; answers with how to stop. */
export function dragRowsByMouse(): () => void {
  const listening = new AbortController()
  const options = { signal: listening.signal, capture: true }
  let grip: { row: Element; x: number; left: number } | undefined
  let dragged = false

  function grab({ pointerType, button, target, clientX }: PointerEvent) {
    const row = pointerType === 'mouse' && button === 0 && rowAround(target as Element)
    grip = row ? { row, x: clientX, left: row.scrollLeft } : undefined
    dragged = false
  }
  function drag({ buttons, clientX }: PointerEvent) {
    if (!grip || buttons !== 1) return
    dragged ||= Math.abs(clientX - grip.x) > 6
    if (dragged) grip.row.scrollLeft = grip.left + grip.x - clientX
  }
  /** The end of a drag is no tap on what lies there. */
  function swallow(event: Event) {
    if (dragged) event.stopPropagation()
    dragged = false
  }
  const keepStill = (event: Event) => grip && event.preventDefault()

  addEventListener('pointerdown', grab, options)
  addEventListener('pointermove', drag, options)
  addEventListener('click', swallow, options)
  addEventListener('dragstart', keepStill, options)
  addEventListener('selectstart', keepStill, options)
  return () => listening.abort()
}

function rowAround(element: Element | null): Element | undefined {
  if (!element || element.matches('input, textarea')) return undefined
  const scrolls = element.scrollWidth > element.clientWidth && /auto|scroll/.test(getComputedStyle(element).overflowX)
  return scrolls ? element : rowAround(element.parentElement)
}
