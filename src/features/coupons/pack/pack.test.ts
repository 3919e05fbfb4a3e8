import { expect, test } from 'vitest'
import { openApp } from '../../../../tests/app'

const at = 'packagePageA/pages/my/coupons/index'
const query = { q: 'https://example.com/couponpack?key=aHVwYW4tcGFjaw==' }

test('the gift and a coupon of a pack are received, and the gift leads to its code', async () => {
  const app = await openApp({ at, query, signedIn: true })
  await app.sees(/距活动结束：3天 {2}09：3\d：[0-5]\d/)
  await app.tap('领取')
  await app.sees('去使用')
  await app.tap('免费领取')
  await app.tap('到店使用')
  await app.sees(/^券码：\d+/)
  await app.world.act('scanCouponCode')
  await app.back()
  await app.sees('已提货')
})

test('at its end a pack is read again', async () => {
  const app = await openApp({ at, query, signedIn: true })
  await app.sees('免费领取')
  await app.world.act('endCouponPack', { seconds: 3 })
  await app.tap('领取')
  await expect.poll(() => app.find('活动已结束')).toBeTruthy()
  await app.misses(/距活动结束/)
})
