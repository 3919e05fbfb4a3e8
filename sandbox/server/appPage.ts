import type { HttpBindings } from '@hono/node-server'
import type { Context } from 'hono'
import type { Config } from '../../src/base/config'

export interface Served {
  Bindings: HttpBindings
}

/** WeChat's own signs at the upper right corner of a mini program; they close it. */
const capsule = `<button aria-label="关闭小程序" onclick="parent.postMessage({ ok: true, value: '' }, location.origin)"
  style="position: fixed; top: 7px; right: 10px; z-index: 100; padding: 3px 12px; border: 1px solid #ddd; border-radius: 16px; background: #fff; font-size: 15px"
  >···&ensp;◉</button>`

/** The app once more, with one world's settings: as its web build, or as the operator's mini program. */
export async function appPage({ env }: Context<Served>, settings: Partial<Config>): Promise<Response> {
  // Of this very server: the request's own word for it could name any other.
  const { localAddress = '', localPort } = env.incoming.socket
  const host = localAddress.includes(':') ? `[${localAddress}]` : localAddress
  const page = await (await fetch(`http://${host}:${localPort}/index.html`)).text()
  const script = `<script>globalThis.lumiqSettings = ${JSON.stringify(settings).replaceAll('<', '\\u003c')}</script>`
  const body = page
    .replace(/<script src="settings\.js"[^>]*><\/script>/, () => script)
    .replaceAll('="./', '="/')
    .replace('</body>', `${settings.isMiniProgram ? capsule : ''}</body>`)
  return new Response(body, { headers: { 'content-type': 'text/html; charset=utf-8', 'cache-control': 'no-store' } })
}
