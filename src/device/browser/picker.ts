import type { Device, Outcome } from '../types'
import { no, phone, yes } from './outcome'

/** Opens the system's own picker. A browser lets it open only straight from a tap, so this code can't come after one. */
export function pickFiles({ count, from }: Parameters<Device['files']['pickPictures']>[0]): Promise<Outcome<File[]>> {
  const { refused } = phone()
  const sources = from.filter((source) => !refused.includes(source === 'camera' ? 'camera' : 'photoLibray'))
  if (sources.length === 0) return Promise.resolve(no('refused'))
  const input = document.createElement('input')
  Object.assign(input, { type: 'file', accept: 'image/*', multiple: count > 1, hidden: true })
  if (!sources.includes('album')) input.capture = 'environment'
  // Some browsers forget a picker that isn't part of the page.
  document.body.append(input)
  return new Promise<Outcome<File[]>>((resolve) => {
    input.addEventListener('cancel', () => resolve(no('cancelled')))
    input.addEventListener('change', () => resolve(yes([...input.files!])))
    input.click()
  }).finally(() => input.remove())
}
