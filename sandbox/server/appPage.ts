import type { HttpBindings } from '@hono/node-server'
import type { Context } from 'hono'
import type { Config } from '../../src/base/config'

export interface Served {
  Bindings: HttpBindings
}

/** WeChat's own signs at the upper right corner of a mini program; they close it. */
const capsule = `addEventListener('DOMContentLoaded', () => {
  const button = document.createElement('button')
  button.textContent = '···\\u2002◉'
  button.ariaLabel = '关闭小程序'
  button.style = 'position: fixed; top: 7px; right: 10px; z-index: 100; padding: 3px 12px; border: 1px solid #ddd; border-radius: 16px; background: #fff; font-size: 15px'
  button.onclick = () => parent.postMessage({ ok: true, value: '' }, location.origin)
  document.body.append(button)
})`

/** The settings.js beside an `appPage`. */
export const settingsScript = (c: Context, settings: Partial<Config>) =>
  c.body(`globalThis.lumiqSettings = ${JSON.stringify(settings)}\n${settings.isMiniProgram ? capsule : ''}`, 200, {
    'content-type': 'text/javascript',
    'cache-control': 'no-cache',
  })

/** The app once more, in a folder with settings of its own. */
export async function appPage({ env }: Context<Served>): Promise<Response> {
  // Of this very server: the request's own word for it could name any other.
  const { localAddress = '', localPort } = env.incoming.socket
  const host = localAddress.includes(':') ? `[${localAddress}]` : localAddress
  const page = await (await fetch(`http://${host}:${localPort}/index.html`)).text()
  const headers = { 'content-type': 'text/html; charset=utf-8', 'cache-control': 'no-cache' }
  return new Response(page.replaceAll('="./', '="/'), { headers })
}
