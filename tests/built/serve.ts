import { once } from 'node:events'
import type { RequestListener, Server } from 'node:http'
import { preview } from 'vite'
import { inject } from 'vitest'

/**
 * How a line that is there can fail a file: it breaks off, never comes, comes once for who asks and breaks off for the
 * next, or something else comes in its place: the app's page, which itself can be late, a wifi's sign-in, a gateway's error.
 * Or the server does what it was asked, and the connection dies before it can say so.
 */
type Fault = 'cut' | 'hang' | 'vary' | 'page' | 'late page' | 'wifi' | 'gateway' | 'die'

/** Serves the built app with its sandbox. */
export async function serve() {
  const server = await preview({ build: { outDir: inject('build') }, preview: { port: 0 }, logLevel: 'error' })
  const address = server.resolvedUrls!.local[0]!
  const http = server.httpServer as Server
  let spoilt = { path: /^$/, fault: 'cut' as Fault, times: 0 }
  const [answer] = http.listeners('request') as RequestListener[]
  http.removeAllListeners('request').on('request', (request, response) => {
    if (spoilt.times <= 0 || !spoilt.path.test(request.url!)) return answer!(request, response)
    spoilt.times--
    const { fault } = spoilt
    const html = { 'content-type': 'text/html' }
    const sendPage = () => answer!(Object.assign(request, { url: '/' }), response)
    if (fault === 'page') sendPage()
    else if (fault === 'late page') setTimeout(sendPage, request.url === '/' ? 4000 : 0)
    else if (fault === 'wifi') response.writeHead(200, html).end('<h1>Wi-Fi</h1>')
    else if (fault === 'gateway') response.writeHead(502, html).end('<h1>502 Bad Gateway</h1>')
    else if (fault === 'vary') {
      spoilt.fault = 'cut'
      answer!(request, response.setHeader('vary', 'Origin'))
    } else if (fault === 'cut')
      response.writeHead(200, { 'content-length': 99 }).write('export', () => request.socket.destroy())
    else if (fault === 'die') {
      response.writeHead = () => response
      response.end = () => (request.socket.destroy(), response)
      answer!(request, response)
    }
  })
  return {
    address,
    /** Spoils the next answers to such paths; answers with how many are still to come. */
    spoil(path: RegExp, fault: Fault, times = 1) {
      const mine = (spoilt = { path, fault, times })
      return () => mine.times
    },
    /** Nothing answers any more, as without a network. */
    cutOff() {
      http.close()
      http.closeAllConnections()
    },
    async bringBack() {
      http.listen(Number(new URL(address).port), 'localhost')
      await once(http, 'listening')
    },
    close: () => server.close(),
  }
}
