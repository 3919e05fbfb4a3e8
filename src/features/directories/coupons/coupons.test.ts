import { expect, test } from 'vitest'
import { openApp } from '../../../../tests/app'
import { sidesOf } from './sides'

const shops = 'packagePageA/pages/suit/suit_coupon/suit_shop'
const goods = 'packagePageA/pages/suit/suit_coupon/suit_goods'

test.each([
  ['all', {}, 'shop', ['offline', 'online']],
  ['online', {}, 'shop', ['online']],
  ['online', { shop: 'offline_shop' }, 'shop', ['offline']],
  ['all', { shop: 'offline_shop', goods: 'online_goods' }, 'goods', ['online']],
] as const)('a coupon for %s with %o lists its %s on %o', (shop_type, other, list, sides) => {
  expect(sidesOf({ couponId: 1, shop_type, other }, list)).toEqual(sides)
})

test("a coupon's shops are those of the chosen city, also without a location, and stay after a visit", async () => {
  const app = await openApp({
    at: shops,
    query: { data: { couponId: 1, shop_type: 'all' } },
    stored: { cityCode: '330500' },
    phone: { refused: ['location'] },
  })
  await app.sees('湖州市')
  await app.tap('咖啡茶饮')
  await app.misses('太湖渔港')
  await app.tap('衣裳街茶楼')
  await app.isAt('packagePageA/pages/index/card/card_list_sj')
  await app.back()
  await app.sees('衣裳街茶楼')
  const asked = { lag: '120.153576', province_id: '330000', city_id: '330500', page: '1' }
  expect(await app.world.calls('coupon/couponShopLists')).toMatchObject([
    { ...asked, cid: '' },
    { ...asked, cid: '2' },
  ])

  await app.tap('湖州市')
  await app.tap('宁波市')
  await app.tap('确定')
  await app.sees('老外滩咖啡馆')
  await app.tap('Tovani商城')
  await app.sees('保税')
  expect((await app.world.calls('coupon/couponShopLists')).at(-1)).toMatchObject({ shop_type: 'online', city_id: '' })
})

test('a coupon is received once, and its goods go into the cart, which the bar counts', async () => {
  const data = { couponId: 4, shop_type: 'online', couponName: '无门槛', couponStatus: true }
  const app = await openApp({ at: goods, query: { data }, signedIn: true })
  await app.tap('领取')
  await app.sees('领取成功')
  await app.misses(/^领取$/)

  await app.world.answer('cart/add', { code: 0, msg: '请稍后再试' }, { times: 1 })
  await app.tap('加入购物车')
  await app.tap('确定')
  await app.sees('请稍后再试')
  await app.tap('确定')
  await app.sees('添加到购物车成功')
  await app.sees('已选 1 件')
  await app.tap('去购物车')
  await app.isAt('pages/cart/index')
})

test("local offers narrow by category; a travel shop's open in the mall", async () => {
  const app = await openApp({ at: goods, query: { data: { couponId: 2, shop_type: 'offline' } } })
  await app.tap('鲜肉小笼双人餐')
  await app.isAt('packagePageA/pages/index/card/card_detail')
  await app.back()
  await app.tap('酒店民宿')
  await app.tap('茶园景观大床房一晚')
  await app.isAt('onlinePages/pages/velmoraShop/detail')
})

test('another try at the shops brings their categories too', async () => {
  const busy = { code: 0, msg: '繁忙' }
  const answers = { 'shop/shopCategory': busy, 'coupon/couponShopLists': busy }
  const app = await openApp({ at: shops, query: { data: { couponId: 1, shop_type: 'all' } }, answers })
  await app.sees('重新加载')
  for (const endpoint of Object.keys(answers)) await app.world.override(endpoint, {})
  await app.tap('重新加载')
  await app.sees('咖啡茶饮')
})
