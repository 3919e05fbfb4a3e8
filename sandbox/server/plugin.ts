import { readFileSync } from 'node:fs'
import type { IncomingMessage, Server } from 'node:http'
import type { Duplex } from 'node:stream'
import { getRequestListener } from '@hono/node-server'
import { createServer, type Connect, type Plugin, type ViteDevServer } from 'vite'
import { WebSocketServer } from 'ws'
import { policyFile, upgrade } from '../../scripts/bundling.ts'

type Sandbox = typeof import('./server')

/** Puts the sandbox on the same port as the app: in development, behind the built app, and for the tests. */
export function sandbox(): Plugin {
  let loader: Promise<ViteDevServer> | undefined
  const load = async (): Promise<Sandbox> => {
    loader ??= createServer({
      configFile: false,
      appType: 'custom',
      logLevel: 'error',
      optimizeDeps: { noDiscovery: true },
      // An edit starts the sandbox anew, and a test running meanwhile would lose its world.
      server: { middlewareMode: true, ws: false, hmr: false, watch: process.env.VITEST ? null : undefined },
    })
    return (await loader).ssrLoadModule('/sandbox/server/server.ts') as Promise<Sandbox>
  }

  function attach(middlewares: Connect.Server, server: Server | null): void {
    const listener = getRequestListener(async (request, env) => (await load()).fetchSandbox(request, env), {
      overrideGlobalObjects: false,
    })
    middlewares.use((request, response, next) => {
      if (/^\/(sandbox(\/|\?|$)|settings\.js)/.test(request.url ?? '')) void listener(request, response)
      else next()
    })
    const sockets = new WebSocketServer({ noServer: true })
    server?.on('upgrade', async (request: IncomingMessage, stream: Duplex, head: Buffer) => {
      const url = new URL(request.url ?? '/', `http://${request.headers.host}`)
      if (!/^\/sandbox\/[^/]+\/(socket|outside\/phone)$/.test(url.pathname)) return
      stream.on('error', () => stream.destroy())
      const { takesSocket, openSocket } = await load()
      if (!takesSocket(url)) return void stream.end('HTTP/1.1 401 Unauthorized\r\n\r\n')
      sockets.handleUpgrade(request, stream, head, (socket) => {
        const line = openSocket(url, {
          send: (message) => socket.send(JSON.stringify(message)),
          close: () => socket.close(),
        })
        socket.on('message', (data) => line.message(String(data)))
        socket.on('close', line.close)
      })
    })
  }

  return {
    name: 'sandbox',
    configureServer: (server) => attach(server.middlewares, server.httpServer as Server | null),
    configurePreviewServer(server) {
      // The built app runs as it is deployed.
      server.middlewares.use((request, response, next) => {
        const isApp = /^\/(sandbox\/[^/]+\/(app|mini)\/)?(\?|$)/.test(request.url ?? '')
        if (isApp) {
          const policy = readFileSync(policyFile(server.config.build.outDir), 'utf8')
          // This server speaks http, and a phone in the same network would ask for the app's own files by https.
          response.setHeader('content-security-policy', policy.replace(`; ${upgrade}`, ''))
        }
        // The page that comes where a file is missing has a header of its own.
        if (request.url?.startsWith('/assets/')) response.setHeader('cache-control', 'max-age=31536000, immutable')
        next()
      })
      attach(server.middlewares, server.httpServer as Server)
    },
    closeBundle: async () => (await loader)?.close(),
  }
}
