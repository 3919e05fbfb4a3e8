import { expect, test } from 'vitest'
import { openApp } from '../../../../tests/app'

const block = { 'home/getPages': { data: { common: {}, content: [{ name: 'navigation2', show: true }] } } }
const merchantList = 'packagePageA/pages/index/card/card_list'

test('a city with many merchants shows their kinds and the way to the map', async () => {
  const app = await openApp({ answers: block })
  await app.tap('咖啡茶饮')
  await app.isAt(merchantList)
  expect(app.query).toEqual({ data: { id: '2', name: '咖啡茶饮' } })
  await app.back()
  await app.tap('商家地图')
  await app.isAt('packagePageA/pages/index/map/map')
  expect(app.query).toEqual({ data: { from: 'home', keywords: '' } })
})

test('a city with few merchants shows them beside its announcement', async () => {
  const lists = [
    { id: 101, logo: '', is_recuperation: 0 },
    { id: 102, logo: '', is_recuperation: '1' },
  ]
  const app = await openApp({
    answers: {
      ...block,
      'home/surroundingShop': { data: { is_show: '1', lists } },
      'home/publicAnnouncement': { data: { id: 1, title: '太湖开捕节' } },
    },
  })
  await app.tap('太湖开捕节')
  await app.isAt('otherPages/pages/notice-detail')
  await app.back()
  await app.tap('周边商家')
  await app.isAt(merchantList)
  expect(app.query).toEqual({ data: { id: '', name: '全部店铺' } })
  await app.back()
  await app.tap('商家', 1)
  await app.isAt('page_other/pages/travel/shop_home')
  expect(app.query).toMatchObject({ data: { shopId: '102', isRecuperation: true } })
})
