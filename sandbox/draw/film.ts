import { readFileSync } from 'node:fs'
import type { World } from '../kit'

const tea = readFileSync(new URL('./tea.webm', import.meta.url))

/** The address of a short film, for whatever shows one. */
export const film = (world: World): string => `${world.base}film/tea.webm`

/** Players ask for a part of it when the user seeks. */
export function sendFilm(range = ''): Response {
  const [part, from = '0', to] = /^bytes=(\d+)-(\d*)$/.exec(range) ?? []
  const start = Number(from)
  const end = Math.min(Number(to) || Infinity, tea.length - 1)
  return new Response(new Uint8Array(tea.subarray(start, end + 1)), {
    status: part ? 206 : 200,
    headers: {
      'content-type': 'video/webm',
      'accept-ranges': 'bytes',
      ...(part && { 'content-range': `bytes ${start}-${end}/${tea.length}` }),
    },
  })
}
