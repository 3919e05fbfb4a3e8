import { gzipSync } from 'node:zlib'
import { chromium } from 'playwright'
import { preview } from 'vite'
import { findChromium } from './chromium.mjs'

/*
 * Measures the built app as a slow phone would run it: a small table, or one line of JSON with --json. `--runs 15` takes
 * more measurements, for quieter figures.
 */

const args = process.argv.slice(2)
const runs = Number(args[args.indexOf('--runs') + 1]) || 7
const median = (values) => values.toSorted((a, b) => a - b)[Math.floor(values.length / 2)]

const server = await preview({ preview: { port: 0 }, logLevel: 'error' })
const address = server.resolvedUrls.local[0]
const browser = await chromium.launch({ executablePath: findChromium() })

/** Runs in the page before its own code. */
function prepare() {
  localStorage.setItem('lumiq.appAuthStatus', 'true')
  window.longTasks = []
  new PerformanceObserver((list) => window.longTasks.push(...list.getEntries().map((task) => task.duration))).observe({
    type: 'longtask',
  })
  // When the browser has shown the first text or picture that the operator has put on the home page.
  window.firstContent = new Promise((seen) => {
    new PerformanceObserver((list) => {
      const content = list.getEntries().find((entry) => entry.element?.closest('[data-widget]'))
      if (content) seen(content.startTime)
    }).observe({ type: 'largest-contentful-paint', buffered: true })
  })
  /** Does something; answers with the time until the selector finds something and the screen shows it. */
  window.timeUntil = async (step, selector) => {
    const start = performance.now()
    step()
    const frame = () => new Promise(requestAnimationFrame)
    while (!document.querySelector(selector)) await frame()
    await frame()
    return performance.now() - start
  }
}

/** The home page on a phone of its own, with nothing in its cache. */
async function openHome() {
  const context = await browser.newContext({
    viewport: { width: 390, height: 844 },
    deviceScaleFactor: 2,
    isMobile: true,
    hasTouch: true,
    reducedMotion: 'reduce',
  })
  const page = await context.newPage()
  const phone = await context.newCDPSession(page)
  await phone.send('Emulation.setCPUThrottlingRate', { rate: 4 })
  await page.addInitScript(prepare)
  const responses = []
  page.on('response', (response) => responses.push(response))
  await page.goto(address, { waitUntil: 'commit' })
  const { start, files } = await page.evaluate(async () => {
    const start = await window.firstContent
    const files = performance.getEntriesByType('resource').filter((file) => file.startTime < start)
    return { start, files: files.map((file) => file.name) }
  })
  const isCode = (response) => ['script', 'stylesheet'].includes(response.request().resourceType())
  const code = responses.filter((response) => isCode(response) && files.includes(response.url()))
  return { page, phone, start, code, close: () => context.close() }
}

async function measureStart() {
  await (await openHome()).close() // The server's first answers are slower.
  const times = []
  let bytes = 0
  for (let run = 0; run < runs; run++) {
    const { start, code, close } = await openHome()
    times.push(start)
    const files = await Promise.all(code.map((response) => response.body()))
    bytes = files.reduce((sum, file) => sum + gzipSync(file).length, 0)
    await close()
  }
  return { startMs: median(times), startKb: bytes / 1024 }
}

/** A tap on a merchant nearby and the way back, a hundred times. */
async function measurePages() {
  const { page, phone, close } = await openHome()
  await page.locator('[data-widget=platform] article').first().waitFor()
  const open = () =>
    page.evaluate(() => {
      const row = document.querySelector('[data-widget=platform] article')
      return window.timeUntil(
        () => row.click(),
        '.page:not(.covered):not([data-page="pages/index/index"]) .page-scroll > *',
      )
    })
  const leave = () =>
    page.evaluate(() => window.timeUntil(() => history.back(), '[data-page="pages/index/index"]:not(.covered)'))
  const memory = async () => {
    await phone.send('HeapProfiler.collectGarbage')
    return (await phone.send('Runtime.getHeapUsage')).usedSize / 1024 / 1024
  }

  // The page's code comes with its first opening.
  for (let n = 0; n < 5; n++) {
    await open()
    await leave()
  }
  const before = await memory()
  const opened = []
  const left = []
  for (let n = 0; n < 100; n++) {
    opened.push(await open())
    left.push(await leave())
  }
  const after = await memory()
  await close()
  return { openMs: median(opened), backMs: median(left), memoryMb: before, memoryAfter100PagesMb: after }
}

/** Scrolls through the goods picked for the user until 1,000 are there, and back up. */
async function measureFeed() {
  const { page, close } = await openHome()
  await page.route('**/index/recommendGoods?*', async (route) => {
    const number = Number(new URL(route.request().url()).searchParams.get('page_no'))
    const url = route
      .request()
      .url()
      .replace(/page_no=\d+/, `page_no=${(number % 5) + 1}`)
    await route.fulfill({ response: await route.fetch({ url }) })
  })
  await page.getByRole('tab', { name: '精选' }).tap()
  const longest = await page.evaluate(async () => {
    const feed = document.querySelector('[data-widget=platform]')
    const scroller = feed.closest('.page-scroll')
    const scroll = async (by) => {
      scroller.scrollTop += by
      await new Promise(requestAnimationFrame)
    }
    window.longTasks = []
    while (feed.querySelectorAll('.product').length < 1000) await scroll(120)
    while (scroller.scrollTop > 0) await scroll(-600)
    await new Promise((done) => setTimeout(done, 100))
    return Math.max(0, ...window.longTasks)
  })
  await close()
  return { longestTaskMs: longest }
}

const figures = { ...(await measureStart()), ...(await measurePages()), ...(await measureFeed()) }
for (const name in figures) figures[name] = Math.round(figures[name] * 10) / 10
if (args.includes('--json')) console.log(JSON.stringify(figures))
else
  console.table({
    'Start to first home content': { measured: `${figures.startMs} ms`, wanted: 'under 585 ms' },
    'Scripts and styles until then, gzip': { measured: `${figures.startKb} KB`, wanted: 'under 83 KB' },
    'Tap on a row to its page': { measured: `${figures.openMs} ms`, wanted: 'under 100 ms' },
    'Back to the list': { measured: `${figures.backMs} ms`, wanted: 'under 100 ms' },
    'Memory before 100 pages': { measured: `${figures.memoryMb} MB`, wanted: '' },
    'Memory after them': { measured: `${figures.memoryAfter100PagesMb} MB`, wanted: 'as before' },
    'Longest task in a feed of 1,000 goods': { measured: `${figures.longestTaskMs} ms`, wanted: 'under 50 ms' },
  })

await browser.close()
await server.close()
process.exit()
