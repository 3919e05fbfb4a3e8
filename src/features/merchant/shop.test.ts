/*
 * Tests a shop's page around its menu: how the shop is found, its licence, the star, coupons,
 * cards and album. The star gets the most attention because `shop_follow/changeStatus` flips the
 * state instead of setting it, so a repeated or lost request can leave the page and the platform
 * apart. Direct calls of `post` stand for another device, while `holdBack`, `loseAnswer` and
 * `sendTwice` disturb the answers. Most tests open the page with `openShop`, signed in unless told
 * otherwise.
 */
import { expect, test, vi } from 'vitest'
import { openApp } from '../../../tests/app'
import { holdBack } from '../../../tests/holdBack'
import { loseAnswer, sendTwice } from '../../../tests/loseAnswer'
import { device } from '../../device'
import type { Query } from '../../engine/address'
import { engine, navigateTo, reLaunch, setInFront } from '../../engine/stack'
import { vouch } from '../../engine/vouched'
import { post } from '../../platform/calls'
import { useCommonStore } from '../../platform/invitation'
import { session } from '../../platform/session'

// Fetched ahead, so that the first test doesn't spend its time on it.
await import('./ShopPage.vue')

const shopPage = 'packagePageA/pages/index/card/card_list_sj'
/**
 * `more` is spread last, so a test can replace the defaults, such as `signedIn`.
 */
const openShop = (shopId: number, more: Parameters<typeof openApp>[0] = {}) =>
  openApp({ at: shopPage, query: { shopId }, signedIn: true, ...more })

// Where two sources name a shop, `data` and the scanned `q` win over `shopId`: both cases give 102
// there and still open 104.
test.each<[string, Query, string, string | undefined]>([
  ['a list', { shopId: 102, data: { shopId: 104, from: 'other' } }, '清波茶事', undefined],
  ['a link', { shopId: 104 }, '清波茶事', '104'],
  ['a scanned code', { shopId: 102, q: encodeURIComponent('https://m.example.com/s?shop_id=104') }, '清波茶事', '104'],
  ['a mini program', { scene: 'shop_id%3D104' }, '清波茶事', ''],
  ['nowhere', {}, '商家不存在或已下线', ''],
])('the shop is opened from %s', async (_, query, shown, stored) => {
  const app = await openApp({ at: shopPage, query })
  await app.sees(shown)
  expect(device.storage.get('shop_id')).toBe(stored)
})

test('the shop of the launch link serves one opening that names none', async () => {
  const app = await openShop(111)
  useCommonStore().saveInviteCode('shopId=104')
  // An opening that names its own shop doesn't use up the invitation. The next one without a shop
  // takes 104, and the one after that finds nothing.
  navigateTo(shopPage, { shopId: 102 })
  await app.sees('南宋胡记羊汤面')
  navigateTo(shopPage)
  await app.sees('清波茶事')
  navigateTo(shopPage)
  await app.sees('商家不存在或已下线')
})

test('a guest reads the menu, whatever becomes of the side requests', async () => {
  const refused = { code: 0, msg: '繁忙' }
  const app = await openShop(101, {
    signedIn: false,
    answers: { 'shop/getShopCustomerService': refused, 'coupon/getCouponList': refused, 'shop/adWindow': refused },
  })
  await app.sees('鲜肉小笼包')
  await app.misses('客服')
  // A guest's page doesn't ask for a cart at all.
  expect(await app.world.calls('cart/lists')).toEqual([])
  expect(await app.world.calls('shop/getShopInfo')).toMatchObject([{ lng: '120.153576', lat: '30.287459' }])
})

test('the licence opens after the right digits, and its picture tells no referrer', async () => {
  const app = await openShop(104)
  await app.tap('商家资质')
  const picture = (await app.sees('图形验证码')) as HTMLImageElement
  expect(picture.referrerPolicy).toBe('no-referrer')
  await app.type('请输入验证码', '12345')
  await app.tap('确认')
  await app.sees('验证码错误')
  // The picture is SVG, so its digits can be read from the text elements.
  const drawn = await (await fetch(picture.src)).text()
  await app.type('请输入验证码', [...drawn.matchAll(/>(\d)<\/text>/g)].map(([, digit]) => digit).join(''))
  await app.tap('确认')
  await app.isAt('otherPages/pages/storeAuth/storeAuth')
  expect(app.query).toEqual({ data: { shopId: '104', type: 1 } })
})

test('a second tap on the star does not undo the first, but another phone can', async () => {
  const app = await openShop(111)
  const star = await app.sees('收藏')
  // Both clicks come before any answer. Two requests would flip the star on and off again, so a
  // single call is expected.
  star.click()
  star.click()
  await app.sees('已收藏')
  await app.sees('收藏成功')
  expect(await app.world.calls('shop_follow/changeStatus')).toHaveLength(1)

  // Sent past the page, this takes the star back as another phone would. The page learns of it
  // when the app comes to the front again.
  await post('shop_follow/changeStatus', { shop_id: 111 })
  await new Promise((next) => setTimeout(next, 1000))
  setInFront(false)
  setInFront(true)
  await app.misses('已收藏')
})

test('the star follows a tap whose answer is lost, and none that never arrived', async () => {
  const app = await openShop(111)
  // The browser's second request undoes the first.
  sendTwice('shop_follow/changeStatus')
  await app.tap('收藏')
  await app.sees('取消收藏')
  expect(app.find('已收藏')).toBeUndefined()
  await new Promise((next) => setTimeout(next, 1000))
  // This request does arrive and only its answer is lost, so the star has to show as set.
  loseAnswer('shop_follow/changeStatus')
  await app.tap('收藏')
  await app.sees('已收藏')

  navigateTo(shopPage, { shopId: 102 })
  await app.sees('南宋胡记羊汤面')
  // Here the platform never gets the request, so the star must stay unset and the failure is told.
  await app.world.override('shop_follow/changeStatus', { status: 504, body: 'Gateway Timeout' })
  await app.tap('收藏')
  await app.sees('您的网络异常！')
  expect(app.find('已收藏')).toBeUndefined()
})

test('a shop that was left before the answer is told as what it has become', async () => {
  const app = await openApp({ signedIn: true })
  navigateTo(shopPage, { shopId: 111 })
  const release = holdBack('shop_follow/changeStatus')
  await app.tap('收藏')
  // The request has to be out before the page is left, or there would be no answer to wait for.
  await release.asked
  await app.back()
  // The shop's page is gone by now, so the message can't depend on it.
  await expect.poll(() => engine.living).toHaveLength(1)
  release()
  await app.sees('收藏成功')
})

test('a tap on the star of a shop that was unfollowed elsewhere leaves it so', async () => {
  const app = await openShop(111)
  await app.tap('收藏')
  await app.sees('已收藏')
  await post('shop_follow/changeStatus', { shop_id: 111 })
  await app.rests()
  await new Promise((next) => setTimeout(next, 1000))
  // Holding the shop's details shows that the tap first asks how things stand, before it changes
  // anything.
  const letStatusCome = holdBack('shop/getShopInfo')
  await app.tap('已收藏')
  await app.sees('加载中')
  letStatusCome()
  await app.sees('取消收藏')
  // The two calls are the first tap and the direct one. The last tap found the star already gone
  // and sent none, which would have set it again.
  expect(await app.world.calls('shop_follow/changeStatus')).toHaveLength(2)
})

test('a star that only a new sign-in can take back isn’t told as taken back', async () => {
  const app = await openShop(111)
  await app.tap('收藏')
  await app.sees('已收藏')
  await app.rests()
  await new Promise((next) => setTimeout(next, 1000))
  session.token = 'expired'
  await app.tap('已收藏')
  await app.sees('请先登录')
})

test('a shop without goods has tabs for coupons and cards, and a bare one the way to it', async () => {
  const app = await openShop(104, { signedIn: false })
  await app.sees('50元代金券')
  await app.tap('会员卡')
  await app.sees('充500送50元')
  await app.misses('50元代金券')
  await app.tap('规则详情')
  await app.tap('好的,知道了')
  await app.misses('到这去')

  // The map is replaced for one call, so that no real one opens and the coordinates can be
  // checked.
  const openMap = vi.spyOn(device.place, 'openMap').mockResolvedValueOnce({ ok: true, value: undefined })
  navigateTo(shopPage, { shopId: 111 })
  await app.tap('到这去')
  expect(openMap).toHaveBeenCalledWith(expect.objectContaining({ lng: 120.1655, lat: 30.2556 }))
})

test('a card is offered with a package or a balance, unless it is being returned', async () => {
  const packages = [{ recharge_amount: 100, gift_amount: 5 }]
  const shop = {
    id: 7,
    name: '小店',
    shop_method: '2,3',
    card_info: { balance: '88.00', status: 2, ActivityRechargeTable: packages },
    welfareCard: { balance: '30.00', status: '1', card_no: 'FL1', ActivityRechargeTable: [] },
  }
  // The member card has both a balance and a package, but its status 2 hides it. The welfare card
  // shows for its balance of 30 alone and, without packages, offers no recharge.
  const app = await openShop(7, { answers: { 'shop/getShopInfo': { data: shop }, 'coupon/platformCouponList': {} } })
  await app.sees('店内消费')
  await app.sees('￥30.00')
  await app.misses('会员卡')
  await app.misses('立即充值')
  await app.tap('可用余额')
  expect(app.query).toEqual({ userCardNo: 'FL1', flCardType: '0' })
})

test('a merchant that tells neither a number nor its hours offers no call and names no hours', async () => {
  const app = await openShop(7, { answers: { 'shop/getShopInfo': { data: { id: 7, name: '小店', is_run: 0 } } } })
  await app.sees('导航')
  expect([app.find('电话'), app.find('营业时间')]).toEqual([undefined, undefined])
})

test('a received coupon is stamped in the menu and lowers the cart', async () => {
  const app = await openApp({ signedIn: true })
  const data = { shopId: 101, from: 'order', goodList: [{ itemId: 1011301, num: 1 }] }
  vouch(() => reLaunch(shopPage, { data }))
  await app.sees('去下单')
  await app.sees('鲜肉小笼包')
  await app.tap('领取')
  await app.sees('已领取')
  await app.sees(/优惠券已减5/)
})

test('a coupon that was received on its own page is stamped in the menu', async () => {
  // With no platform coupons, the one that is received here is the shop's own.
  const app = await openShop(101, { answers: { 'coupon/platformCouponList': { data: { lists: [] } } } })
  await app.tap('新客立减券')
  await app.sees('使用须知')
  await app.tap('领取')
  await app.isAt(shopPage)
  await app.sees('已领取')
})

test('the star is that of a guest who has signed in on a page above', async () => {
  const app = await openApp({ at: 'packagePageA/pages/index/card/card_detail', query: { id: 10101 } })
  const star = await app.sees('收藏')
  expect(star.ariaPressed).toBe('false')
  navigateTo('pages/H5/user_download')
  // The guest signs in and collects the goods while the page is covered, so its star can only
  // change by asking again on return.
  session.token = 'token-xiaoman'
  await post('goods_collect/changeStatus', { goods_id: 10101 })
  await app.back()
  await expect.poll(() => star.ariaPressed).toBe('true')
})

test('the album shows pictures and video, and a video alone starts by itself', async () => {
  const app = await openShop(101)
  await app.tap('相册')
  await app.sees('1/2')
  await app.tap('视频')
  const { src, autoplay } = document.querySelector('video')!
  expect(autoplay).toBe(false)
  navigateTo('packagePageA/pages/index/card/card_previewimage', { sjImages: { image_list: [], video_url: src } })
  // The first album stays underneath with its own video, so only the page in front is searched.
  await expect.poll(() => document.querySelector('.page:not(.covered) video[autoplay]')).toBeTruthy()
})
