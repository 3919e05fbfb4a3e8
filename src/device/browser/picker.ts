import type { Device, LocalFile, Outcome } from '../types'
import { no, phone, yes } from './outcome'

export const extension = (blob: Blob) => blob.type.replace(/^.*\/|\+.*$/g, '').replace('jpeg', 'jpg') || 'bin'

export async function keep(blob: Blob): Promise<LocalFile> {
  const picture = await createImageBitmap(blob).catch(() => undefined)
  const size = picture && { width: picture.width, height: picture.height }
  picture?.close()
  const name = blob instanceof File ? blob.name : `file.${extension(blob)}`
  return { path: URL.createObjectURL(blob), name, size: blob.size, ...size }
}

/** Opens the system's own picker. A browser lets it open only straight from a tap, so this code can't come after one. */
export function pickPictures({
  count,
  from,
}: Parameters<Device['files']['pickPictures']>[0]): Promise<Outcome<LocalFile[]>> {
  const { refused } = phone()
  const sources = from.filter((source) => !refused.includes(source === 'camera' ? 'camera' : 'photoLibray'))
  if (sources.length === 0) return Promise.resolve(no('refused'))
  const input = document.createElement('input')
  Object.assign(input, { type: 'file', accept: 'image/*', multiple: count > 1, hidden: true })
  if (!sources.includes('album')) input.capture = 'environment'
  // Some browsers forget a picker that isn't part of the page.
  document.body.append(input)
  return new Promise<Outcome<LocalFile[]>>((resolve) => {
    input.addEventListener('cancel', () => resolve(no('cancelled')))
    input.addEventListener('change', async () => {
      const pictures: LocalFile[] = []
      // One by one, as in `compress`.
      for (const file of [...input.files!].slice(0, count)) pictures.push(await keep(file))
      resolve(yes(pictures))
    })
    input.click()
  }).finally(() => input.remove())
}
