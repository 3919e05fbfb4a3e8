import { expect, test, vi } from 'vitest'
import { h } from 'vue'
import { loadedPages, loadPage } from '../src/app/pages'
import { pageList, type PagePath } from '../src/base/pageList'
import { closeTopPopup, settle } from '../src/engine/history'
import { engine, homePath } from '../src/engine/stack'
import { feedback, resetFeedback } from '../src/ui/feedback'
import { openApp, takeTrouble } from './app'

const paths = Object.keys(pageList) as PagePath[]
/** Addresses that other apps know, kept with nothing to show. */
const blank: PagePath[] = [
  'otherPages/pages/testUrl/webViewUrl',
  'page_other/pages/app_order/transfer_pay',
  'page_other/pages/travel/search',
]

const until = <T>(wanted: string, look: () => T) =>
  vi.waitUntil(look, { interval: 5, timeout: 15_000 }).catch(() => Promise.reject(new Error(`not true that ${wanted}`)))

const front = () => document.querySelector<HTMLElement>('.page:not(.covered)')
const isWaiting = () => !engine.top?.mounted || !!front()?.querySelector('.skeleton, .spinner.in-page')

/** A control that a finger can reach, once the user has closed what lies over the page. */
function reachable(selector: string): HTMLElement | undefined {
  resetFeedback()
  closeTopPopup()
  front()?.querySelector<HTMLElement>('[role="dialog"] [aria-label="关闭"]')?.click()
  return [...(front()?.querySelectorAll<HTMLElement>(selector) ?? [])].find((control) => {
    const { x, y, width, height } = control.getBoundingClientRect()
    return control.contains(document.elementFromPoint(x + width / 2, y + height / 2))
  })
}

/** A page shows something below its bar, or asks a question. */
function saysSomething(): boolean {
  const content = front()!.querySelector('.page-scroll')!.cloneNode(true) as HTMLElement
  content.querySelector('.title-bar')?.remove()
  return (
    feedback.questions.length > 0 || content.textContent.trim() !== '' || !!content.querySelector('img, iframe, input')
  )
}

async function visit(path: PagePath): Promise<void> {
  await settle()
  const before = engine.top
  location.hash = `#/${path}`
  await until(
    'it says something',
    () => engine.top !== before && !isWaiting() && (blank.includes(path) || saysSomething()),
  )
  const { tab, standalone } = engine.top!.window
  if (tab) await until('its tab bar can be tapped', () => reachable('.tab-bar button'))
  // A page that stands alone lies in another site's frame or window, whose way back it is.
  else if (!standalone) {
    const back = await until('it has a way back', () => reachable('[aria-label="返回"], [aria-label="首页"]'))
    back.click()
    await until('its way back leads to a tab', () => engine.top!.window.tab)
  }
  expect(takeTrouble()).toEqual([])
}

test('every page opens by its bare address without a network, says something, and leads back', async () => {
  await Promise.all(paths.map(loadPage))
  const app = await openApp({ at: 'pages/my/index', signedIn: true })
  await app.sees('小满')
  await app.world.set({ down: true })

  const wrong: string[] = []
  for (const path of paths) {
    await visit(path).catch((error: Error) => wrong.push(`${path}: ${error.message}`))
    // A fault that all pages share would take an hour to list.
    if (wrong.length === 5) break
    // Every way back ends there, and the real one would take longer than all the others together.
    if (path === homePath) loadedPages.set(homePath, () => h('p', '首页'))
  }
  expect(wrong).toEqual([])
}, 300_000)

test.each([
  ['otherPages/pages/notice-detail', { data: '' }, '暂无内容'],
  ['packagePageC/pages/statusCodePage/stropPayPage', { msg: '' }, '服务暂停'],
  ['page_other/pages/get_coupon/sucess', { card_number: '' }, '领取成功 !'],
] as const)("an empty text from the server isn't blamed on the link: %s", async (at, query, text) => {
  const app = await openApp({ at, query, signedIn: true })
  await app.sees(text)
})
