import { defineComponent, h, nextTick, ref } from 'vue'
import { expect, onTestFinished, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import { openApp, takeWarnings } from '../../tests/app'
import { openPopup, settle } from './history'
import { onBack, onHidden, onReachBottom, onShown, usePage, useTimers } from './page'
import { engine, navigateBack, navigateTo, openFor, openLink, reLaunch, redirectTo, switchTab } from './stack'

const steps: string[] = []
const timersOf: Record<string, ReturnType<typeof useTimers>> = {}
const told = vi.fn<(result: unknown) => void>()

/** A page that writes down its life, and tells its opener what it is asked to. */
const Diary = defineComponent(() => {
  const page = usePage()
  const name = page.query.name ?? page.path
  onShown(() => steps.push(`${name} shown`))
  onHidden(() => steps.push(`${name} hidden`))
  const timers = (timersOf[String(name)] = useTimers())
  timers.after(60, () => steps.push(`${name} timer`))
  timers.leaveAfter(60, () => steps.push(`${name} leaves`))
  const taps = ref(0)
  return () =>
    h('div', { style: 'height: 3000px' }, [
      h('button', { onClick: () => taps.value++ }, `${name} ${taps.value}`),
      h('button', { onClick: () => (page.tell('done', name), navigateBack()) }, 'tell'),
    ])
})

const blank = 'otherPages/pages/testUrl/webViewUrl'
const order = 'otherPages/pages/testUrl/MiniProgram'
const pages = { 'pages/index/index': Diary, 'pages/my/index': Diary, [blank]: Diary, [order]: Diary }
const open = async () => {
  steps.length = 0
  const app = await openApp({ pages })
  await app.sees('pages/index/index 0')
  return app
}
const listeners = { done: (result: unknown) => (steps.push('told'), told(result)) }

test('pages stay alive below others, one path twice, and results go to the opener', async () => {
  const app = await open()
  navigateTo(blank, { name: 'one' }, listeners)
  await app.tap('one 0')
  navigateTo(blank, { name: 'two' }, listeners)
  await app.sees('two 0')
  await app.misses('one 1')

  await app.tap('tell')
  await app.sees('one 1')
  expect(told).toHaveBeenLastCalledWith('two')
  expect(steps.filter((step) => !/timer|leaves/.test(step)).slice(-3)).toEqual(['two hidden', 'one shown', 'told'])

  redirectTo(order, { name: 'three' })
  await app.tap('tell')
  await app.sees('pages/index/index 0')
  expect(told).toHaveBeenLastCalledWith('three')
  expect(app.stack).toEqual(['pages/index/index'])
})

test('tab pages live until a relaunch; stacked pages end with a change of tab', async () => {
  const app = await open()
  await app.tap('pages/index/index 0')
  navigateTo(blank, { name: 'one' })
  await app.sees('one 0')
  switchTab('pages/my/index')
  await app.tap('首页')
  await app.sees('pages/index/index 1')
  expect(engine.living.map((page) => page.path)).toEqual(['pages/index/index', 'pages/my/index'])

  reLaunch('pages/index/index')
  await app.sees('pages/index/index 0')
  expect(engine.living).toHaveLength(1)
})

test('a double tap that opens a page presses nothing on it', async () => {
  const pressed = vi.fn<() => void>(() => redirectTo(order))
  const Door = defineComponent(() => () => h('button', { style: 'height: 100%', onClick: pressed }, '开门'))
  const app = await openApp({ at: blank, pages: { [blank]: Door, [order]: Door } })
  await userEvent.dblClick(await app.sees('开门'))
  expect(pressed).toHaveBeenCalledOnce()
  await app.tap('开门')
  expect(pressed).toHaveBeenCalledTimes(2)
})

test('timers end with their page, and one that leaves waits for the pages above to go', async () => {
  await open()
  navigateTo(blank, { name: 'one' })
  await nextTick()
  navigateBack()
  timersOf.one!.after(0, () => steps.push('one late timer'))
  navigateTo(blank, { name: 'two' })
  await nextTick()
  navigateTo(order, { name: 'three' })
  await expect.poll(() => steps).toContain('three leaves')
  expect(steps.filter((step) => /timer|leaves/.test(step) && !step.startsWith('pages/'))).toEqual([
    'two timer',
    'three timer',
    'three leaves',
  ])

  navigateBack()
  expect(steps.at(-1)).toBe('two leaves')
  timersOf.two!.leaveAfter(0, () => redirectTo(blank, { name: 'four' }))
  navigateTo(order, { name: 'five' })
  await expect.poll(() => steps).toContain('five leaves')
  navigateBack()
  expect(engine.top!.query.name).toBe('four')
  await settle()
  expect(history.state).toMatchObject({ depth: 1, query: { name: 'four' } })
})

test('the browser follows the stack, and its back control closes popups, then pages', async () => {
  const app = await open()
  navigateTo(blank, { name: 'secret' })
  navigateTo(order, { name: 'top' })
  await expect.poll(() => location.hash).toBe(`#/${order}`)

  const close = vi.fn<() => void>(() => forget())
  const forget = openPopup(close)
  history.back()
  await expect.poll(() => close.mock.calls.length).toBe(1)
  expect(app.path).toBe(order)
  await expect.poll(() => location.hash).toBe(`#/${order}`)

  history.back()
  await app.isAt(blank)
  await expect.poll(() => location.hash).toBe(`#/${blank}`)
  navigateTo(order)
  navigateBack(2)
  await expect.poll(() => location.hash).toBe('#/pages/index/index')

  // Over the first page a popup closes, too, instead of the app.
  const forgetLast = openPopup(() => forgetLast())
  await expect.poll(() => history.state.depth).toBe(1)
  history.back()
  await expect.poll(() => history.state.depth).toBe(0)
  expect(app.stack).toEqual(['pages/index/index'])
})

let waited = 0
/** The browser has forgotten the last touch by then. */
function waitLong() {
  const now = performance.now.bind(performance)
  waited += 10_000
  const clock = vi.spyOn(performance, 'now').mockImplementation(() => now() + waited)
  onTestFinished(() => clock.mockRestore())
}

test.each([
  ['popup that was closed', () => openPopup(() => {})],
  ['page', () => (navigateTo(order), () => {})],
])('the entry of a %s that came by itself is made anew at the next touch', async (_, come) => {
  await open()
  waitLong()
  const close = come()
  await expect.poll(() => history.state.depth).toBe(1)
  const { key } = window.navigation.currentEntry!
  document.body.click()
  close()
  navigateTo(blank)
  await expect.poll(() => location.hash).toBe(`#/${blank}`)
  expect(window.navigation.entries().map((entry) => entry.key)).not.toContain(key)
})

test.each([
  ['soon after a touch', () => document.body.click()],
  ['long after one', waitLong],
])('what comes by itself after back takes over the entries made %s', async (_, pass) => {
  const app = await open()
  pass()
  const keys = []
  for (const path of [order, blank] as const) {
    navigateTo(path)
    await settle()
    keys.push(window.navigation.currentEntry!.key)
  }
  for (const below of [order, 'pages/index/index'] as const) {
    history.back()
    await app.isAt(below)
  }
  for (const key of keys) {
    navigateTo(order)
    await settle()
    expect(window.navigation.currentEntry!.key).toBe(key)
  }
})

test.each([
  ['dropped', () => ({})],
  ['broken off', () => ({ committed: Promise.reject(new DOMException('Another one came', 'AbortError')) })],
])('the browser follows again after it has %s a step', async (_, step) => {
  const app = await open()
  navigateTo(blank)
  await settle()
  const traverseTo = vi.spyOn(window.navigation, 'traverseTo').mockImplementationOnce(step)
  navigateBack()
  await settle()
  traverseTo.mockRestore()
  navigateTo(order)
  await expect.poll(() => location.hash).toBe(`#/${order}`)
  history.back()
  await app.isAt('pages/index/index')
})

test('the browser follows again after it has refused an entry', async () => {
  const app = await open()
  const push = vi.spyOn(history, 'pushState').mockImplementationOnce(() => {
    throw new DOMException('Too many entries', 'SecurityError')
  })
  navigateTo(blank)
  await settle()
  push.mockRestore()
  navigateTo(order)
  await settle()
  history.back()
  await app.isAt(blank)
})

test("back closes the page on screen after a closed one's frame has made steps of its own", async () => {
  // As on iPhones until lately.
  vi.stubGlobal('navigation', undefined)
  onTestFinished(() => void vi.unstubAllGlobals())
  const onLoad = vi.fn<() => void>()
  const Site = defineComponent(() => () => h('iframe', { src: '/favicon.svg', onLoad }))
  const app = await openApp({ pages: { ...pages, [blank]: Site } })
  navigateTo(blank)
  await expect.poll(() => onLoad.mock.calls.length).toBe(1)
  await settle()
  const site = document.querySelector('iframe')!.contentWindow!
  const before = history.length
  for (const step of ['one', 'two']) site.location.hash = step
  await expect.poll(() => site.location.hash).toBe('#two')
  // A tab that has run many tests is full, and counts no further.
  vi.spyOn(history, 'length', 'get').mockReturnValue(before + 2)

  navigateBack()
  await settle()
  navigateTo(order)
  await settle()
  history.back()
  await app.isAt('pages/index/index')
  expect(location.hash).toBe('#/pages/index/index')
})

test.each([
  ['behind', () => navigateBack(), [blank, 'pages/index/index']],
  ['ahead', () => navigateTo(blank), [blank, order]],
] as const)('a page whose entry %s the browser has lost gets a new one', async (_, step, [here, before]) => {
  const app = await open()
  for (const path of [blank, order, order] as const) navigateTo(path)
  await settle()
  navigateBack()
  await settle()
  const { navigation } = window
  const traverseTo = navigation.traverseTo.bind(navigation)
  const forgetful = vi.spyOn(navigation, 'traverseTo').mockImplementationOnce(() => traverseTo('gone'))
  step()
  await settle()
  forgetful.mockRestore()
  expect(location.hash).toBe(`#/${here}`)
  history.back()
  await app.isAt(before)
})

test('an address typed by hand starts anew there, and back from it the page before has its query', async () => {
  const app = await open()
  navigateTo(blank, { name: 'before', list: [1] })
  await expect.poll(() => history.state.depth).toBe(1)
  location.hash = `#/${order}?name=typed`
  await app.sees('typed 0')
  expect(app.stack).toEqual([order])
  history.back()
  await app.sees('before 0')
  expect(app.query).toEqual({ name: 'before', list: [1] })
  location.hash = '#/'
  await app.isAt('pages/index/index')
})

test("what the last person's pages showed is gone for the next one, also after a new start", async () => {
  await open()
  navigateTo(blank, { name: 'theirs' })
  navigateTo(order)
  await settle()
  const app = await open()
  history.back()
  await app.isAt(blank)
  expect(app.query).toEqual({})
})

test('a page can keep itself open', async () => {
  let dirty = true
  const Form = defineComponent(() => {
    onBack(() => dirty)
    return () => h('p', 'form')
  })
  const app = await openApp({ pages: { [blank]: Form } })
  navigateTo(blank)
  await app.sees('form')
  history.back()
  await expect.poll(() => history.state.depth).toBe(1)
  expect(app.path).toBe(blank)
  dirty = false
  await app.back()
  expect(app.path).toBe('pages/index/index')
})

test('reaching the bottom is told once, and again after the page has grown', async () => {
  const reached = vi.fn<() => void>()
  const rows = ref(60)
  const List = defineComponent(() => {
    onReachBottom(reached)
    return () => h('div', { style: `height: ${rows.value * 30}px` }, 'list')
  })
  const app = await openApp({ at: blank, pages: { [blank]: List } })
  const scroller = (await app.sees('list')).parentElement!
  const scroll = async () => {
    scroller.scrollTop = scroller.scrollHeight
    await new Promise(requestAnimationFrame)
    await new Promise(requestAnimationFrame)
  }
  await scroll()
  scroller.scrollTop -= 10
  await scroll()
  expect(reached).toHaveBeenCalledTimes(1)
  rows.value = 90
  await new Promise(requestAnimationFrame)
  await scroll()
  expect(reached).toHaveBeenCalledTimes(2)
})

test('a link from outside switches to a tab, opens a page, or does nothing', async () => {
  const app = await open()
  expect(openLink(`/${blank}?name=linked&data={"id":3}`)).toBe(true)
  expect(app.query).toEqual({ name: 'linked', data: { id: 3 } })
  expect(openLink('/pages/my/index')).toBe(true)
  expect(app.stack).toEqual(['pages/my/index'])
  expect(openLink('https://example.com/')).toBe(false)
  expect(app.stack).toEqual(['pages/my/index'])
})

test('an opener hears that a page closed without a result, but not that it was replaced', async () => {
  const app = await open()
  const answers: unknown[] = []
  const ask = (name: string) => void openFor('done', blank, { name }).then((result) => answers.push(result))
  ask('first')
  redirectTo(order, { name: 'second' })
  await app.sees('second 0')
  await app.tap('tell')
  ask('silent')
  await app.back()
  await expect.poll(() => answers).toEqual(['second', undefined])
})

test('no stays no, from the app and from a link', async () => {
  const app = await open()
  navigateTo(blank, { yes: true, no: false })
  expect(app.query).toEqual({ yes: true, no: false })
  openLink(`/${blank}?no=false`)
  expect(app.query).toEqual({})
})

test('a page that breaks while drawing shows the failure and its way back', async () => {
  const Broken = defineComponent(() => () => JSON.parse('{'))
  const app = await openApp({ pages: { 'pages/index/index': Diary, [blank]: Broken } })
  navigateTo(blank)
  await app.sees('页面暂时无法显示')
  expect(takeWarnings()).toHaveLength(1)
  await app.tap('返回')
  await app.isAt('pages/index/index')
})

test('a page replaced before it could be drawn leaves nothing behind', async () => {
  const app = await open()
  reLaunch(order, { name: 'skipped' })
  reLaunch(blank, { name: 'wanted' })
  await app.sees('wanted 0')
  expect(engine.living).toHaveLength(1)
  expect(steps.join()).not.toContain('skipped')
})
