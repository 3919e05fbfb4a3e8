import type { Device, LocalFile, Outcome } from '../types'
import { attempt, no, phone, yes } from './outcome'

type Files = Device['files']
type Area = Parameters<Files['crop']>[1]

const extension = (blob: Blob) => blob.type.replace(/^.*\/|\+.*$/g, '').replace('jpeg', 'jpg') || 'bin'

/** Its path is an address that the browser has for its bytes. */
function plain(blob: Blob): LocalFile {
  const name = blob instanceof File ? blob.name : `file.${extension(blob)}`
  return { path: URL.createObjectURL(blob), name, size: blob.size }
}

/** A picture's size is told, too. */
export async function keep(blob: Blob): Promise<LocalFile> {
  const picture = await createImageBitmap(blob).catch(() => undefined)
  const size = picture && { width: picture.width, height: picture.height }
  picture?.close()
  return { ...plain(blob), ...size }
}

export async function keepAll(
  files: File[],
  { count, onMore }: Parameters<Files['pickPictures']>[0],
): Promise<Outcome<LocalFile[]>> {
  if (files.length > count) onMore?.()
  // Unmeasured: to decode a camera's originals takes seconds.
  return yes(files.slice(0, count).map(plain))
}

const read = async (path: string): Promise<Blob> => (await fetch(path)).blob()

/** Draws a part of a picture, its longer side at most `maxSide` px. Phones have no canvas for the whole of a camera's. */
export function draw(picture: CanvasImageSource, { x, y, width, height }: Area, maxSide = 4096) {
  const scale = Math.min(1, maxSide / Math.max(width, height))
  const canvas = document.createElement('canvas')
  canvas.width = Math.round(width * scale)
  canvas.height = Math.round(height * scale)
  const pen = canvas.getContext('2d')!
  // A JPEG knows no transparency and would show it black.
  pen.fillStyle = '#fff'
  pen.fillRect(0, 0, canvas.width, canvas.height)
  pen.drawImage(picture, x, y, width, height, 0, 0, canvas.width, canvas.height)
  return canvas
}

async function redraw(path: string, area?: Area, { quality = 0.8, maxSide }: Parameters<Files['compress']>[1] = {}) {
  const picture = await createImageBitmap(await read(path))
  const canvas = draw(picture, area ?? { x: 0, y: 0, width: picture.width, height: picture.height }, maxSide)
  picture.close()
  const blob = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, 'image/jpeg', quality))
  return keep(blob!)
}

export const crop: Files['crop'] = (path, area) => attempt(() => redraw(path, area, { quality: 0.92 }))

/** One by one: a phone's memory doesn't hold many originals. */
let compressing: Promise<unknown> = Promise.resolve()
export function compress(...[path, options]: Parameters<Files['compress']>): Promise<Outcome<LocalFile>> {
  const compressed = compressing.then(() => attempt(() => redraw(path, undefined, options)))
  compressing = compressed
  return compressed
}

/** An upload takes as long as its line needs, while it moves. */
const stalledAfter = 60_000

export const upload: Files['upload'] = ({ url, file, name, fields, headers, onProgress }) =>
  attempt(async () => {
    const blob = await read(file)
    const body = new FormData()
    for (const [field, value] of Object.entries(fields)) body.append(field, value)
    body.append(name, blob, `${name}.${extension(blob)}`)
    // Unlike fetch, this tells how far it has come.
    const request = new XMLHttpRequest()
    request.open('POST', url)
    for (const [header, value] of Object.entries(headers)) request.setRequestHeader(header, value)
    let stalled: ReturnType<typeof setTimeout> | undefined
    const moves = () => {
      clearTimeout(stalled)
      stalled = setTimeout(() => request.abort(), stalledAfter)
    }
    request.upload.addEventListener('progress', ({ loaded, total }) => {
      moves()
      onProgress?.(Math.round((loaded / total) * 100))
    })
    moves()
    await new Promise((resolve) => {
      request.addEventListener('loadend', resolve)
      request.send(body)
    })
    clearTimeout(stalled)
    // Without an answer the status is 0.
    if (request.status < 200 || request.status > 299) throw new Error(`Status ${request.status}`)
    return request.responseText
  })

export const download: Files['download'] = (url, headers) =>
  attempt(async () => {
    const answer = await fetch(url, { headers, signal: AbortSignal.timeout(60_000) })
    return { ...(await keep(await answer.blob())), status: answer.status }
  })

/** A browser keeps pictures among its downloads. */
export const saveToAlbum = async (path: string): Promise<Outcome> =>
  phone().refused.includes('photoLibray')
    ? no('refused')
    : attempt(async () => {
        const link = document.createElement('a')
        const { path: href, name: download } = await keep(await read(path))
        Object.assign(link, { href, download }).click()
      })
