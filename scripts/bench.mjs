import { gzipSync } from 'node:zlib'
import { chromium } from 'playwright'
import { build, preview } from 'vite'
import { findChromium } from './chromium.mjs'

/*
 * Measures the built app as a slow phone would run it: a small table, or one line of JSON with --json. `--runs 15` takes
 * more measurements, for quieter figures; `start feed` takes only those of `parts`.
 */

const args = process.argv.slice(2)
const runs = Number(args[args.indexOf('--runs') + 1]) || 7
const median = (values) => values.toSorted((a, b) => a - b)[Math.floor(values.length / 2)]

/** Apart from the figures, which may go to a file. */
const say = (what) => console.error(what)

/** Runs in the page before its own code. */
function prepare(signedIn) {
  localStorage.setItem('lumiq.appAuthStatus', 'true')
  if (signedIn) localStorage.setItem('lumiq.token', '"token-xiaoman"')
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
  /** Does something; answers with the time until the screen shows what each selector finds, in turn. */
  window.timeUntil = async (step, ...selectors) => {
    const start = performance.now()
    const times = []
    step()
    for (const selector of selectors) {
      do await new Promise(requestAnimationFrame)
      while (!document.querySelector(selector))
      // This task runs right after the frame that is being drawn.
      times.push(scheduler.postTask(() => performance.now() - start, { priority: 'user-blocking' }))
    }
    return Promise.all(times)
  }
  /** Taps something on the home page, by its selector or text, and comes back. Answers with the three waits. */
  window.visit = async (target, content = '.page-scroll:not(:has(.skeleton, .spinner.in-page))') => {
    const home = '[data-page="pages/index/index"]'
    const pause = (ms) => new Promise((done) => setTimeout(done, ms))
    const isNamed = (element) => !element.children.length && element.textContent.trim() === target
    const find = () =>
      target.startsWith('[')
        ? document.querySelector(target)
        : [...document.querySelectorAll(`${home} *`)].find(isNamed)
    while (!find()) await pause(100)
    const element = find()
    element.scrollIntoView({ block: 'center' })
    await pause(200)
    const opened = `.page:not(.covered, ${home})`
    const drawn = `${opened} .page-scroll > :not(.spinner)`
    const [open, filled] = await window.timeUntil(() => element.click(), drawn, `${opened} ${content}`)
    // As long as a quick look takes, in which the rest of the page comes.
    await pause(500)
    const [back] = await window.timeUntil(() => history.back(), `${home}:not(.covered)`)
    return { open, filled, back }
  }
  /** Takes the server's time out: what it has answered once is answered at once. */
  window.keepAnswers = () => {
    const { fetch } = window
    const kept = new Map()
    window.fetch = async (url, init) => {
      const key = url + init.body
      if (!kept.has(key)) kept.set(key, await (await fetch(url, init)).text())
      await new Promise((next) => setTimeout(next))
      return new Response(kept.get(key))
    }
  }
}

/** The home page on a phone of its own, with nothing in its cache. */
async function openHome({ signedIn, slowNetwork } = {}) {
  const context = await browser.newContext({
    viewport: { width: 390, height: 844 },
    deviceScaleFactor: 2,
    isMobile: true,
    hasTouch: true,
    reducedMotion: 'reduce',
    // A first visit has none, and what one fetches can't be played here.
    serviceWorkers: 'block',
  })
  const page = await context.newPage()
  const phone = await context.newCDPSession(page)
  await phone.send('Emulation.setCPUThrottlingRate', { rate: 4 })
  if (slowNetwork) {
    await phone.send('Network.enable')
    const speed = 4e6 / 8
    await phone.send('Network.emulateNetworkConditions', {
      offline: false,
      latency: 100,
      downloadThroughput: speed,
      uploadThroughput: speed,
    })
  }
  await page.addInitScript(prepare, signedIn)
  const responses = []
  page.on('response', (response) => responses.push(response))
  await page.goto(address, { waitUntil: 'commit' })
  const { start, files } = await page.evaluate(async () => {
    const start = await window.firstContent
    const files = performance.getEntriesByType('resource').filter((file) => file.startTime < start)
    return { start, files: files.map((file) => file.name) }
  })
  const isCode = (response) => ['document', 'script', 'stylesheet'].includes(response.request().resourceType())
  const code = responses.filter((response) => isCode(response) && [address, ...files].includes(response.url()))
  return { page, phone, start, code, close: () => context.close() }
}

async function measureStart(phone) {
  await (await openHome()).close() // The server's first answers are slower.
  const times = []
  let bytes = 0
  for (let run = 0; run < runs; run++) {
    const { start, code, close } = await openHome(phone)
    times.push(start)
    const files = await Promise.all(code.map((response) => response.body()))
    bytes = files.reduce((sum, file) => sum + gzipSync(file).length, 0)
    await close()
  }
  return { ms: median(times), kb: bytes / 1024 }
}

/** The most code that a page needs beyond the start's, when a link opens it before any other. */
function heaviestPageKb() {
  const files = new Map(output.map((file) => [file.fileName, file]))
  const needs = (name, found = new Set()) => {
    if (!found.has(name)) for (const other of files.get(name).imports) needs(other, found)
    return found.add(name)
  }
  const directory = output.find((file) => file.name === 'directory')
  const weight = (page) =>
    [...needs(page, needs(directory.fileName))]
      .map((name) => files.get(name))
      .reduce((sum, file) => sum + (file.isEntry ? 0 : gzipSync(file.code).length), 0)
  return Math.max(...directory.dynamicImports.map(weight)) / 1024
}

const merchantRow = '[data-widget=platform] article'
const goodsTile = '[data-widget=goodsgroup] article'

async function measurePage(row, content) {
  const { page, close } = await openHome({ signedIn: true })
  await page.evaluate(() => window.keepAnswers())
  const visits = []
  // The page's code and answers come with its first opening.
  for (let n = 0; n <= 2 * runs; n++) visits.push(await page.evaluate((what) => window.visit(...what), [row, content]))
  await close()
  const of = (step) => median(visits.slice(1).map((times) => times[step]))
  return { openMs: of('open'), filledMs: of('filled'), backMs: of('back') }
}

/** Ten rounds through ten kinds of pages. */
async function measureMemory() {
  const { page, phone, close } = await openHome({ signedIn: true })
  await phone.send('Emulation.setCPUThrottlingRate', { rate: 1 })
  const entries = '搜商品、商家、优惠 美食餐饮 会员充值 线上商城 领券中心 话费充值 酒店住宿 积分优选'.split(' ')
  // All in the page: the driver's own locators and scripts would count as the app's memory.
  async function memoryAfter(rounds) {
    const targets = Array.from({ length: rounds }).flatMap(() => [merchantRow, goodsTile, ...entries])
    await page.evaluate(async (targets) => {
      for (const target of targets) await window.visit(target)
    }, targets)
    return memoryOf(phone)
  }
  const [first, last] = [await memoryAfter(1), await memoryAfter(9)]
  await close()
  return { firstRoundMb: first.all, grownMb: last.all - first.all, compiledMb: last.compiled - first.compiled }
}

/** In MB. The browser compiles code further the more often it runs, and keeps the result there, too. */
async function memoryOf(phone) {
  await phone.send('HeapProfiler.collectGarbage')
  const { usedSize } = await phone.send('Runtime.getHeapUsage')
  let text = ''
  phone.on('HeapProfiler.addHeapSnapshotChunk', ({ chunk }) => (text += chunk))
  await phone.send('HeapProfiler.takeHeapSnapshot')
  phone.removeAllListeners('HeapProfiler.addHeapSnapshotChunk')
  const { nodes, snapshot } = JSON.parse(text)
  const { node_fields: fields, node_types: types } = snapshot.meta
  let compiled = 0
  for (let at = 0; at < nodes.length; at += fields.length) {
    if (types[0][nodes[at]] === 'code') compiled += nodes[at + fields.indexOf('self_size')]
  }
  return { all: usedSize / 2 ** 20, compiled: compiled / 2 ** 20 }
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
    const response = await route.fetch({ url })
    // A list shows nothing twice.
    const body = (await response.text()).replace(/"(id|goods_id)":"?/g, `$&${number}`)
    await route.fulfill({ response, body })
  })
  // A real server sends photos. The sandbox's drawings would be parsed and painted on the page's own thread.
  const photo = await page.screenshot({ type: 'jpeg', clip: { x: 0, y: 0, width: 190, height: 190 } })
  await page.route('**/img/**', (route) => route.fulfill({ contentType: 'image/jpeg', body: photo }))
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

const pageLines = (name) => ({
  openMs: [`Tap to the ${name}`, 100],
  filledMs: [`… to its content`, 100],
  backMs: [`… and back`, 100],
})

/** What is measured, and of each figure its line in the table and what it should stay under. */
const parts = {
  start: [measureStart, { ms: ['Start to first home content', 560], kb: ['Code until then, gzip', 70] }],
  slowStart: [() => measureStart({ slowNetwork: true }), { ms: ['The start with 100 ms round trips at 4 Mbit/s'] }],
  code: [() => ({ kb: heaviestPageKb() }), { kb: ["The heaviest page's own code, gzip", 60] }],
  merchant: [() => measurePage(merchantRow, 'h2'), pageLines('merchant page')],
  goods: [() => measurePage(goodsTile, '[data-tab]'), pageLines('goods detail')],
  memory: [
    measureMemory,
    {
      firstRoundMb: ['Memory after ten kinds of pages'],
      grownMb: ['… grown after 100 pages', 1],
      compiledMb: ['… of that, compiled code'],
    },
  ],
  feed: [measureFeed, { longestTaskMs: ['Longest task in a feed of 1,000 goods', 50] }],
}

const named = args.filter((arg) => !/^(--|\d)/.test(arg))
const unknown = named.find((name) => !(name in parts))
if (unknown) {
  say(`There is no "${unknown}" to measure, only ${Object.keys(parts).join(', ')}.`)
  process.exit(1)
}

say('Building the app…')
const { output } = await build({ logLevel: 'warn' })
const server = await preview({ preview: { port: 0 }, logLevel: 'error' })
const address = server.resolvedUrls.local[0]
const browser = await chromium.launch({ executablePath: findChromium() })

const figures = {}
const table = []
for (const name of named.length ? named : Object.keys(parts)) {
  const [measure, lines] = parts[name]
  say(`Measuring: ${Object.values(lines)[0][0]}…`)
  const found = await measure()
  for (const [figure, [what, limit]] of Object.entries(lines)) {
    const unit = { ms: 'ms', kb: 'KB', mb: 'MB' }[figure.slice(-2).toLowerCase()]
    const value = +found[figure].toFixed(1)
    figures[name + figure[0].toUpperCase() + figure.slice(1)] = value
    table.push({ what, measured: `${value} ${unit}`, wanted: limit ? `under ${limit} ${unit}` : '' })
  }
}
if (args.includes('--json')) console.log(JSON.stringify(figures))
else console.table(table)

await browser.close()
await server.close()
process.exit()
