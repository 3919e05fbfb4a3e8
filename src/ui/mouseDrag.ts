/** Vant's wheels and pictures hear fingers alone, and a picture closes by a tap. */
const fingersOnly = '.van-picker-column, .van-image-preview'

/** Lets a mouse pull sideways rows, wheels and pictures as a finger does; answers with how to stop. */
export function dragByMouse(): () => void {
  const listening = new AbortController()
  const options = { signal: listening.signal, capture: true }
  let grip: { row: Element; x: number; left: number } | undefined
  let dragged = false
  /** Where the mouse plays a finger. */
  let touched: Element | undefined

  function touch(type: 'touchstart' | 'touchmove' | 'touchend', { clientX, clientY }: PointerEvent) {
    const changedTouches = [{ clientX, clientY }]
    const touches = type === 'touchend' ? [] : changedTouches
    const event = new Event(type, { bubbles: true, cancelable: true })
    touched?.dispatchEvent(Object.assign(event, { touches, changedTouches }))
  }

  function grab(event: PointerEvent) {
    const target = event.pointerType === 'mouse' && event.button === 0 ? (event.target as Element) : null
    touched = target?.closest(fingersOnly) ? target! : undefined
    touch('touchstart', event)
    const row = touched ? undefined : rowAround(target)
    grip = row && { row, x: event.clientX, left: row.scrollLeft }
    dragged = false
  }
  function drag(event: PointerEvent) {
    if (event.buttons !== 1) return
    touch('touchmove', event)
    if (!grip) return
    dragged ||= Math.abs(event.clientX - grip.x) > 6
    if (dragged) grip.row.scrollLeft = grip.left + grip.x - event.clientX
  }
  function release(event: PointerEvent) {
    touch('touchend', event)
    touched = undefined
  }
  /** The end of a drag is no tap on what lies there. */
  function swallow(event: Event) {
    if (dragged) event.stopPropagation()
    dragged = false
  }
  const keepStill = (event: Event) => (grip || touched) && event.preventDefault()

  addEventListener('pointerdown', grab, options)
  addEventListener('pointermove', drag, options)
  addEventListener('pointerup', release, options)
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
