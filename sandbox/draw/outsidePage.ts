import { html, raw } from 'hono/html'
import type { Outcome } from '../../src/device'
import css from './outsidePage.css?raw'

export type Html = ReturnType<typeof html>

/** A button that ends the visit: the app that opened the page gets this outcome. */
export const leave = (label: string, outcome: Outcome<unknown>, look = ''): Html =>
  html`<button class="${look}" data-outcome="${JSON.stringify(outcome)}">${label}</button>`

/** A button whose outcome the other app's own server decides. */
export const leaveBy = (label: string, address: string): Html => html`<button data-ask="${address}">${label}</button>`

export const cancel = (label = '取消'): Html => leave(label, { ok: false, reason: 'cancelled' }, 'quiet')

/** What the page was opened with, as far as it is known. */
export const rows = (details: Record<string, string | null | undefined>): Html =>
  html`<dl>
    ${Object.entries(details)
      .filter(([, text]) => text)
      .map(
        ([name, text]) =>
          html`<dt>${name}</dt>
            <dd>${text}</dd>`,
      )}
  </dl>`

/** A page of another app, as it lies over ours on the phone. */
export async function outsidePage(
  app: 'wechat' | 'alipay' | 'apple' | 'plain',
  title: string,
  body: Html,
  buttons: Html[],
): Promise<Response> {
  const page = await html`<!doctype html>
    <html lang="zh-CN">
      <head>
        <meta charset="utf-8" />
        <meta name="viewport" content="width=device-width, initial-scale=1, viewport-fit=cover" />
        <title>${title}</title>
        <style>
          ${raw(css)}
        </style>
        <script>
          addEventListener('click', async ({ target }) => {
            const button = target.closest('[data-outcome], [data-ask]')
            if (!button) return
            button.disabled = true
            const { outcome, ask } = button.dataset
            parent.postMessage(ask ? await (await fetch(ask)).json() : JSON.parse(outcome), location.origin)
          })
        </script>
      </head>
      <body class="${app}">
        <header>${title}</header>
        <main>${body}</main>
        <footer>${buttons}</footer>
      </body>
    </html>`
  return new Response(String(page), { headers: { 'content-type': 'text/html; charset=utf-8' } })
}

/** A page of a mini program; the signs at its upper right corner close it. */
export const miniPage = (title: string, body: Html, buttons: Html[]): Promise<Response> =>
  outsidePage(
    'wechat',
    title,
    html`<button class="capsule" aria-label="关闭小程序" data-outcome="${JSON.stringify({ ok: true, value: '' })}">
        ···<span>◉</span>
      </button>
      ${body}`,
    buttons,
  )
