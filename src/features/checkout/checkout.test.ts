import { describe, expect, test } from 'vitest'
import { openApp } from '../../../tests/app'
import { barShows, charged, lastCall, taps, tellsItsOrder } from '../../../tests/checkout'
import { loseAnswer } from '../../../tests/loseAnswer'
import { signInAgain } from '../../../tests/signInAgain'
import { receiveCoupon } from '../../domain/coupon/coupons'
import type { ShopOrderData } from '../../domain/settlement/entries'
import { navigateTo, setInFront } from '../../engine/stack'
import { post } from '../../platform/calls'
import { myRequest } from '../../platform/request'
import { pickedOf, pickUpText, soonest, timeOf } from './pickUpTime'

const cartCheckout = 'packagePageA/pages/index/order/order_sure'
const offerCheckout = 'packagePageA/pages/index/order/order_offline_shop'
type Opening = Parameters<typeof openApp>[0]

async function start(opening?: Opening) {
  const phone = { position: { lng: 120.16, lat: 30.25 } }
  const app = await openApp({ at: 'pages/H5/user_download', signedIn: true, phone, ...opening })
  await receiveCoupon('1011')
  return app
}

/** 62.00 + 4.00 packaging - 3.10 VIP - 5.00 coupon - 3.00 platform coupon - 5.09 points = 49.81, paid by the card. */
async function openCart({
  shopId = 101,
  smartCard = false,
  ...opening
}: Opening & { shopId?: number; smartCard?: boolean } = {}) {
  const app = await start(opening)
  if (smartCard) await app.world.act('bindSmartCard')
  const rows = await app.world.act<number[]>('fillCart', { items: '1011101x4' })
  navigateTo(cartCheckout, { cartData: { cartIds: rows.join(), shopId } })
  return app
}

describe("a merchant's cart", () => {
  test("is picked up with the server's deductions, and charged as shown", async () => {
    const app = await openCart()
    await barShows('49.81')
    await app.sees(/距您\d+米/)
    await app.tap('会员卡支付')
    await app.sees('请选择自提时间')
    await taps(app, '自提时间', '确定')
    await app.type('请输入自提人的姓名', '阿初')
    await taps(app, '积分', '不使用积分', '确认')
    await barShows('54.90')
    await app.tap('会员卡支付')

    expect(await charged(app)).toEqual({ cash: '0.00', cards: '54.90' })
    expect(app.query!.payInfo).toMatchObject({ from: 'offline', useCardStatus: true })
    expect(app.stack).not.toContain(cartCheckout)
    expect(await lastCall(app, 'order/submit_order')).toMatchObject({
      carrier: '{"carrier_name":"阿初","carrier_mobile":"13800000001"}',
      delivery_time: expect.stringMatching(/^\d{4}-\d+-\d\d \d\d:\d\d$/),
      address_id: '',
    })
  })

  test('is delivered to the last address that could be priced', async () => {
    const app = await openCart()
    await barShows('49.81')
    await signInAgain(app, () => app.tap('配送上门'))
    await barShows('52.81')
    await taps(app, '收货地址', '林国栋')
    await app.sees('该地址超出商家的配送范围')
    await app.sees('桂花苑')
    await taps(app, '会员卡', '不使用会员卡', '确认', '确认支付')
    expect(await charged(app)).toEqual({ cash: '52.81', cards: '0.00' })
    expect(await lastCall(app, 'order/submit_order')).toMatchObject({ address_id: '502', distribution_type: '0' })
  })

  test('goes to the chosen address as it is by now, and to none that was deleted', async () => {
    const app = await openCart()
    await taps(app, '配送上门', '收货地址', '星光大厦')
    await barShows('52.81')
    const { data } = await myRequest<object>({ url: 'useraddress/detail', data: { id: 501 } })
    await post('useraddress/update', { ...data, address: '新楼1室' })
    setInFront(false)
    setInFront(true)
    await app.sees('新楼1室')
    await post('useraddress/del', { id: 501 })
    setInFront(false)
    setInFront(true)
    await app.sees('收货地址已被删除，请重新选择')
    await app.tap('会员卡支付')
    await app.sees('请选择收货地址')
  })

  test('is no longer delivered once the shop has given that up', async () => {
    const app = await openCart()
    await app.tap('配送上门')
    await barShows('52.81')
    await app.world.answer('shop/getShopInfo', { data: { id: 101, shop_method: [2] } })
    setInFront(false)
    setInFront(true)
    await app.misses('配送上门')
    await barShows('49.81')
    await app.tap('会员卡支付')
    await app.sees('请选择自提时间')
  })

  test('is delivered to another address when the default one is refused', async () => {
    const app = await openCart()
    await barShows('49.81')
    await app.world.answer('order/settlement', { code: 0, msg: '超出配送范围' }, { times: 1 })
    await taps(app, '配送上门', '更换收货地址', '星光大厦')
    await barShows('52.81')
    await signInAgain(app, () => app.tap('会员卡支付'))
    await barShows('52.81')
    await app.tap('会员卡支付')
    await charged(app)
    expect(await lastCall(app, 'order/submit_order')).toMatchObject({ address_id: '501', distribution_type: '0' })
  })

  test("of a shop that only delivers is priced with the way to the buyer's own address", async () => {
    const app = await openCart({ answers: { 'shop/getShopInfo': { data: { id: 101, shop_method: [1] } } } })
    await barShows('52.81')
    await app.tap('会员卡支付')
    expect(await charged(app)).toEqual({ cash: '0.00', cards: '52.81' })
    expect(await lastCall(app, 'order/submit_order')).toMatchObject({
      address_id: '502',
      coupon_id: expect.stringMatching(/^\[{"coupon_id":\d+,"shop_id":101}]$/),
    })
  })

  test('of a shop that only delivers gets another address when its first price is refused', async () => {
    const app = await start({ answers: { 'shop/getShopInfo': { data: { id: 101, shop_method: [1] } } } })
    await app.world.answer('order/settlement', { code: 0, msg: '超出配送范围' })
    const rows = await app.world.act<number[]>('fillCart', { items: '1011101x4' })
    navigateTo(cartCheckout, { cartData: { cartIds: rows.join(), shopId: 101 } })
    await app.tap('更换收货地址')
    await app.sees('星光大厦')
    await app.world.override('order/settlement', {})
    await app.tap('星光大厦')
    await barShows('52.81')
  })

  test('offers its coupons again when their list has failed', async () => {
    const app = await openCart({ answers: { 'order/orderCouponlist': { code: 0, msg: '繁忙' } } })
    await app.sees('繁忙')
    await app.world.override('order/orderCouponlist', {})
    await taps(app, '店铺券', '不使用优惠券', '确认')
    await barShows('54.31')
  })

  test('settles a platform coupon that was changed and closed; other sheets change nothing when closed', async () => {
    const app = await openCart()
    await taps(app, 'VIP折扣', '不使用VIP折扣优惠', '关闭')
    await app.misses('VIP折扣详情')
    await taps(app, '平台券', '不使用平台券', '关闭')
    await barShows('52.51')
  })

  test('takes no platform coupon after all once a buyer without one has declined them', async () => {
    const unpicked = {
      shop: [{ shop_id: 101 }],
      total_amount: '66.00',
      platform_coupon: { sult: [{ id: 1, money: '3' }] },
      postparms: { platform_coupon_id: '0' },
    }
    const app = await start()
    await app.world.answer('order/settlement', { data: unpicked }, { times: 1 })
    const rows = await app.world.act<number[]>('fillCart', { items: '1011101x4' })
    navigateTo(cartCheckout, { cartData: { cartIds: rows.join(), shopId: 101 } })
    await barShows('66.00')
    await taps(app, '平台券', '不使用平台券', '关闭')
    await app.misses('选择平台券')
    await app.rests()
    await taps(app, '积分', '不使用积分', '确认')
    await barShows('62.90')
  })

  test('declining the coupon leaves a declined card declined', async () => {
    const app = await openCart()
    await taps(app, '会员卡', '不使用会员卡', '确认')
    await app.sees('确认支付')
    await taps(app, '店铺券', '不使用优惠券', '确认')
    await barShows('54.31')
    await app.sees('确认支付')
  })

  test('an advance-funded card drops platform coupon, card and points, and a card drops it', async () => {
    const app = await openCart({ smartCard: true })
    await taps(app, '一卡通饭卡', '单位垫资额度', '确定')
    await barShows('7.90')
    const sent = await lastCall(app, 'order/settlement')
    expect(sent).toMatchObject({ platform_coupon_id: '0', card: '', credit: '0' })
    expect(JSON.parse(sent.smart_card!)).toMatchObject({ id: 62, is_cushion_capital: 1 })

    await taps(app, '会员卡', '可用余额', '确认')
    await barShows('57.90')
    expect(await lastCall(app, 'order/settlement')).not.toHaveProperty('smart_card')
  })

  test("prices the cart's coupon where the server picked none, even without the list of coupons", async () => {
    const app = await start({ answers: { 'order/orderCouponlist': { code: 0, msg: '繁忙' } } })
    const unpicked = {
      shop: [{ shop_id: 101 }],
      total_amount: '66.00',
      couponlist: [7013],
      postparms: { coupon_id: [] },
    }
    await app.world.answer('order/settlement', { data: unpicked }, { times: 1 })
    const rows = await app.world.act<number[]>('fillCart', { items: '1011101x4' })
    navigateTo(cartCheckout, { cartData: { cartIds: rows.join(), shopId: 101, couponId: 7013 } })
    await app.sees('-￥5.00')
    const sent = await app.world.calls('order/settlement')
    expect(sent.map((one) => one.coupon_id)).toEqual(['', '[{"coupon_id":"7013","shop_id":101}]'])
  })

  test.each(['unpaid', 'paid'])(
    'is paid as it was sent, beside an older %s order of the same dishes',
    async (older) => {
      const app = await openCart()
      await app.tap('配送上门')
      await barShows('52.81')
      await app.tap('会员卡支付')
      await charged(app)
      if (older === 'paid') {
        await app.sees(/^支付剩余时间/)
        await app.tap('立即支付')
        await app.sees('支付成功')
      }
      await app.back()

      const rows = await app.world.act<number[]>('fillCart', { items: '1011101x4' })
      navigateTo(cartCheckout, { cartData: { cartIds: rows.join(), shopId: 101 } })
      await taps(app, '配送上门', '收货地址', '星光大厦')
      await app.isAt(cartCheckout)
      await app.rests()
      await app.world.override('order/submit_order', { status: 502, body: 'Bad Gateway', times: 1 })
      await app.tap('会员卡支付')
      await app.sees('您的网络异常！')
      await app.rests()
      loseAnswer('order/submit_order')
      await app.tap('会员卡支付')
      expect(await tellsItsOrder(app)).toMatchObject({ delivery_address: expect.stringContaining('星光大厦') })
    },
  )

  test('whose order is in doubt leads to that, though its dishes are gone from the cart', async () => {
    const app = await openCart()
    await app.tap('配送上门')
    await barShows('52.81')
    loseAnswer('order/submit_order')
    loseAnswer('order/lists')
    await app.tap('会员卡支付')
    await app.sees('您的网络异常！')
    await taps(app, '收货地址', '星光大厦')
    await app.isAt(cartCheckout)
    await app.rests()
    await app.tap('会员卡支付')
    expect(await charged(app)).toEqual({ cash: '0.00', cards: '52.81' })
  })

  test('that another phone has ordered to another address is not paid for here', async () => {
    const app = await openCart()
    await taps(app, '配送上门', '收货地址', '星光大厦')
    await barShows('52.81')
    await post('order/submit_order', { ...(await lastCall(app, 'order/settlement')), address_id: 502 })
    await app.tap('会员卡支付')
    await app.sees('商品已失效，请重新选择')
    expect(app.path).toBe(cartCheckout)
  })

  test('cannot be ordered from a shop that neither delivers nor hands over', async () => {
    const app = await openCart({ shopId: 104 })
    await app.sees('该商家暂不支持下单')
    expect(await app.world.calls('order/settlement')).toEqual([])
  })

  test('the soonest pick-up late on New Year’s Eve lies in the next year, which is today after midnight', () => {
    const now = new Date(2026, 11, 31, 23, 52)
    expect(pickUpText(timeOf(now, soonest(now)))).toBe('2027-1-01 00:10')
    expect(pickedOf(now, new Date(2027, 0, 1, 9, 5))).toEqual([1, 9, 5])
    expect(pickedOf(new Date(2027, 0, 1, 0, 1), new Date(2027, 0, 1, 9, 5))).toEqual([0, 9, 5])
  })
})

describe('one offer', () => {
  async function openOffer(more: Partial<ShopOrderData>, app?: Awaited<ReturnType<typeof start>>) {
    app ??= await start()
    const offer = { goods_id: 10101, item_id: 1010101, shop_id: 101, num: 1, goodName: '湖畔小笼馆', marketPrice: 58 }
    navigateTo(offerCheckout, { shopOrderData: { ...offer, ...more } })
    return app
  }

  test('has its deductions picked anew for another quantity, and can be ordered again after a refusal', async () => {
    const app = await openOffer({})
    await taps(app, '会员卡', '不使用会员卡', '确认')
    await app.sees('确认支付')
    await app.tap('增加')
    await barShows('61.03')
    await app.world.answer('order/submit_order', { code: 0, msg: '系统繁忙' }, { times: 1 })
    await app.tap('会员卡支付')
    await app.sees('系统繁忙')
    await app.tap('会员卡支付')
    expect(await charged(app)).toEqual({ cash: '0.00', cards: '61.03' })
  })

  test('stops at its limit; a card coupon tells how long it lasts', async () => {
    const app = await openOffer({ goods_id: 10113, item_id: 1011301, num: 2, orderType: 'cardCoupon' })
    await app.tap('增加')
    await app.sees('最多购买2件商品')
    await app.sees('24小时内')
    await app.misses('留言')
    expect(await app.world.calls('order/settlement')).toHaveLength(1)
  })

  test('lets a guest back out of the sign-in', async () => {
    const app = await openOffer({}, await openApp({ at: 'pages/H5/user_download' }))
    await app.sees('验证码登录/注册')
    await app.back()
    await app.sees('请先登录')
    expect(await app.world.calls('order/settlement')).toHaveLength(1)
  })

  test('offers another try when the first settlement fails, as a first one again', async () => {
    const app = await start()
    await app.world.answer('order/settlement', { code: 0, msg: '系统繁忙' }, { times: 1 })
    await openOffer({}, app)
    await app.tap('重新加载')
    await app.sees('会员卡支付')
    expect(await lastCall(app, 'order/settlement')).toMatchObject({ first: '1' })
  })
})

test.each([cartCheckout, offerCheckout] as const)('%s asks for nothing when a link brings no order', async (at) => {
  const app = await openApp({ at, signedIn: true })
  await app.sees('请选择商品')
  expect(await app.world.calls('order/settlement')).toEqual([])
})
