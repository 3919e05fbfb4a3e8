import { expect, test } from 'vitest'
import { openApp } from '../../../tests/app'
import { taps } from '../../../tests/checkout'

test('vouchers come by category, and the price always begins with the cheapest', async () => {
  const app = await openApp({ at: 'page_other/pages/meal_drinks/index', query: { id: 64 } })
  await app.sees('招牌奶茶单杯券')
  await app.tap('全部')
  await app.sees('点击收起')
  await app.tap('火锅', 1)
  await app.sees('武林铜锅涮肉')
  await app.misses('点击收起')
  await taps(app, '价格', '销量', '价格', '价格')
  const asked = async () =>
    (await app.world.calls('vorlix/shop/shopGoodsSetList')).slice(2).map(({ field, sort }) => `${field} ${sort}`)
  await expect.poll(asked).toEqual(['price asc', 'sales desc', 'price asc', 'price desc'])
})
