/*
 * Drives the built app in Chromium to check what remains of a person after signing in or out: in
 * another tab, in a page the browser brings back from its history, and in storage shared by two
 * installations on one origin. The tests share one browser and one server, but each makes its own
 * context, so storage and caches start empty. `signIn` and `signOut` each open a further tab in
 * that context, so a tab the test already holds has to learn of the change by itself.
 */
import { chromium, type Browser, type BrowserContext, type Page } from 'playwright'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { findChromium } from '../../scripts/chromium.mjs'
import { serve } from './serve'

let browser: Browser
let server: Awaited<ReturnType<typeof serve>>
beforeAll(async () => {
  // People's browsers keep a page that is left, and show it again as it was.
  const ignoreDefaultArgs = ['--disable-back-forward-cache']
  browser = await chromium.launch({ executablePath: findChromium(), ignoreDefaultArgs })
  server = await serve()
})
afterAll(async () => {
  await browser.close()
  await server.close()
})

/**
 * Several elements can carry the same text, and Playwright refuses to act on more than one match,
 * so the last visible one in document order is taken.
 */
const shown = (page: Page, text: string) => page.getByText(text, { exact: true }).filter({ visible: true }).last()

async function open(phone: BrowserContext, path: string): Promise<Page> {
  const page = await phone.newPage()
  await page.goto(`${server.address}#/${path}`)
  return page
}

/** Signs 小满 in, on a phone that has known nobody. */
async function signIn(phone: BrowserContext): Promise<Page> {
  const page = await open(phone, 'otherPages/pages/login/index')
  await shown(page, '密码登录').click()
  await page.getByPlaceholder('请输入手机号码').fill('13800000001')
  await page.getByPlaceholder('请输入密码').fill('Lumiq@2026')
  await shown(page, '登录').click()
  await shown(page, '小满').waitFor()
  return page
}

async function signOut(phone: BrowserContext): Promise<void> {
  const page = await open(phone, 'otherPages/pages/setting/index')
  await shown(page, '退出当前账号').click()
  // The exact match matters here: the button tapped just before contains this word too.
  await shown(page, '退出').click()
  await shown(page, '购物车').waitFor()
}

async function openPhone(): Promise<BrowserContext> {
  const phone = await browser.newContext({ serviceWorkers: 'block', viewport: { width: 390, height: 844 } })
  await shown(await open(phone, 'pages/index/index'), '同意并继续').click()
  return phone
}

test('another tab keeps what was typed when somebody signs in, and nothing once they have signed out', async () => {
  const phone = await openPhone()
  const form = await open(phone, 'otherPages/pages/setting/feedback')
  const field = form.locator('textarea')
  await field.fill('扫码很慢')
  await signIn(phone)
  expect(await field.inputValue()).toBe('扫码很慢')
  await signOut(phone)
  await shown(form, '购物车').waitFor()
})

test("after a sign-out the browser's back shows nobody", async () => {
  const phone = await openPhone()
  const page = await signIn(phone)
  // `persisted` is true only for a page restored from memory. Session storage keeps it as the
  // string 'true', which tells a restored page from one that was merely loaded again.
  await page.evaluate(() => addEventListener('pageshow', ({ persisted }) => void (sessionStorage.slept = persisted)))
  // Leaving for another document puts the app's page to sleep, so the sign-out happens in a second
  // tab while this one can't react.
  await page.goto(`${server.address}favicon.svg`)
  await signOut(phone)
  await page.goBack()
  await shown(page, '购物车').waitFor()
  expect(await page.evaluate(() => sessionStorage.slept)).toBe('true')
  expect(await page.getByText('小满').count()).toBe(0)
})

test.each([
  ['goes on in the only one', ['staging/sw.js?index-1.js'], '青禾'],
  ['stays with the other one', ['sw.js?index-1.js', 'staging/sw.js?index-1.js'], '点击登录'],
  ['stays where nothing proves whose it is', [], '点击登录'],
])('a sign-in from when installations shared theirs %s', async (_, files, text) => {
  const phone = await openPhone()
  // Requests below `staging/` are answered from the root, so one build acts as two installations
  // that share local storage and caches.
  const staging = `${server.address}staging/`
  await phone.route(`${staging}**`, (route) =>
    route.continue({ url: route.request().url().replace(staging, server.address) }),
  )
  const page = await phone.newPage()
  // An image of the same origin gives access to its storage before the app has run.
  await page.goto(`${server.address}favicon.svg`)
  await page.evaluate(async (names) => {
    localStorage.setItem('lumiq.token', '"token-qinghe"')
    for (const name of names) await caches.open(new URL(name, location.href).href)
  }, files)
  await page.goto(`${staging}#/pages/my/index`)
  if (text === '点击登录') await shown(page, '同意并继续').click()
  await shown(page, text).waitFor()
})
