function dropIfSecond(tap: MouseEvent): void {
  if (tap.detail < 2) return
  tap.stopPropagation()
  tap.preventDefault()
}

/** After a tap that has changed at once what lies under the finger: the second half of a double tap isn't meant for that. */
export const dropSecondTap = (): void => addEventListener('click', dropIfSecond, { capture: true, once: true })
