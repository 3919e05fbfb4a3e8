import { expect, test, vi } from 'vitest'
import { openApp } from '../../../../tests/app'
import { device, type Device } from '../../../device'
import { redirectTo } from '../../../engine/stack'

const at = 'otherPages/pages/tiktok/index'

test('the columns open the rank lists and the bargains', async () => {
  const app = await openApp({ at })
  await app.tap('抖音榜单')
  await app.tap('7日销量榜')
  await app.sees(/官方正品$/)
  expect(await app.world.calls('dy/rankitem')).toMatchObject([{ sort_id: '1' }, { sort_id: '3', min_id: '1' }])
  await app.back()
  await app.tap('一分购')
  await app.sees('抖音一分购')
  await app.tap('￥0.01')
  await app.sees('抖音价')
})

test("each room has its own goods and link, however late another's come", async () => {
  const opened = vi.fn<Device['open']['app']>(async () => ({ ok: true, value: undefined }))
  const app = await openApp({ at, signedIn: true, device: { open: { app: opened } } })
  await app.tap('达人直播')
  await app.sees('粉丝 24.69万')
  await app.tap('进入直播间', 3)
  await app.sees('达人未开播')
  for (const [turn, room] of [0, 0, 1].entries()) {
    await app.tap('进入直播间', room)
    await expect.poll(() => opened.mock.calls.length).toBe(turn + 1)
  }
  expect(opened.mock.calls.map(([{ scheme }]) => scheme!.slice(-2))).toEqual(['10', '10', '11'])
  expect(await app.world.calls('dy/promotionlive')).toHaveLength(2)

  await app.world.answer('dy/liveitems', { data: [{ title: '迟到的商品' }] }, { delay: 600, times: 1 })
  await app.tap('直播间商品')
  await app.sees('在售商品')
  await app.back()
  await app.tap('直播间商品', 1)
  await app.sees('讲解中')
  await expect
    .poll(async () => (await app.world.record()).calls.every((call) => call.name !== 'dy/liveitems' || call.answer))
    .toBe(true)
  expect(app.find('迟到的商品')).toBeUndefined()
})

test("whoever leaves before a room's link comes stays in the app", async () => {
  const opened = vi.fn<Device['open']['app']>(async () => ({ ok: true, value: undefined }))
  const app = await openApp({ at, signedIn: true, device: { open: { app: opened } } })
  await app.tap('直播')
  const enter = await app.sees('进入直播间')
  enter.click()
  redirectTo('otherPages/pages/search/search', {})
  await expect.poll(() => app.world.calls('dy/promotionlive')).toHaveLength(1)
  expect(opened).not.toHaveBeenCalled()
})

test('its search finds what the home was showing, and adds its word behind the others', async () => {
  const app = await openApp({ at, stored: { searchList: ['耳机'] } })
  await app.tap('直播')
  await app.tap('搜索达人昵称或者账号')
  await app.type('搜索直播间', '老陈')
  await app.tap('搜索')
  await app.sees('老陈爱美食')
  expect(device.storage.get('searchList')).toEqual(['耳机', '老陈'])
  await app.tap('清除')
  await app.tap('耳机')
  await app.sees('没搜索到结果')

  await app.back()
  await app.tap('好物')
  await app.tap('搜索达人昵称或者账号')
  await app.tap('耳机')
  await app.sees(/降噪耳机/)
})
