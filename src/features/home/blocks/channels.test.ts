import { expect, test } from 'vitest'
import { openApp } from '../../../../tests/app'
import type { PagePath } from '../../../base/pageList'
import type { Query } from '../../../engine/address'

const home = 'pages/index/index'
const area = 'onlinePages/pages/velmoraShop/special'
const promotion = 'otherPages/pages/openApplet/index'

type Route = [path: PagePath, query?: Query]
const platform = (path: PagePath, channel_code: string): Route => [
  path,
  { data: { from: 'home', id: '', channel_code } },
]

/** Where an entry leads; without a second page, on the home page and on the activity area alike. */
const routes: [entry: Record<string, unknown>, onHome: Route | undefined, onArea?: Route][] = [
  [
    { channel_name: '淘宝', channel_code: 'taobao', links: '/page_other/pages/recharge/index?from=a' },
    ['page_other/pages/recharge/index', { from: 'a' }],
  ],
  [{ channel_name: 'Tovani商城', channel_code: 'qmsx' }, ['onlinePages/pages/velmoraShop/index']],
  [{ channel_name: '淘宝', channel_code: 'taobao' }, platform('otherPages/pages/taobao/index', 'taobao')],
  [{ channel_name: '拼多多', channel_code: 'pdd' }, platform('otherPages/pages/pdd/index', 'pdd')],
  [{ channel_name: '京东', channel_code: 'jd' }, platform('otherPages/pages/jd/index', 'jd')],
  [{ channel_name: '苏宁', channel_code: 'suning' }, platform('otherPages/pages/suning/index', 'suning')],
  [{ channel_name: '考拉', channel_code: 'kaola' }, platform('otherPages/pages/kaola/index', 'kaola')],
  [{ channel_name: '唯品会', channel_code: 'vip' }, platform('otherPages/pages/vip/index', 'vip')],
  [{ channel_name: '蘑菇街', channel_code: 'mogu' }, platform('otherPages/pages/mogu/index', 'mogu')],
  [{ channel_name: '抖音', channel_code: 'douyin' }, platform('otherPages/pages/tiktok/index', 'douyin')],
  [{ channel_name: '淘宝特价', channel_code: 'taobao' }, undefined],
  [{ channel_code: 'electric' }, undefined, ['otherPages/pages/investDF/index']],
  [{ channel_code: 'vip_more', apiserver: 'ruziva' }, ['otherPages/pages/preference/to-up']],
  [{ channel_code: 'kfc', apiserver: 'ruziva' }, ['otherPages/pages/kfc/kfc_index', { data: 'kfc' }]],
  [{ apiserver: 'yunzhan' }, undefined, [promotion]],
  [{ apiserver: 'meituan' }, ['otherPages/pages/meituan/meituan']],
  [
    { channel_name: '打车', channel_code: 'taxi', apiserver: 'jutuike' },
    [promotion, { data: { channel_name: '打车', channel_code: 'taxi' } }],
  ],
  [{ id: 61, channel_type: '6' }, ['page_other/pages/meal_drinks/index', { id: '61' }]],
]

test.each([home, area] as const)('channels lead on from %s', async (at) => {
  const blank = { channel_name: '', channel_code: '', apiserver: '', links: '', channel_type: 1 }
  const data = routes.map(([entry], n) => ({ id: n, ...blank, name_desc: `第${n}个`, ...entry }))
  // The pages themselves would load, or pass on to signing in.
  const targets = routes.flatMap(([, onHome, onArea]) => [onHome?.[0], onArea?.[0]]).filter(Boolean)
  const app = await openApp({
    at,
    pages: Object.fromEntries(targets.map((path) => [path, { render: () => '' }])),
    answers: {
      'home/getPages': { data: { common: {}, content: [{ name: 'tabs2', show: true }] } },
      'out/channelType': { data: [{ tit: '热门', data }] },
    },
  })
  for (const [n, [, onHome, onArea = onHome]] of routes.entries()) {
    await app.tap(`第${n}个`)
    const [path, query = {}] = (at === home ? onHome : onArea) ?? [at]
    await app.isAt(path)
    expect(app.query, `${n}`).toEqual(query)
    if (path !== at) await app.back()
    await app.isAt(at)
  }
})
