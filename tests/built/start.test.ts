/*
 * Puts the built app through bad starts and bad lines: files that break off, stall or are replaced
 * by a page, a lost network, outside sites in a frame and answers that never arrive. Most tests
 * open a fresh context, set a fault on the shared server with `spoil` or on the page with `route`,
 * and then look at what is shown and how often the document was loaded. The server keeps only the
 * latest fault, and one set to `Infinity` outlasts its test, so the tests depend on running in
 * order and on faults being switched off.
 */
import { readFileSync, writeFileSync } from 'node:fs'
import { chromium, type Browser, type Page } from 'playwright'
import { afterAll, beforeAll, expect, inject, test } from 'vitest'
import { findChromium } from '../../scripts/chromium.mjs'
import { serve } from './serve'

let browser: Browser
let server: Awaited<ReturnType<typeof serve>>
beforeAll(async () => {
  browser = await chromium.launch({ executablePath: findChromium() })
  server = await serve()
})
afterAll(async () => {
  await browser.close()
  await server.close()
})

const about = '#/otherPages/pages/setting/aboutUs'
const sees = (page: Page, text: string) => page.getByText(text).filter({ visible: true }).first().waitFor()

/** A phone on which the user has agreed to the terms before. */
async function openPhone(serviceWorkers: 'allow' | 'block' = 'block'): Promise<Page> {
  // Service workers are blocked by default because one could answer from its cache, and a fault
  // set on the server would then never reach the page.
  const context = await browser.newContext({ serviceWorkers, viewport: { width: 390, height: 844 } })
  await context.addInitScript(() => localStorage.setItem('lumiq.appAuthStatus', 'true'))
  return context.newPage()
}

/** Somebody about to ask for a code, with a number typed. */
async function openSignIn(mobile: string): Promise<Page> {
  const page = await openPhone()
  await page.goto(`${server.address}#/otherPages/pages/login/index`)
  await page.getByRole('textbox').fill(mobile)
  // `force` skips Playwright's checks that the box is visible and not covered by something else.
  await page.getByRole('checkbox').check({ force: true })
  return page
}

/** Counts how often the app starts. */
function countStarts(page: Page): () => number {
  let starts = 0
  // A change of the hash requests no document, so moving between the app's pages adds nothing.
  // Counting begins with the call: made before the first `goto`, that load already counts as one.
  page.on('request', (request) => void (starts += Number(request.isNavigationRequest())))
  return () => starts
}

test('a file that breaks off is asked for again, and what was typed stays', async () => {
  const page = await openSignIn('13800000001')
  const starts = countStarts(page)
  // One of the two faults is used up before the tap, by a file the app asks for ahead of need, so
  // the count falls from 2 to 1. The other meets a later request, and the count must be 0 once the
  // next page shows.
  const toBreakOff = server.spoil(/GoodsDetailPage|CodeEntryPage/, 'cut', 2)
  await expect.poll(toBreakOff).toBe(1)
  await page.getByText('获取验证码').click()
  await sees(page, '已发送至')
  expect(toBreakOff()).toBe(0)
  await page.goBack()
  await expect.poll(() => page.getByRole('textbox').inputValue()).toBe('13800000001')
  expect(starts()).toBe(0)
})

// With 'vary' the first answer comes whole but with a `Vary` header, and the fault then turns into
// 'cut', so 3 means one whole answer and two broken ones. With 'wifi' all three are HTML with
// status 200.
test.each([
  ['breaks off when the browser asks for it a second time', 'vary', 3, '平台介绍'],
  ["is answered by a wifi's sign-in", 'wifi', 3, '加载失败'],
] as const)('a file that %s is no new release', async (_, fault, times, shown) => {
  const page = await openPhone()
  await page.goto(server.address)
  await sees(page, '购物车')
  const starts = countStarts(page)
  const toFail = server.spoil(/AboutPage/, fault, times)
  await page.evaluate((address) => void (location.hash = address), about)
  await sees(page, shown)
  expect([toFail(), starts()]).toEqual([0, 0])
})

test('where a release has taken its code away, the app starts anew at the same page, and unasked only once', async () => {
  const page = await openPhone()
  // Counting starts before the first load, so the 2 expected below are that load and one restart.
  // A third would mean that the app restarts again and again while the file stays away.
  const starts = countStarts(page)
  await page.goto(server.address)
  await sees(page, '购物车')
  // `Infinity` minus one is still `Infinity`, so this lasts until the next call of `spoil`.
  server.spoil(/AboutPage/, 'page', Infinity)
  await page.evaluate((address) => void (location.hash = address), about)
  await sees(page, '加载失败')
  expect(starts()).toBe(2)

  server.spoil(/AboutPage/, 'page', 0)
  await page.getByText('重新加载').filter({ visible: true }).click()
  await sees(page, '平台介绍')
  expect(page.url()).toBe(server.address + about)
})

test('what a release has taken away is not worth what was typed, unless the user says so', async () => {
  const page = await openSignIn('13800000002')
  server.spoil(/CodeEntryPage/, 'page', Infinity)
  await page.getByText('获取验证码').click()
  // Declining the restart leads to the failure message, and the document stays, which is why the
  // number is still there after going back.
  await page.getByText('暂不').click()
  await sees(page, '加载失败')
  await page.goBack()
  await expect.poll(() => page.getByRole('textbox').inputValue()).toBe('13800000002')
  // Zero times switches the fault off, whatever the pattern; otherwise it would reach into the
  // next test.
  server.spoil(/CodeEntryPage/, 'page', 0)
})

test('where a release has taken the code of questions along, the app starts anew unasked', async () => {
  // Set before the page opens, so that the file matching `Questions` can't have been loaded in
  // good time.
  server.spoil(/CodeEntryPage|Questions/, 'page', Infinity)
  const page = await openSignIn('13800000003')
  const starts = countStarts(page)
  await page.getByText('获取验证码').click()
  await sees(page, '加载失败')
  expect(starts()).toBe(1)
  server.spoil(/CodeEntryPage/, 'page', 0)
})

test.each([
  ['breaks off', 'index-*.js'],
  ['breaks off', 'settings.js'],
  ['stalls', 'index-*.js'],
  ['stalls', 'settings.js'],
])('a start that %s at %s can be tried again', async (how, file) => {
  const page = await openPhone()
  await page.clock.install()
  // Only the first request is caught, so the retry gets through. A handler that returns without
  // deciding leaves its request pending, which is the stall.
  await page.route(`**/${file}`, (route) => (how === 'stalls' ? undefined : route.abort()), { times: 1 })
  // The load event may never come while a script hangs, so this waits only until the document has
  // begun to arrive.
  await page.goto(server.address, { waitUntil: 'commit' })
  if (how === 'stalls') {
    await page.locator('#splash svg').waitFor()
    // Lets twenty seconds of the page's clock pass at once. The splash is awaited first, so that
    // the page is already running when time jumps.
    await page.clock.runFor(20_000)
  }
  await sees(page, '加载失败，请检查网络后重试')
  await page.getByText('重新加载').click()
  await sees(page, '购物车')
})

test('without a network the app starts from the phone; with one, nothing old is served and no answer kept', async () => {
  const page = await openPhone('allow')
  await page.goto(server.address)
  const keptFiles = () =>
    page.evaluate(async () => {
      const all = await Promise.all((await caches.keys()).map(async (name) => (await caches.open(name)).keys()))
      return all.flat().map((request) => new URL(request.url).pathname)
    })
  const loadedFiles = () =>
    page.evaluate(() => performance.getEntriesByType('resource').map((file) => new URL(file.name).pathname))
  // `every` is true for an empty list, so the `some` is needed: a file of `MyPage` must have been
  // loaded before the comparison means anything.
  const isKept = async () => {
    const [loaded, kept] = [await loadedFiles(), await keptFiles()]
    const code = loaded.filter((path) => path.startsWith('/assets/'))
    return code.some((path) => path.includes('MyPage')) && code.every((path) => kept.includes(path))
  }
  await expect.poll(isKept).toBe(true)
  // The page itself, `/settings.js` and what lies under `/assets/` may be kept. Any other path,
  // such as one under `/sandbox/`, stays in the list and fails the test.
  expect((await keptFiles()).filter((path) => !/^\/(settings\.js|assets\/.*)?$/.test(path))).toEqual([])

  server.cutOff()
  await page.reload()
  await sees(page, '加载失败')
  await page.getByText('我', { exact: true }).click()
  await sees(page, '点击登录')

  const file = `${inject('build')}/index.html`
  // This changes the build folder that the tests share, so the mark remains for whatever loads the
  // page afterwards.
  writeFileSync(file, readFileSync(file, 'utf8').replace('<html', '<html data-release="next"'))
  // The server listens on its old port again; another port would be another origin, with neither
  // the worker nor the storage.
  await server.bringBack()
  await page.reload()
  await sees(page, '点击登录')
  const release = () => page.locator('html').getAttribute('data-release')
  expect(await release()).toBe('next')

  // What lies on the phone is of no use once its code has gone, however late the new page comes.
  server.spoil(/^\/$|AboutPage/, 'late page', Infinity)
  // The missing file is answered with the page at once, but a request for `/` waits 4000 ms.
  await page.evaluate((address) => void (location.hash = address), about)
  await sees(page, '加载失败')
  expect(await release()).toBe('next')
  server.spoil(/^$/, 'page', 0)
})

test('where the line brings nothing, or the page in the place of a file, the app starts from the phone', async () => {
  const page = await openPhone('allow')
  await page.goto(server.address)
  // The script that keeps the files is about to ask for them.
  const toBeWrong = server.spoil(/assets\/index-/, 'page')
  await expect.poll(toBeWrong).toBe(0)
  await page.reload()
  // Resolves once a worker is active, which the two failing reloads below rely on.
  await page.evaluate(() => navigator.serviceWorker.ready)

  server.spoil(/^\/$/, 'gateway')
  await page.reload()
  await sees(page, '购物车')

  // The two faults are meant for `/` and the settings file; neither request ever gets an answer.
  server.spoil(/^\/(settings.*)?$/, 'hang', 2)
  await page.reload()
  await sees(page, '购物车')
})

test('another site may refuse questions, report itself and dial; it closes by a message once somebody has tapped in it', async () => {
  const page = await openPhone()
  const outside = `#/otherPages/pages/otherweb/index?url=${encodeURIComponent('https://hotel.example/room')}`
  // A tap in the first moment says nothing, so this page repeats what its button says until the app has heard it.
  const body = `<a href="tel:057187654321">致电前台</a>
    <button onclick="setInterval(() => parent.postMessage('', '*'), 200)">完成</button>
    <script>
      for (const ms of [0, 2500]) setTimeout(() => parent.postMessage('ready', '*'), ms)
      setTimeout(() => document.body.append('已连接'), 2600)
    </script>`
  // Started before the page is opened, this click waits for the frame to appear. The route below
  // holds back the site's content until it is done, so the tap falls before the site has loaded.
  const tappedEarly = page.locator('.web-frame').click({ position: { x: 40, y: 200 } })
  await page.route('https://hotel.example/**', async (route) => {
    if (route.request().method() === 'HEAD') return route.abort()
    await tappedEarly
    return route.fulfill({ contentType: 'text/html; charset=utf-8', body })
  })
  // An aborted request has no response, so the HEAD awaited here is a different one from that
  // refused above.
  const isLooked = page.waitForResponse((answer) => answer.request().method() === 'HEAD')
  await page.goto(server.address + outside)
  await isLooked
  const inFrame = page.frameLocator('iframe')
  // This text is added after 2600 ms, later than both 'ready' messages at 0 and 2500 ms. Seeing it
  // shows that neither of them closed the site.
  await inFrame.getByText('已连接').waitFor()
  // The wait has to begin before the tap, or the request could be over unnoticed.
  await Promise.all([page.waitForRequest('tel:057187654321'), inFrame.getByText('致电前台').click()])
  await inFrame.getByText('完成').click()
  await sees(page, '购物车')

  // Routes answer even without a network, so they have to go before the context is taken offline.
  await page.unrouteAll()
  await page.context().setOffline(true)
  await page.evaluate((address) => void (location.hash = address), outside)
  await sees(page, '重新加载')
})

test('an outside page that somebody types in stays when its last script fails without a network', async () => {
  const page = await openPhone()
  // `lose` releases the held script, so the test decides when it fails: after the typing and after
  // the network has gone.
  let lose = () => {}
  const isLost = new Promise<void>((resolve) => (lose = resolve))
  await page.route('https://shop.example/**', async (route) => {
    if (route.request().method() === 'HEAD') return route.abort()
    if (!route.request().url().endsWith('.js'))
      return route.fulfill({ contentType: 'text/html', body: '<input><script async src="last.js"></script>' })
    await isLost
    return route.abort()
  })
  await page.goto(
    `${server.address}#/otherPages/pages/otherweb/index?url=${encodeURIComponent('https://shop.example/')}`,
  )
  const field = page.frameLocator('iframe').getByRole('textbox')
  await field.fill('不要辣')
  await page.waitForTimeout(1500)
  await page.context().setOffline(true)
  lose()
  // Waiting for the loading sign to go lets the app finish dealing with the failure; a field read
  // earlier would prove little.
  await page.getByLabel('正在打开').waitFor({ state: 'detached' })
  expect(await field.inputValue({ timeout: 1000 })).toBe('不要辣')
})

/*
 * Where a connection dies after the server has acted, Chromium sends the request again by itself. The app hears only the
 * second answer, which refuses what has just been done.
 */

async function act<T>(action: string, fields: object = {}): Promise<T> {
  const request = { method: 'POST', headers: { 'content-type': 'application/json' }, body: JSON.stringify(fields) }
  return (await (await fetch(`${server.address}sandbox/main/do/${action}`, request)).json()).result
}

async function openSignedIn(path: string): Promise<Page> {
  const page = await openPhone()
  // Added to the script that records the agreement, and run again with it on every reload.
  await page.addInitScript(() => localStorage.setItem('lumiq.token', '"token-xiaoman"'))
  await page.goto(`${server.address}#/${path}`)
  return page
}

/** Taps what sends a request, whose first answer is lost. */
async function tapAndDie(page: Page, text: string, endpoint: string): Promise<void> {
  const toDie = server.spoil(new RegExp(endpoint), 'die')
  await page.getByText(text, { exact: true }).filter({ visible: true }).click()
  await expect.poll(toDie).toBe(0)
}

test('an order that was sent twice leads to its cashier', async () => {
  const cartIds = await act('fillCart', { items: '500201x2' })
  const data = encodeURIComponent(JSON.stringify({ type: 'shopCart', cartIds }))
  const page = await openSignedIn(`onlinePages/pages/xh_order/xs_order_sure?data=${data}`)
  await tapAndDie(page, '会员卡支付', 'order/submit_order')
  await sees(page, '立即支付')
})

test('a code that was sent twice brings its coupon; one that was used before is refused', async () => {
  const [code] = (await act<string>('couponCodes')).split(' ')
  const page = await openSignedIn('onlinePages/pages/velmoraShop/exchange-coupon')
  await page.getByRole('textbox').fill(code!)
  await tapAndDie(page, '立即兑换', 'coupon/couponIncorporation')
  await sees(page, '已成功获取1张优惠券')

  // Starts with an empty field and no old message, so the refusal seen below belongs to the second
  // use of the code.
  await page.reload()
  await page.getByRole('textbox').fill(code!)
  await page.getByText('立即兑换').click()
  await sees(page, '该兑换码已使用!')
})
