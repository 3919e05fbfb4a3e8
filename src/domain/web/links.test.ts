import { expect, test } from 'vitest'
import { openApp } from '../../../tests/app'
import type { MiniProgram } from '../../device'
import { navigateBack } from '../../engine/stack'
import { advBtn, handleAppStyleJump, type Ad, type WidgetLink } from './links'
import { paramUrl } from './scanned'
import { offlineShop } from '../shop/merchants'

const blank = 'otherPages/pages/testUrl/webViewUrl'
const web = 'otherPages/pages/otherweb/index'
const url = 'https://example.com/a?b=1&c=2#d'
const home = 'pages/index/index'
const rank = 'otherPages/pages/tiktok/rank'

test('follows the links of built pages', async () => {
  const app = await openApp({ at: 'pages/my/index' })
  const cases: [WidgetLink | undefined, string, object?][] = [
    [{ type: 'custom', params: { url } }, web, { url }],
    [{ type: 'shop', link_type: 1, path: `/${blank}?id=7` }, blank, { id: '7' }],
    [{ type: 'shop', link_type: '1', path: `/${home}` }, home],
    // No stranger's link may fill in this one.
    [{ type: 'shop', link_type: 1, path: `/${rank}?data={"type":2}` }, rank, { data: { type: 2 } }],
    [{ type: 'goods', path: blank }, blank],
    [{ type: 'goods', path: 'pages/gone' }, home],
    [{ type: 'shop', link_type: 0, path: blank }, home],
    [undefined, home],
  ]
  for (const [link, path, query = {}] of cases) {
    handleAppStyleJump({ link })
    expect([app.path, app.query], JSON.stringify(link)).toEqual([path, query])
    navigateBack()
  }
})

test('follows ads', async () => {
  const app = await openApp({ at: 'pages/my/index' })
  const cases: [Ad, string, object?][] = [
    [{ link_type: 2, link: url }, web, { url }],
    [{ link_type: '1', system: 'ThisSystem', pages: `${blank}?data={"id":7}` }, blank, { data: { id: 7 } }],
    [{ link_type: 1, system: 'ThisSystem', pages: home }, home],
    [{ link_type: 1, system: 'ThisSystem', pages: `/${rank}?data={"type":2}`, byShop: true }, rank],
    [{ link_type: 3, pages: blank }, home],
  ]
  for (const [ad, path, query = {}] of cases) {
    advBtn(ad)
    expect([app.path, app.query], JSON.stringify(ad)).toEqual([path, query])
    navigateBack()
  }
  advBtn({})
  await app.sees('后台未配置跳转')
})

test('launches the mini program that the server names', async () => {
  const launched: MiniProgram[] = []
  const launchMiniProgram = async (target: MiniProgram) => {
    launched.push(target)
    return { ok: false, reason: 'notInstalled' } as const
  }
  const app = await openApp({
    at: blank,
    device: { wechat: { launchMiniProgram } },
    answers: { 'ad/MnpSystem': { data: { original_id: 'gh_hotel' } } },
    settings: { env: 'dev' },
  })
  advBtn({ link_type: 1, system: 'MnpSystem', pages: 'pages/room?id=3', link: 'hotel' })
  await app.sees('未检测到微信')
  expect(launched).toEqual([{ id: 'gh_hotel', path: 'pages/room?id=3', type: 0 }])
  expect(await app.world.calls('ad/MnpSystem')).toMatchObject([{ index: 'hotel' }])

  await app.world.answer('ad/MnpSystem', { code: 0, msg: '小程序已下架' })
  handleAppStyleJump({ link: { type: 'shop', link_type: 2, path: 'pages/room', index: 5 } })
  await app.sees('小程序已下架')
  expect(launched).toHaveLength(1)
})

test('opens a merchant from a list, a travel shop on its own page', async () => {
  const app = await openApp({ at: blank })
  offlineShop({ id: 3, is_recuperation: 0 })
  expect(app.path).toBe('packagePageA/pages/index/card/card_list_sj')
  expect(app.query).toMatchObject({ data: { shopId: 3, from: 'other', isRecuperation: false } })
  offlineShop({ id: 4, is_recuperation: '1' })
  expect(app.path).toBe('page_other/pages/travel/shop_home')
  expect(app.query).toMatchObject({ data: { shopId: 4, isRecuperation: true } })
})

test.each([
  ['https://example.com/s?shop_id=12&type=1', { shop_id: '12', type: '1' }],
  ['https://example.com/?auth_code=a%2Fb#/pages/x?id=3', { auth_code: 'a/b', id: '3' }],
  ['https://example.com/pack?key=bGo=&v', { key: 'bGo=', v: '' }],
  ['https://example.com/', {}],
])('reads the query of %s', (address, query) => expect(paramUrl(address)).toEqual(query))
