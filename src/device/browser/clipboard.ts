import type { Device, Outcome } from '../types'
import { attempt, done, no } from './outcome'

/** The browser's older way copies what is selected. It is the only one at an insecure address. */
function copySelected(text: string): boolean {
  const field = Object.assign(document.createElement('textarea'), { value: text, readOnly: true })
  // In sight and large enough, or the page would scroll or zoom to it.
  field.style.cssText = 'position: fixed; top: 0; font-size: 16px'
  const focused = document.activeElement as HTMLElement | null
  document.body.append(field)
  field.focus()
  field.setSelectionRange(0, text.length)
  const copied = document.execCommand('copy')
  field.remove()
  focused?.focus({ preventScroll: true })
  return copied
}

export const clipboard: Device['clipboard'] = {
  async write(text): Promise<Outcome> {
    const written = await attempt(async () => navigator.clipboard.writeText(text))
    return written.ok || copySelected(text) ? done : no('refused')
  },
}
