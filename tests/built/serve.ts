import { once } from 'node:events'
import type { Server } from 'node:http'
import { preview } from 'vite'
import { inject } from 'vitest'

/** Serves the built app with its sandbox. */
export async function serve() {
  const server = await preview({ build: { outDir: inject('build') }, preview: { port: 0 }, logLevel: 'error' })
  const address = server.resolvedUrls!.local[0]!
  const http = server.httpServer as Server
  return {
    address,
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
