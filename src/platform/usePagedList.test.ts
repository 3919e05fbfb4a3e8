import { defineComponent, effectScope, h } from 'vue'
import { afterEach, expect, test, vi } from 'vitest'
import { openApp } from '../../tests/app'
import { NoAnswer, type ApiResult } from './request'
import { feedback } from '../ui/feedback'
import Feed from '../ui/Feed.vue'
import ListFooter from '../ui/ListFooter.vue'
import { usePagedList, type PageFields } from './usePagedList'

let end: (() => void) | undefined
afterEach(() => end?.())

const rows = (count: number, from = 1) => Array.from({ length: count }, (_, i) => from + i)
const good = <Data>(data: Data): ApiResult<Data> => ({ code: 1, msg: '', data })

/** A server whose answers the test gives when it likes. */
function useServer(options: { later?: boolean; rows?: (data: unknown) => number[] } = {}) {
  const asked: { page: number; previous: unknown; answer: (data: unknown, code?: number) => Promise<void> }[] = []
  const load = ({ page_no: page }: PageFields, previous: unknown) =>
    new Promise<ApiResult>((resolve, reject) => {
      const answer = async (data: unknown, code = 1) => {
        if (data === 'lost') reject(new NoAnswer())
        else resolve({ code, msg: 'sorry', data })
        await new Promise((done) => setTimeout(done))
      }
      asked.push({ page, previous, answer })
    })
  const scope = effectScope()
  end = () => scope.stop()
  const list = scope.run(() => usePagedList<unknown, number>(load, options))!
  return { asked, list }
}

test('a page that is filtered away brings the next one', async () => {
  const { asked, list } = useServer({ rows: (data) => (data as number[]).filter((row) => row > 10) })
  await asked[0]!.answer(rows(10))
  await asked[1]!.answer(rows(3, 11))
  expect([list.rows, list.status]).toEqual([[11, 12, 13], 'nomore'])
})

test('a removed row loses none of those that move up', async () => {
  const { asked, list } = useServer()
  await asked[0]!.answer(rows(10))
  list.remove(1)
  void list.more()
  await asked[1]!.answer(rows(10, 2))
  void list.more()
  await asked[2]!.answer(rows(2, 12))
  expect(asked.map(({ page }) => page)).toEqual([1, 1, 2])
  expect(list.rows).toEqual(rows(12, 2))
})

test('a row that is removed while the next page is on its way takes no other along', async () => {
  const { asked, list } = useServer()
  await asked[0]!.answer(rows(10))
  void list.more()
  list.remove(1)
  // The server had dropped the row before it answered.
  await asked[1]!.answer(rows(10, 12))
  await asked[2]!.answer(rows(10, 2))
  void list.more()
  await asked[3]!.answer(rows(10, 12))
  expect(asked.map(({ page }) => page)).toEqual([1, 2, 1, 2])
  expect(list.rows).toEqual(rows(20, 2))
})

test('a row that has moved down for a new one is not shown twice; equal ones without an id are', async () => {
  const { asked, list } = useServer()
  const named = (ids: number[]) => ids.map((id) => (id ? { id } : { name: '红包' }))
  await asked[0]!.answer(named([8, 7, 6, 5, 5, 4, 3, 2, 0, 0]))
  void list.more()
  await asked[1]!.answer(named([2, 0, 1]))
  expect(list.rows).toEqual(named([8, 7, 6, 5, 5, 4, 3, 2, 0, 0, 0, 1]))
})

test('a server that sends nothing and never ends is not asked for ever', async () => {
  const asked = vi.fn<() => Promise<ApiResult<number[]>>>(async () => good([]))
  const scope = effectScope()
  end = () => scope.stop()
  const list = scope.run(() => usePagedList(asked, { ends: () => false, later: true }))!
  await list.restart()
  expect([asked.mock.calls.length < 10, list.empty]).toEqual([true, true])
})

test.each<[string, unknown[], object, string]>([
  ['a full page leaves more', [rows(10)], {}, '10 loadmore'],
  ['a short page is the last', [{ lists: rows(10) }, { lists: rows(3) }], {}, '13 nomore'],
  ['an empty page is the last', [{ list: rows(10) }, { list: [] }], {}, '10 nomore'],
  ['an empty record means none', [{ data: rows(10) }, {}], {}, '10 nomore'],
  ['an empty record leaves the end open', [rows(10), {}, rows(2)], { noneEnds: false }, '12 nomore'],
  ['no data means none', [null], {}, '0 nomore'],
  [
    'a count tells the end',
    [
      { lists: rows(10), count: '20' },
      { lists: rows(10), count: '20' },
    ],
    {},
    '20 nomore',
  ],
  ['a count outweighs a short page', [{ lists: rows(4), count: 30 }], {}, '4 loadmore'],
  ['partners cut their pages short', [rows(7), rows(1)], { lastBelow: 1 }, '8 loadmore'],
  [
    'after what looks like the last page, the next is asked for',
    [rows(10), rows(10)],
    { looksLast: () => true },
    '20 nomore',
  ],
  ['rows stand elsewhere', [{ shop: rows(2) }], { rows: (data: { shop: number[] }) => data.shop }, '2 nomore'],
])('%s', async (_, pages, options, expected) => {
  const scope = effectScope()
  end = () => scope.stop()
  const answers = [...pages]
  const list = scope.run(() => usePagedList(async () => good(answers.shift()), { later: true, ...options }))!
  await list.restart()
  for (const _page of pages.slice(1)) await list.more()
  expect(`${list.rows.length} ${list.status}`).toBe(expected)
})

test('asks for one page at a time, and again for one that failed', async () => {
  const { asked, list } = useServer()
  void list.more()
  expect(asked).toHaveLength(1)
  await asked[0]!.answer(rows(10))
  void list.more()
  expect(list.status).toBe('loading')
  await asked[1]!.answer('lost')
  expect([list.status, list.failed]).toEqual(['loadmore', true])
  void list.more()
  await asked[2]!.answer(undefined, 0)
  expect(feedback.toast?.text).toBe('sorry')
  void list.more()
  expect(list.failed).toBe(false)
  await asked[3]!.answer(rows(5, 11))
  expect(asked.map(({ page }) => page)).toEqual([1, 2, 2, 2])
  expect(asked[3]!.previous).toEqual(rows(10))
  expect(list.rows).toEqual(rows(15))
})

test('answers to an earlier query are dropped', async () => {
  const { asked, list } = useServer()
  await asked[0]!.answer(rows(10))
  void list.more()
  void list.restart()
  expect(list.rows).toEqual([])
  await asked[1]!.answer(rows(10, 11))
  expect([list.rows.length, list.status]).toEqual([0, 'loading'])
  await asked[2]!.answer(rows(10, 50))
  expect(list.rows).toEqual(rows(10, 50))
  void list.more()
  expect(asked[3]!.page).toBe(2)
})

test('a refresh keeps the rows until new ones are here, and loses none when it fails', async () => {
  const { asked, list } = useServer()
  await asked[0]!.answer(rows(10))
  void list.refresh()
  await asked[1]!.answer('lost')
  expect(list.rows).toEqual(rows(10))
  void list.more()
  expect(asked[2]!.page).toBe(2)
  void list.refresh()
  await asked[3]!.answer({})
  expect([list.rows.length, list.empty]).toEqual([0, true])
})

test('a refresh reads as much as is here, so that nobody far down loses their place', async () => {
  const { asked, list } = useServer({ rows: (data) => (data as number[]).filter((row) => row > 0) })
  await asked[0]!.answer(rows(10))
  void list.more()
  await asked[1]!.answer(rows(10, 11))
  void list.more()
  await asked[2]!.answer(rows(4, 21))
  void list.refresh()
  // The server has dropped the third row, and has a page of others that don't show.
  const now = rows(24).filter((row) => row !== 3)
  await asked[3]!.answer(now.slice(0, 10))
  await asked[4]!.answer(rows(10, -10))
  await asked[5]!.answer(now.slice(10, 20))
  expect(list.rows).toEqual(rows(24))
  await asked[6]!.answer(now.slice(20))
  expect([list.rows, list.status]).toEqual([now, 'nomore'])
  expect(asked.map(({ page }) => page)).toEqual([1, 2, 3, 1, 2, 3, 4])
})

test('a list that waits loads nothing before its first start', async () => {
  const { asked, list } = useServer({ later: true })
  await list.more()
  expect([asked.length, list.empty]).toEqual([0, false])
  void list.restart()
  expect(asked).toHaveLength(1)
})

test('the footer fills the screen, and after a failure waits for a tap', async () => {
  const pages: number[] = []
  let broken = true
  const Page = defineComponent(() => {
    const list = usePagedList(async ({ page_no, page_size }) => {
      pages.push(page_no)
      if (page_no === 3 && broken) return { code: 0, msg: '服务器忙', data: [] }
      return good(rows(page_no < 8 ? page_size : 0).map((n) => `第${page_no}页第${n}行`))
    })
    const draw = { default: ({ row }: { row: unknown }) => h('p', { style: 'height: 20px' }, row as string) }
    return () => [h(Feed, { rows: list.rows }, draw), h(ListFooter, { list })]
  })
  const path = 'otherPages/pages/testUrl/webViewUrl'
  const app = await openApp({ at: path, pages: { [path]: Page } })
  await app.sees('加载失败，点击重试')
  expect(pages).toEqual([1, 2, 3])

  broken = false
  await app.tap('加载失败，点击重试')
  await app.sees('第4页第10行')
  await new Promise((resolve) => setTimeout(resolve, 100))
  expect(pages).toEqual([1, 2, 3, 3, 4])

  const scroller = (await app.sees('第1页第1行')).closest('.page-scroll')!
  scroller.scrollTop = scroller.scrollHeight
  await app.sees('第5页第1行')
})

test('a refresh brings back all of a list that fits on the screen', async () => {
  const pages: number[] = []
  let refresh = async () => {}
  const Page = defineComponent(() => {
    const list = usePagedList(async ({ page_no }) => {
      pages.push(page_no)
      return good(rows(page_no === 1 ? 10 : 2).map((id) => ({ id })))
    })
    refresh = list.refresh
    return () => h(ListFooter, { list })
  })
  const path = 'otherPages/pages/testUrl/webViewUrl'
  const app = await openApp({ at: path, pages: { [path]: Page } })
  await app.sees('实在没有了')
  await refresh()
  await app.sees('实在没有了')
  expect(pages).toEqual([1, 2, 1, 2])
})

test('whoever backs out of the sign-in isn’t sent there again by a refused list', async () => {
  const app = await openApp({ at: 'packagePageA/pages/my/integral/integral-special' })
  await app.isAt('otherPages/pages/login/index')
  await app.back()
  await app.sees('请先登录')
  await app.misses('加载失败')
  await new Promise((resolve) => setTimeout(resolve, 100))
  expect(await app.world.calls('credit/getSpecialCreditDetail')).toHaveLength(1)
  await app.tap('去登录')
  await app.isAt('otherPages/pages/login/index')
  await app.back()
  await new Promise((resolve) => setTimeout(resolve, 1600))
  expect(app.path).toBe('packagePageA/pages/my/integral/integral-special')
})

test('a refused list says why, and not that the network is at fault', async () => {
  const app = await openApp({
    at: 'otherPages/pages/message/order',
    signedIn: true,
    answers: { 'notice/lists': { code: 0, msg: '消息服务维护中' } },
  })
  await app.sees('消息服务维护中')
  expect(app.findAll('消息服务维护中')).toHaveLength(1)
  expect(app.find(/加载失败|请检查网络/)).toBeUndefined()
})
