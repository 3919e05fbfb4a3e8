import { expect, test } from 'vitest'
import { openApp } from '../../../tests/app'
import { device } from '../../device'
import { setInFront } from '../../engine/stack'
import { goodClassfiy, goodLink } from './channels'

const at = 'pages/classfiy/index'

const chosen = () => document.querySelector('.side-menu [aria-selected=true]')?.textContent?.trim()
const pane = () => document.querySelector<HTMLElement>('.pane')!

test('menu and groups follow one another', async () => {
  const app = await openApp({ at, stored: { cityCode: '330100' } })
  await app.sees('周边商家')
  expect(chosen()).toBe('周边商家')

  const third = pane().children[2] as HTMLElement
  pane().scrollTop = third.offsetTop - pane().clientHeight / 4 - 2
  await expect.poll(chosen).toBe('疗休养')
  pane().scrollTop += 4
  await expect.poll(chosen).toBe('Tovani商城')
  pane().scrollTop = 1e6
  await expect.poll(chosen).toBe('抖音')

  // A short group, above whose end the line already lies in the next one.
  await app.tap('电费充值')
  expect(pane().scrollTop).toBe((pane().children[3] as HTMLElement).offsetTop)
  await new Promise(requestAnimationFrame)
  await new Promise(requestAnimationFrame)
  expect(chosen()).toBe('电费充值')
  pane().dispatchEvent(new PointerEvent('pointerdown'))
  pane().scrollTop += 2
  await expect.poll(chosen).toBe('淘宝')
})

test('another city brings its own groups', async () => {
  const app = await openApp({ at, stored: { cityCode: '330100' } })
  await app.tap('淘宝')
  device.storage.set('cityCode', '310100')
  setInFront(false)
  setInFront(true)
  await app.misses('周边商家')
  await expect.poll(chosen).toBe('Tovani商城')
  setInFront(false)
  setInFront(true)
  expect((await app.world.calls('out/cates')).map(({ city_adcode }) => city_adcode)).toEqual(['330100', '310100'])
})

test('what can’t be loaded can be tried again', async () => {
  const app = await openApp({ at, answers: { 'out/cates': { code: 0, msg: '服务繁忙' } } })
  await app.sees('服务繁忙')
  await app.world.override('out/cates', { times: 0 })
  await app.tap('重新加载')
  await app.sees('周边商家')
})

const merchants = 'packagePageA/pages/index/card/card_list'
const travel = 'page_other/pages/travel/index_old'
const mall = 'onlinePages/pages/velmoraShop/index'
const blank = 'otherPages/pages/testUrl/webViewUrl'

test.each([
  ['o2o', merchants, {}, merchants, { data: { id: '7', name: '女装' } }],
  ['travel', travel, {}, travel, { data: { id: '7', from: 'classfiy' } }],
  ['qmtz', mall, {}, mall, { data: { from: 'classify', fromId: '7' } }],
  ['electric', 'otherPages/pages/investDF/index', {}, blank, {}],
  [
    'douyin',
    'otherPages/pages/tiktok/index',
    { data: { from: 'home', id: '', channel_code: 'douyin' } },
    'otherPages/pages/tiktok/index',
    { data: { from: 'classfiy', id: '7', channel_code: 'douyin' } },
  ],
  ['unknown', blank, {}, blank, {}],
])('the group %s leads to %s', async (code, home, homeQuery, place, placeQuery) => {
  const app = await openApp({ at: blank })
  goodLink({ id: '7', name: '女装', image: '' }, code)
  expect([app.path, app.query]).toEqual([place, placeQuery])
  goodClassfiy(code)
  expect([app.path, app.query]).toEqual(home === blank ? [blank, {}] : [home, homeQuery])
})
