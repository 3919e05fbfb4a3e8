import type { HttpAnswer, HttpRequest, Outcome, Socket, SocketEvents } from '../types'

declare global {
  /** A request that index.html has sent before the app's code came; it stands for the app's first one, if that is the same. */
  var askedAhead: { url: string; answer: Promise<HttpAnswer | undefined> } | undefined
}

export async function http({ url, method, headers, body, timeout }: HttpRequest): Promise<Outcome<HttpAnswer>> {
  const ahead = globalThis.askedAhead
  globalThis.askedAhead = undefined
  const known = ahead?.url === url && (await ahead.answer)
  if (known) return { ok: true, value: known }
  try {
    const answer = await fetch(url, { method, headers, body, signal: AbortSignal.timeout(timeout) })
    return { ok: true, value: { status: answer.status, text: await answer.text() } }
  } catch (error) {
    return { ok: false, reason: 'failed', message: String(error) }
  }
}

const openWithin = 60_000

export function socket(url: string, events: SocketEvents): Socket {
  // A browser tells every failed attempt as a close, too.
  const line = new WebSocket(url)
  setTimeout(() => line.readyState === WebSocket.CONNECTING && line.close(), openWithin)
  line.addEventListener('open', events.open)
  line.addEventListener('message', (event) => events.message(String(event.data)))
  line.addEventListener('close', events.close)
  return { send: (text) => line.send(text), close: () => line.close() }
}
