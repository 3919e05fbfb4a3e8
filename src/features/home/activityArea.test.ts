import { expect, test } from 'vitest'
import { openApp } from '../../../tests/app'
import type { Device } from '../../device'

const at = 'onlinePages/pages/velmoraShop/special'
const electric = 'otherPages/pages/investDF/index'

test('a scanned code opens an activity, with what lies near the phone', async () => {
  const entry = {
    id: 1,
    channel_name: '电费充值',
    channel_code: 'electric',
    channel_icon: '',
    links: '',
    apiserver: '',
  }
  const app = await openApp({
    at,
    query: { id: '1', page_id: '21', scene: 'id%3D7' },
    phone: { position: { lng: 120.13, lat: 30.24 } },
    pages: { [electric]: () => '交电费' },
    answers: { 'out/channelType': { data: [{ tit: '缴费', data: [entry] }] } },
  })
  await app.tap('电费充值')
  await app.isAt(electric)
  await app.back()
  expect(await app.world.calls('home/getPages')).toMatchObject([
    { pageType: 'prefectureDetail', id: '7', page_id: '21', adcode: '330100' },
  ])
  const near = { city_adcode: '330100', lng: '120.13', lat: '30.24' }
  await expect.poll(async () => (await app.world.calls('home/surroundingShop')).at(-1)).toMatchObject(near)
  await app.tap('首页')
  await app.isAt('pages/index/index')
})

test('an activity without details shows none of its content, but the way back and another try', async () => {
  const app = await openApp({ at, answers: { 'vorlix/goods/specialAreaDetails': { code: 0, msg: '活动已结束' } } })
  await app.sees('活动已结束')
  await app.sees('首页')
  await app.misses('限时秒杀')
  await app.world.override('vorlix/goods/specialAreaDetails', { times: 0 })
  await app.tap('重新加载')
  await app.sees('限时秒杀')
})

test('a position that comes late leaves the goods that are being read', async () => {
  const found = Promise.withResolvers<void>()
  const address = { province: '浙江省', city: '杭州市', citycode: '0571', adcode: '330100', district: '西湖区' }
  const here: Device['place']['here'] = async () => {
    await found.promise
    return { ok: true, value: { lng: 120.2, lat: 30.3, name: '', address } }
  }
  const app = await openApp({ at, query: { id: 1, page_id: 21 }, device: { place: { here } } })
  await app.tap('精选')
  await expect.poll(() => app.world.calls('index/recommendGoods')).toHaveLength(1)
  found.resolve()
  await expect.poll(async () => (await app.world.calls('home/surroundingShop')).at(-1)).toMatchObject({ lng: '120.2' })
  expect(await app.world.calls('index/recommendGoods')).toHaveLength(1)
  expect(await app.world.calls('home/checkShop')).toHaveLength(1)
})
