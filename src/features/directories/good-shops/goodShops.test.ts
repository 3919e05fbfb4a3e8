import { expect, test } from 'vitest'
import { openApp } from '../../../../tests/app'
import { config } from '../../../base/config'
import { device } from '../../../device'
import { redirectTo } from '../../../engine/stack'

test("the directory starts in the chosen city, and a shop's address arrives whole", async () => {
  const app = await openApp({ at: 'page_other/pages/qualityGoods/index', stored: { cityCode: '330200' } })
  await app.sees('浙里好店-宁波')
  await app.tap('湖州')
  await app.tap('善琏湖笔庄')
  await app.isAt('page_other/pages/qualityGoods/shop_home')
  await app.sees('湖州市发货')
})

test.each([
  ['page_other', '输入老字号品牌名称', {}],
  ['packagePageC', '输入关键字', { city_id: '330106' }],
] as const)('the brands of %s are searched within their own pages', async (edition, entry, area) => {
  const stored = { areaCode: '330106', qualityList: ['茶', '糕'] }
  const app = await openApp({ at: `${edition}/pages/qualityGoods/store`, stored })
  await app.tap('丝绸工艺')
  await app.sees('运河绸庄')
  await app.misses('湖上春茶庄')
  await app.tap(entry)
  await app.isAt(`${edition}/pages/qualityGoods/search`)

  // What is half typed isn't searched when a word is picked.
  await app.type('输入老字号品牌名称', '半')
  await app.tap('茶')
  await app.sees('湖上春茶庄')
  const { city_id, ...asked } = (await app.world.calls('shop/shop')).at(-1)!
  expect(asked).toMatchObject({ keyword: '茶', if_oldshop: '1', cate_id: '0' })
  expect({ city_id }).toEqual(area)
  expect(device.storage.get('qualityList')).toEqual(['茶', '糕'])
  await app.tap('清除')
  await app.sees('历史搜索')
})

test("the shop page shows only web addresses, and gives even the app's own no way into it", async () => {
  const at = 'page_other/pages/qualityGoods/shop_home'
  const app = await openApp({ at, query: { url: 'javascript:alert(1)' } })
  await app.sees('网页无法打开')
  config.H5_BASE_URL = `${app.world.base}web/good-shop#/`
  redirectTo(at, { url: `${config.H5_BASE_URL}pages/H5/user_download` })
  await expect.poll(() => document.querySelector('iframe')).toBeTruthy()
  expect(document.querySelector('iframe')!.name).toBe('')
})
