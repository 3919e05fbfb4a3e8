/*
 * Runs the online cart against a simulated server, from filling it to the checkout and back. Most
 * tests begin with `openCart`, which fills the cart before its tab is shown and returns the row
 * ids in the order of the items. Calls are then held back, delayed or failed to fix the moment at
 * which a tap meets an unfinished reading. Sums on the bar and the recorded calls show whether the
 * page acted on the cart as the server has it.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { openApp } from '../../../tests/app'
import { barShows, charged, lastCall, taps } from '../../../tests/checkout'
import { holdBack } from '../../../tests/holdBack'
import { changeQuantity } from '../../domain/settlement/onlineCart'
import { addToCart } from '../../domain/shop/cartRequests'
import { navigateBack, navigateTo, readAnew, setInFront, switchTab } from '../../engine/stack'
import { session } from '../../platform/session'

const checkout = 'onlinePages/pages/xh_order/xs_order_sure'
const [tangerines, tea, biscuits, ginseng] = [500201, 503501, 509101, 509201]
const tickTea = '选择明前西湖龙井 100克罐装'

/** The tab opens on the cart of the last item. */
async function openCart(items: string) {
  // The app starts on another page, so that the cart tab is first opened when the server's cart is
  // already full.
  const app = await openApp({ at: 'pages/H5/user_download', signedIn: true })
  const ids = (await app.world.act<number[]>('fillCart', { items })).map(String)
  switchTab('pages/cart/index')
  await app.sees('全选')
  return { app, ids }
}

test('the totals follow ticks and quantities, and the ticked rows go to the cashier with their coupons', async () => {
  const { app, ids } = await openCart(`${tangerines}x2,${tea}x1`)
  await barShows('312.80')
  // The rows come newest first, as the reversed ids below show, so index 1 is the tangerines.
  // Three of them at 39.90 and the tea come to 387.70, less the 40.00 that the checkout shows:
  // 347.70.
  await app.tap('增加', 1)
  await barShows('347.70')
  await app.tap(tickTea)
  await barShows('109.70')
  await app.sees('结算')
  // The tea was unticked just before, so this tap ticks it again and both rows go to the checkout.
  await taps(app, '全选', '领券结算')

  await app.isAt(checkout)
  expect(await app.world.calls('coupon/getCoupon')).toMatchObject([{ coupon_id: '90023' }])
  expect(app.query!.data).toMatchObject({ cartIds: ids.toReversed(), couponId: [7005, '7013'] })
  await app.sees('-￥40.00')
  await app.tap('确认支付')
  await charged(app)
  switchTab('pages/cart/index')
  await app.sees('购物车空空如也')
})

test('while a change is on its way its row takes no tap, and a checkout waits for it', async () => {
  const { app, ids } = await openCart(`${tangerines}x3,${tea}x1`)
  await app.world.override('cart/onlinelists_trade', { delay: 200 })
  const plus = (await app.sees('增加')) as HTMLButtonElement
  plus.click()
  // The first reading came with the page, the second follows the change. The button may be tapped
  // again only when that second one is in, and then the tea goes from 2 to 3 instead of sending 2
  // twice.
  await expect.poll(() => app.world.calls('cart/onlinelists_trade')).toHaveLength(2)
  await expect.poll(() => plus.disabled).toBe(false)
  await app.tap('增加')
  await expect.poll(() => app.world.calls('cart/change')).toMatchObject([{ goods_num: '2' }, { goods_num: '3' }])

  // Both clicks are sent at once, without waiting for the page. The checkout must hold until the
  // tea is unticked, so that only the tangerines go along.
  app.find(tickTea)!.click()
  app.find('领券结算')!.click()
  await app.isAt(checkout)
  expect(app.query!.data).toMatchObject({ cartIds: [ids[0]] })
})

test('editing acts on the ticked rows, and the tab counts what is left', async () => {
  const { app } = await openCart(`${tangerines}x1,${tea}x1`)
  // Everything is ticked at the start, so 全选 clears the ticks here and the move has nothing to act
  // on.
  await taps(app, '编辑商品', '全选', '移入收藏')
  await app.sees('还没有选择宝贝哦！')
  await taps(app, tickTea, '移入收藏')
  await app.sees('收藏成功')
  // Favourites are kept by goods, not by item: item 503501 is sent as goods 5035.
  expect(await lastCall(app, 'goods_collect/changeStatusBatch')).toMatchObject({ goods_id: '5035' })
  await app.tap('删除', 2)
  await app.sees('一般贸易(1)')
  await app.misses(tickTea)
  await app.tap('全选')
  await app.tap('删除', 1)
  await app.sees('一般贸易(0)')
})

test('a cart that has changed elsewhere is read before it is ordered or counted from, and gone once it is ordered', async () => {
  const { app, ids } = await openCart(`${tangerines}x1`)
  // While the app is in the background the tangerines rise from 1 to 4. The tap comes before the
  // new reading is in and has to wait for it: 4 + 1 sends 5, where the old row would have sent 2.
  setInFront(false)
  const [added] = await app.world.act<number[]>('fillCart', { items: `${tea}x1,${tangerines}x4` })
  let letCartCome = holdBack('cart/onlinelists_trade')
  setInFront(true)
  await app.tap('增加')
  await app.sees('加载中')
  letCartCome()
  await expect.poll(() => app.world.calls('cart/change')).toMatchObject([{ goods_num: '5' }])
  await app.sees('明前西湖龙井 100克罐装')
  await app.rests()

  // The same with `readAnew` in place of a return to the front: 7 + 1 sends 8.
  await app.world.act('fillCart', { items: `${tea}x1,${tangerines}x7` })
  letCartCome = holdBack('cart/onlinelists_trade')
  readAnew()
  await app.tap('增加', 1)
  letCartCome()
  await expect.poll(() => app.world.calls('cart/change')).toMatchObject([{}, { goods_num: '8' }])

  setInFront(false)
  // A quantity of 0 takes the tangerines out, so the checkout may carry only the tea that was
  // added meanwhile.
  await app.world.act('fillCart', { items: `${tangerines}x0` })
  letCartCome = holdBack('cart/onlinelists_trade')
  setInFront(true)
  await app.tap('领券结算')
  letCartCome()
  await app.isAt(checkout)
  expect(app.query!.data).toMatchObject({ cartIds: [String(added)] })
  expect(ids).not.toContain(String(added))

  // The next reading is held until the end of the test. The ordered row must therefore vanish
  // without the server's word.
  letCartCome = holdBack('cart/onlinelists_trade')
  await app.tap('确认支付')
  await charged(app)
  switchTab('pages/cart/index')
  await app.sees('一般贸易(0)')
  expect(app.find('明前西湖龙井 100克罐装')).toBeUndefined()
  letCartCome()
})

test('an order that is made after its checkout was left is counted off the cart on screen', async () => {
  const { app } = await openCart(`${tea}x1`)
  // The order is still on its way when the checkout is left. Its success must reach the cart page
  // all the same.
  const letGo = holdBack('order/submit_order')
  await taps(app, '领券结算', '确认支付')
  await letGo.asked
  await app.back()
  await app.rests()
  letGo()
  await app.sees('一般贸易(0)')
})

test('clearing invalid goods never reaches those of the other cart', async () => {
  const { app, ids } = await openCart(`${biscuits}x1,${tangerines}x1`)
  for (const item of [biscuits, tangerines]) await app.world.act('sellOut', { item })
  await app.tap('保税商品(1)')
  await app.sees('失效商品')
  // One list of invalid goods comes 300 ms late, so the clearing tap can meet it unfinished. Only
  // the tangerines' row, `ids[1]`, may be deleted, not the biscuits of the bonded cart.
  await app.world.override('cart/invalidcart', { delay: 300, times: 1 })
  await taps(app, '一般贸易(1)', '清空失效商品')
  await app.sees('购物车空空如也')
  expect(await app.world.calls('cart/del')).toMatchObject([{ cart_id: ids[1] }])
})

test('a bonded shop goes to the checkout only with the coupon that its button promises', async () => {
  const { app, ids } = await openCart(`${tangerines}x1,${biscuits}x1,${ginseng}x1`)
  // This unticks the ginseng, which leaves the biscuits as the only row to order.
  await app.tap('选择韩国红参饮 30支')
  // The coupon is refused once. The page must then stay on the cart, as the checkout would come
  // without the promised discount; the second tap gets the coupon and goes on.
  await app.world.answer('coupon/getCoupon', { code: 0, msg: '优惠券已抢光' }, { times: 1 })
  await app.tap('领券结算(1)')
  await app.sees('优惠券已抢光')
  expect(app.path).toBe('pages/cart/index')
  await app.tap('领券结算(1)')
  await app.isAt(checkout)
  expect(app.query!.data).toEqual({ type: 'shopCart', goods: '', couponId: '7013', cartIds: [ids[1]] })
})

test('goods are gathered until a coupon applies', async () => {
  const { app } = await openCart(`${tea}x1,${tangerines}x2`)
  await taps(app, '领券', '领取')
  await expect.poll(() => app.findAll('已领取')).toHaveLength(2)
  // Two tangerines at 39.90 make 79.80, which is 19.20 short of the 99 that the coupon asks for.
  await app.sees('，还差19.20元可用')
  await app.tap('去凑单', 1)
  await app.sees('满99元可用')
  await app.tap('加入购物车', 2)
  await app.tap('确定')
  await app.sees('已选 3 件，小计 ￥137.80')
  await app.tap('丹东99草莓')
  // The cart changes while a product page covers the gathering page, so the sum must be right
  // again on return: 137.80 + 39.90 = 177.70.
  await addToCart(tangerines, 1)
  await app.back()
  await app.sees('已选 4 件，小计 ￥177.70')
  await app.tap('去购物车')
  await app.sees('优惠减:￥40.00')
})

test('nothing of the cart outlasts the sign-in, and the page asks for one only once', async () => {
  const { app } = await openCart(`${tea}x1`)
  // The sign-in ends while the cart is on screen. Going back from the login page must show an
  // empty cart and not lead to the login page again.
  session.token = ''
  navigateTo('pages/cart/otherPageCart')
  await app.isAt('otherPages/pages/login/index')
  navigateBack()
  await app.sees('购物车空空如也')
  navigateBack()
  await app.sees('去登录')
  expect(app.find('全选')).toBeUndefined()
  expect(await app.world.calls('cart/onlinelists')).toHaveLength(2)
})

test.each(['user/checkToken', 'cart/onlinelists', 'cart/onlinelists_trade'])(
  'a failed %s is no empty cart, and one retry brings it and the goods below',
  async (endpoint) => {
    const app = await openApp({ at: 'pages/H5/user_download', signedIn: true })
    await app.world.act('fillCart', { items: `${tea}x1` })
    // The goods below the cart fail once as well. Both failures must share a single retry button,
    // and as each lasts for one call, one tap brings back everything.
    for (const failing of [endpoint, 'vorlix/home/columnList'])
      await app.world.override(failing, { status: 502, body: 'Bad Gateway', times: 1 })
    switchTab('pages/cart/index')
    await app.sees('重新加载')
    await app.rests()
    expect(app.findAll('重新加载')).toHaveLength(1)
    expect(app.find('购物车空空如也')).toBeUndefined()
    await app.tap('重新加载')
    await barShows('238.00')
    await app.sees('精选好物')
  },
)

test('what can be browsed below the cart comes with it, so that nothing moves it', async () => {
  const app = await openApp({ at: 'pages/H5/user_download', signedIn: true })
  await app.world.act('fillCart', { items: `${tea}x1` })
  const letCartCome = holdBack('cart/onlinelists_trade')
  switchTab('pages/cart/index')
  await app.sees('一般贸易(1)')
  // The goods below are already in the document while the cart is held back, but `app.find` must
  // not find their title before the rows are there.
  await expect.poll(() => document.querySelector('.columns')).not.toBeNull()
  expect(app.find('精选好物')).toBeUndefined()
  letCartCome()
  await app.sees('精选好物')
  await app.sees(tickTea)
})

test('a change whose answer is lost shows all the same', async () => {
  const { app, ids } = await openCart(`${tea}x1`)
  // The quantity is set to 2 by a direct call, and the page's own change is answered with 504. The
  // sum for two, 506.00, can then only come from reading the cart again.
  await changeQuantity(ids[0]!, 2)
  await app.world.override('cart/change', { status: 504, body: 'Gateway Timeout' })
  await app.tap('增加')
  await barShows('506.00')
})

test('the end of a flash sale brings the ordinary price', async () => {
  const { app } = await openCart(`${tea}x1`)
  const now = Date.now()
  // `seckill_end_times` is in seconds while `Date.now()` is in milliseconds, hence the division.
  // The sale ends 600 seconds from now.
  const lists = [{ goods: [{ is_seckill: 1, seckill_end_times: now / 1000 + 600 }] }]
  await app.world.answer('cart/onlinelists_trade', { data: { lists, total_amount: '9.90' } }, { times: 1 })
  await app.tap('增加')
  await barShows('9.90')
  // The clock jumps to one second past the end of the sale. The answer with 9.90 was good for one
  // call, so the next reading brings the ordinary sum for two.
  const clock = vi.spyOn(Date, 'now').mockReturnValue(now + 601_000)
  onTestFinished(() => clock.mockRestore())
  await barShows('506.00')
})

test('a tab that is tapped while the server names its own stays, also when the cart is read anew', async () => {
  const { app } = await openCart(`${biscuits}x1,${tea}x1`)
  const countAs = (count: number) =>
    app.world.answer('cart/onlinelists', {
      data: { selectcart: 1, text: ['一般贸易', '保税商品'].map((name) => ({ name, count })) },
    })
  await countAs(7)
  // The server's answer names tab 1 but is held until the bonded tab has been tapped. The count of
  // 7 proves that the answer has landed, and the tab must not have moved with it.
  const letGo = holdBack('cart/onlinelists')
  navigateTo('pages/H5/user_download')
  await app.back()
  await app.tap('保税商品(1)')
  letGo()
  await app.sees('保税商品(7)')
  await countAs(8)
  // A further reading names tab 1 again. The count turns to 8, and the tea's absence shows that
  // the bonded tab is still open.
  readAnew()
  await app.sees('保税商品(8)')
  expect(app.find(tickTea)).toBeUndefined()
})
