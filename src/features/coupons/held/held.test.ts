import { expect, test } from 'vitest'
import { openApp } from '../../../../tests/app'
import { holdBack } from '../../../../tests/holdBack'
import { setInFront } from '../../../engine/stack'

const list = 'packagePageA/pages/my/coupon/coupon-list'
const detail = 'packagePageA/pages/my/coupon/coupon-detail'
const platformDetail = 'packagePageA/pages/my/coupon/shop-coupon-detail'

const holding = (group: object, ...entries: object[]) => {
  const coupon_list = entries.map((entry, at) => ({ id: at + 7, coupon_id: 1013, money: '5', ...group, ...entry }))
  const answers = { 'Coupon/myCouponList': { data: { lists: [{ ...group, coupon_list }] } } }
  return openApp({ at: list, signedIn: true, answers })
}

test.each([
  [{ shop_id: 0 }, { coupon_shop_type: 0 }, 'pages/index/index', {}],
  [{ shop_id: 0 }, { coupon_shop_type: 1 }, 'onlinePages/pages/velmoraShop/index', {}],
  [{ shop_id: 0 }, { online_scenes: 1 }, platformDetail, { data: { id: '1013' } }],
  [
    { shop_id: 101, shoptype: '1' },
    { how_to_use: 1 },
    'packagePageA/pages/index/card/card_list_sj',
    { data: { shopId: 101 } },
  ],
  [{ shop_id: 101, shoptype: 1 }, { how_to_use: 2 }, detail, { couponData: { useId: '7', couponStatus: 2 } }],
  [{ shop_id: 101, shoptype: 1 }, { how_to_use: 2, is_hotel: 1 }, 'pages/my/hotelWebview', {}],
  [{ shop_id: 9001, shoptype: 2 }, {}, 'onlinePages/pages/store/index', { id: '9001' }],
] as const)('a coupon of %o with %o is used at %s', async (group, entry, path, query) => {
  const app = await holding(group, entry)
  await app.tap('去使用')
  await app.isAt(path)
  expect(app.query).toMatchObject(query)
})

test('only a coupon with less than three days left is flagged', async () => {
  const app = await holding({ shop_id: 0 }, { expiring_time: 259_199 }, { expiring_time: 259_200 }, {})
  await app.sees('快到期')
  expect(app.findAll('快到期')).toHaveLength(1)
})

test('a code at the counter is stamped by its own scan alone, and leaves the list for the history', async () => {
  const app = await openApp({ at: list, signedIn: true })
  await app.tap('线下订单使用')
  await app.sees(/^券码：\d+/)
  const signed = async () => (await app.world.calls('coupon/couponSign')).map((call) => call.coupon_code)
  await expect
    .poll(() => app.world.act('tillScan', { type: 'coupon_scan_code', data: '{"coupon_code":"8816"}' }))
    .toBe(1)
  await expect.poll(signed).toEqual(['8816'])
  await app.misses('已使用印章')

  const code = await app.world.act('scanCouponCode')
  await expect.poll(signed).toEqual(['8816', code])
  await app.sees('已使用印章')

  await app.back()
  await app.misses('线下订单使用')
  await app.tap('查看优惠券历史记录>')
  await app.sees('线下订单使用')
})

test('a refused coupon can be asked for again, and a received one closes its page', async () => {
  const app = await openApp({ at: detail, signedIn: true, listeners: {}, query: { couponData: { id: 1011 } } })
  await app.world.answer('coupon/getCoupon', { code: 0, msg: '稍后再试' }, { times: 1 })
  await app.tap('领取')
  await app.sees('稍后再试')
  await app.rests()
  await app.tap('领取')
  await app.isAt('pages/index/index')
  expect(await app.world.calls('coupon/getCoupon')).toHaveLength(2)
})

test.each(['its page comes back', 'it is refused'])(
  'a coupon that was received on another phone counts as held when %s',
  async (when) => {
    const coupon = { id: 1011, money: '5', get_num_type: 2, get_num: 1, is_get_num: 0 }
    const answers = { 'coupon/couponDetails': { data: coupon }, 'coupon/getCoupon': { code: 0, msg: '您已领取过' } }
    const query = { couponData: { id: 1011, couponType: 1 } }
    const app = await openApp({ at: detail, signedIn: true, query, answers })
    await app.sees('领取')
    await app.world.answer('coupon/couponDetails', { data: { ...coupon, is_get_num: 1 } })
    if (when === 'it is refused') await app.tap('领取')
    else for (const inFront of [false, true]) setInFront(inFront)
    await app.sees('去使用')
  },
)

test('a coupon whose limit is reached counts as held', async () => {
  const couponData = { id: 1041, couponStatus: 1, couponType: 1, isScanCode: true }
  const app = await openApp({ at: detail, signedIn: true, query: { couponData } })
  await app.tap('去使用')
  expect(app.query).toMatchObject({ data: { shopId: '104', isScanCode: true } })
})

test('a narrowed platform coupon is received, and tells its lists so', async () => {
  const app = await openApp({ at: platformDetail, signedIn: true, query: { data: { id: 2 } } })
  await app.tap('领取')
  await app.tap('去使用')
  await app.isAt('packagePageA/pages/suit/suit_coupon/suit_goods')
  expect(app.query).toMatchObject({
    data: { couponId: '2', couponStatus: false, shop_type: 'offline', other: { goods: 'offline_goods' } },
  })
})

test('a platform coupon that is received among its goods counts as received on its own page, however late', async () => {
  const app = await openApp({ at: platformDetail, signedIn: true, query: { data: { id: 2 } } })
  await app.tap('全部商品')
  await app.isAt('packagePageA/pages/suit/suit_coupon/suit_goods')
  const release = holdBack('coupon/getCoupon')
  await app.tap('领取')
  await release.asked
  await app.back()
  await app.rests()
  release()
  await app.sees('去使用')
})
