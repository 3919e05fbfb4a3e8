import { defineComponent, h } from 'vue'
import { expect, onTestFinished, test, vi } from 'vitest'
import { openApp } from '../../../tests/app'
import { navigateTo } from '../../engine/stack'
import WebFrame from './WebFrame.vue'

const file = `${location.origin}/favicon.svg`
const path = 'otherPages/pages/testUrl/webViewUrl'

/** Opens a page with a web page in it, which then runs a script. */
async function openFrame(script: string, src: string, H5_BASE_URL: string) {
  const heard: unknown[] = []
  const onMessage = (data: unknown) => heard.push(data)
  const Page = defineComponent(() => () => h(WebFrame, { src, onMessage, onLoad: run }))
  function run() {
    const { contentDocument } = document.querySelector<HTMLIFrameElement>('.web-frame iframe')!
    const element = contentDocument!.createElementNS('http://www.w3.org/1999/xhtml', 'script')
    element.textContent = script
    contentDocument!.documentElement.append(element)
  }
  const app = await openApp({ pages: { [path]: Page }, settings: { H5_BASE_URL, ownSites: [file] } })
  navigateTo(path)
  await app.isAt(path)
  return { app, heard }
}

test("hears only its own web page, which moves nothing in the app, even from the app's origin", async () => {
  const { app, heard } = await openFrame(
    `parent.postMessage({ lumiq: { to: 'back' } }, '*'); parent.postMessage('done', '*')`,
    `${file}#/${path}`,
    `${location.origin}/#/`,
  )
  window.postMessage('somebody else', '*')
  await expect.poll(() => heard).toEqual([{ lumiq: { to: 'back' } }, 'done'])
  expect(app.path).toBe(path)
})

test("the app's own page hands over a message, and then goes back or opens another page", async () => {
  const { app, heard } = await openFrame(
    `
    const ask = (lumiq) => parent.postMessage({ lumiq }, '*')
    ask({ to: 'message', data: { password: 'cipher' } })
    ask({ to: 'replace', path: 'pages/nowhere' })
    ask({ to: 'replace', path: 'otherPages/pages/testUrl/MiniProgram', query: { id: 7 } })
    ask({ to: 'back' })`,
    `${file}#/${path}`,
    `${file}#/`,
  )
  await app.isAt('otherPages/pages/testUrl/MiniProgram')
  expect(app.query).toEqual({ id: '7' })
  expect(heard).toEqual([{ password: 'cipher' }])
  await new Promise((resolve) => setTimeout(resolve, 50))
  expect(app.stack).toHaveLength(2)
})

test("a page that merely lies on the app's origin can't read the sign-in, and can still say that it is done", async () => {
  const heard = vi.fn<(data: unknown) => void>()
  const Page = defineComponent(() => () => h(WebFrame, { src: `${app.world.base}api/page`, onMessage: heard }))
  const app = await openApp({ pages: { [path]: Page }, signedIn: true })
  const script = `let told = 'done'; try { told = localStorage['lumiq.token'] } catch {} parent.postMessage(told, '*')`
  await app.world.override('page', { body: `<!doctype html><script>${script}</script>` })
  navigateTo(path)
  await expect.poll(() => heard.mock.calls).toEqual([['done']])
})

test('a page that never comes can be asked for again, also where the browser says nothing', async () => {
  const app = await openApp({
    pages: { [path]: defineComponent(() => () => h(WebFrame, { src: `${app.world.base}api/page` })) },
  })
  await app.world.override('page', { delay: 5000, times: 1 })
  const { fetch } = window
  const noNetwork = vi.spyOn(window, 'fetch')
  noNetwork.mockImplementation(async (url, request) => {
    if (request?.method === 'HEAD') throw new TypeError('No network')
    return fetch(url, request)
  })
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
  onTestFinished(() => {
    vi.useRealTimers()
    noNetwork.mockRestore()
  })
  navigateTo(path)
  await app.sees('正在打开')
  vi.advanceTimersByTime(5000)
  await app.sees('重新加载')
})

test('opens web addresses only', async () => {
  const app = await openApp({
    at: path,
    pages: { [path]: defineComponent(() => () => h(WebFrame, { src: 'javascript:alert(1)' })) },
  })
  await app.sees('网页无法打开')
})
