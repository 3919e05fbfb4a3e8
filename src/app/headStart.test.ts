import { afterEach, expect, test, vi } from 'vitest'
import { openApp } from '../../tests/app'
import { config } from '../base/config'
import { http } from '../device/browser/net'
import HomePage from '../features/home/HomePage.vue'
import { headStart } from './headStart'

afterEach(() => vi.restoreAllMocks())

function watchHomeRequests() {
  const { mock } = vi.spyOn(globalThis, 'fetch')
  return () =>
    mock.calls
      .filter(([url]) => String(url).includes('home/getPages'))
      .map(([url, init]) => ({ url: String(url), headers: init!.headers as Record<string, string> }))
}

test.each([
  ['a guest', {}],
  [
    'somebody signed in, with a district chosen',
    { signedIn: true, stored: { cityCode: '330500', areaCode: '330521' } },
  ],
  ['an iPhone', { phone: { platform: 'ios' } }],
] as const)("the request sent ahead stands for the home page's first one: %s", async (_, opening) => {
  const sent = watchHomeRequests()
  // As in the build, where the home page's code comes with the first.
  const app = await openApp({ ...opening, pages: { 'pages/index/index': HomePage } })
  await app.sees(/^Lumiq$/)
  await expect.poll(sent).toHaveLength(1)
  const own = sent()[0]!

  headStart(config, '#/pages/index/index')
  expect(sent()).toEqual([own, own])
  expect(await http({ ...own, method: 'GET', timeout: 1000 })).toMatchObject({ value: { status: 200 } })
  expect(sent()).toHaveLength(2)
})

test('nothing is sent before the consent', async () => {
  const sent = watchHomeRequests()
  await openApp({ consent: false })
  headStart(config, '')
  expect(sent()).toEqual([])
})
