/*
 * Tests ordering in a shop: the menu, the cart with its sheet, the specification sheet, and the
 * way to checkout. Most tests start with `openShop`, change the cart by taps, and compare the
 * screen with `inCart`, which reads the store. Races are staged by delaying an answer or holding
 * it with `holdBack`, which has to be set up before the request goes out. `fillCart` and
 * `setQuantity` change the platform's cart behind the page's back, so the expected counts show
 * whether a tap built on the old or the new state.
 */
import { expect, test } from 'vitest'
import { openApp } from '../../../tests/app'
import { holdBack } from '../../../tests/holdBack'
import { useCartStore } from '../../domain/shop/cart'
import { setQuantity } from '../../domain/shop/cartRequests'
import { engine, navigateTo, reLaunch, setInFront } from '../../engine/stack'
import { vouch } from '../../engine/vouched'
import { salesNum } from './sales'

// Fetched ahead, so that the first test doesn't spend its time on it.
await import('./ShopPage.vue')

const shopPage = 'packagePageA/pages/index/card/card_list_sj'
const offerPage = 'packagePageA/pages/index/card/card_detail'
const noCoupons = { 'coupon/getCouponList': { data: { lists: [] } } }

/** With these items of an earlier order in the cart, once the menu is drawn to its end. */
async function openShop(...itemIds: number[]) {
  const goodList = [...itemIds.map((itemId) => ({ itemId, num: 1 })), { itemId: '', num: '' }]
  const app = await openApp({ signedIn: true, answers: noCoupons })
  // Goods of an earlier order are added only when the page is opened within `vouch`. The same
  // query without it adds nothing, as a test below checks.
  vouch(() => reLaunch(shopPage, { data: { shopId: 101, from: 'order', goodList } }))
  await app.sees('蟹粉小笼一笼')
  return app
}
/**
 * Reads the store and not the screen, so a change that is still under way has to be polled for.
 */
const inCart = (shopId = 101) => useCartStore(shopId).cartListGetter.cart.map((row) => `${row.goods_name}×${row.num}`)

test('quick taps on plus show at once, all count, and reach the checkout', async () => {
  const app = await openShop()
  await app.sees('20元起送')
  await app.tap('增加')
  // One portion counts 15.5 towards the minimum: 20 − 15.5 = 4.5. Two make 31, so the order button
  // appears.
  await app.sees('差4.5元起送')
  await app.tap('增加')
  const order = await app.sees('去下单')

  // The first change stays unanswered for 300 ms, so the second tap and the order fall into that
  // time.
  await app.world.override('cart/changecart', { delay: 300, times: 1 })
  const plus = await app.sees('增加')
  plus.click()
  plus.click()
  // One microtask is enough for the redraw but not for an answer, so the 4 (2 + 2 taps) is the
  // page's own count.
  await Promise.resolve()
  expect(plus.parentElement!.textContent).toContain('4')
  order.click()
  await app.isAt('packagePageA/pages/index/order/order_sure')
  expect(inCart()).toEqual(['鲜肉小笼包×4'])
  expect(app.query).toMatchObject({ cartData: { shopId: '101', cartIds: useCartStore(101).cartIds, type: 'shopCart' } })
})

test('a refused change puts the count back, and the next tap works', async () => {
  const app = await openShop()
  await app.world.answer('cart/changecart', { code: 0, msg: '库存不足' }, { times: 1 })
  await app.tap('增加')
  await app.sees('库存不足')
  // The minus button is gone once the count is back at zero.
  await app.misses('减少')
  await app.tap('增加')
  await expect.poll(inCart).toEqual(['鲜肉小笼包×1'])
})

test('a plus that is tapped before the cart has come adds to what it holds', async () => {
  const app = await openApp({ at: 'pages/H5/user_download', signedIn: true, answers: noCoupons })
  await app.world.act('fillCart', { items: '1011101x4' })
  // Held before the page opens, or the cart might arrive ahead of the tap. The tap then has to add
  // to the 4 it hasn't seen, giving 5.
  const letCartCome = holdBack('cart/lists')
  navigateTo(shopPage, { shopId: 101 })
  await app.sees('蟹粉小笼一笼')
  await app.tap('增加')
  letCartCome()
  await expect.poll(inCart).toEqual(['鲜肉小笼包×5'])
})

test('a plus after the app was put away shows at once, and adds to what the cart holds by now', async () => {
  const app = await openShop(1011101)
  await app.sees('差4.5元起送')
  setInFront(false)
  await app.world.act('fillCart', { items: '1011101x9' })
  const letCartCome = holdBack('cart/lists')
  setInFront(true)
  const plus = await app.sees('增加')
  plus.click()
  // The page still knows of 1 and shows 1 + 1 at once. When the cart comes with 9, the same tap
  // makes it 10.
  await expect.poll(() => plus.parentElement!.textContent).toContain('2')
  letCartCome()
  await expect.poll(inCart).toEqual(['鲜肉小笼包×10'])
})

test('a visit begins without the cart of the last one, and with its sheet closed', async () => {
  const app = await openShop(1011101)
  await app.sees('差4.5元起送')
  await app.tap('购物车')
  await app.sees('已选商品')
  reLaunch('pages/H5/user_download')
  await app.world.act('fillCart', { items: '1011101x0' })
  // While the new cart is held back, anything in the cart could only be left over from the last
  // visit.
  const letCartCome = holdBack('cart/lists')
  navigateTo(shopPage, { shopId: 101 })
  await app.sees('20元起送')
  expect(app.find('已选商品')).toBeUndefined()
  expect(inCart()).toEqual([])
  letCartCome()
})

test('a change whose answer is lost shows all the same, and a cart that could not be read says so', async () => {
  const app = await openShop(1011101)
  await app.sees('差4.5元起送')
  // The platform holds 2 while the page shows 1, and the tap is answered with a 504. To the page
  // this looks like a change that arrived but whose answer got lost, so it has to read the cart
  // again.
  await setQuantity(1011101, 2)
  await app.world.override('cart/changecart', { status: 504, body: 'Gateway Timeout', times: 1 })
  await app.tap('增加')
  await app.sees('去下单')

  await app.world.answer('cart/lists', { code: 0, msg: '繁忙' }, { times: 1 })
  await app.tap('增加')
  await app.sees('购物车加载失败')
  await app.tap('重新加载')
  // The tap did count, 2 + 1 = 3; only reading the cart afterwards had failed.
  await expect.poll(inCart).toEqual(['鲜肉小笼包×3'])
})

test('a class whose goods are refused offers another try', async () => {
  const app = await openApp({ at: 'pages/H5/user_download', answers: noCoupons })
  // One class is refused once while the others are answered, so the retry belongs to that class
  // alone.
  await app.world.answer('shop/shopProductListNew', { code: 0, msg: '繁忙' }, { times: 1 })
  navigateTo(shopPage, { shopId: 101 })
  await app.tap('加载失败，点击重试')
  await app.sees('鲜肉小笼包')
})

test('only a combination that exists can be added; the sheet lowers and empties the cart', async () => {
  const app = await openShop()
  await app.tap('选规格')
  await app.tap('大份')
  await app.tap('重辣')
  await app.sees('￥--')
  expect(await app.sees('该规格暂不可选')).toBeDisabled()
  await app.tap('原味')
  // The menu behind has plus buttons too, so this one is looked up within the sheet.
  document.querySelector<HTMLElement>('.spec-sheet [aria-label=增加]')!.click()
  await app.tap('加入购物车')
  await expect.poll(inCart).toEqual(['虾肉大馄饨×2'])

  await app.tap('购物车')
  await app.sees('大份,原味')
  await app.tap('减少')
  await expect.poll(inCart).toEqual(['虾肉大馄饨×1'])
  await app.tap('清空')
  await app.misses('已选商品')
  expect(inCart()).toEqual([])
})

test('each shop keeps its own cart, also when an answer for the other comes late', async () => {
  const app = await openShop(1011101)
  await expect.poll(inCart).toEqual(['鲜肉小笼包×1'])
  const goodList = [{ itemId: 1221401, num: 2 }]
  vouch(() => navigateTo(shopPage, { data: { shopId: 122, from: 'order', goodList } }))
  await expect.poll(() => inCart(122)).toEqual(['本地小青菜×2'])

  await app.world.override('cart/lists', { delay: 300, times: 1 })
  // This answer for shop 122 is still on its way when shop 101 is in front again.
  const late = useCartStore(122).selectCard()
  await app.back()
  await app.sees('差4.5元起送')
  // Without waiting for the late answer, the checks below could pass before it had a chance to do
  // harm.
  await late
  expect(inCart()).toEqual(['鲜肉小笼包×1'])
  expect(useCartStore(101).productList[0]).toMatchObject({ name: '招牌点心' })
})

test('the classes on the left and the goods on the right follow each other', async () => {
  const app = await openShop()
  await app.tap('小菜')
  const scroller = document.querySelector('.page-scroll')!
  const title = [...scroller.querySelectorAll('.blocks h3')].find((one) => one.textContent === '小菜')!
  const bar = scroller.querySelector('.share-bar')!
  // The class title has to stop right below the bar, not hidden behind it; 2 pixels are left for
  // rounding.
  expect(Math.abs(title.getBoundingClientRect().top - bar.getBoundingClientRect().bottom)).toBeLessThan(2)
  scroller.scrollTop -= 100
  await expect.poll(() => scroller.querySelector('[aria-selected=true]')!.textContent).toBe('面饭主食')
})

test('a class that is tapped before its goods are drawn leads to them all the same', async () => {
  // The observer taps the last class as soon as the tabs are in the document, which a wait by
  // polling could miss. It has to be watching before the shop opens.
  const tapAtOnce = new MutationObserver(() => {
    const tab = [...document.querySelectorAll<HTMLElement>('.shop-menu [role=tab]')].at(-1)
    if (!tab) return
    // Stopped before the click, whose own changes to the page would otherwise call it again.
    tapAtOnce.disconnect()
    expect(document.querySelector('.menu-goods')).toBeNull()
    tab.click()
  })
  tapAtOnce.observe(document.body, { childList: true, subtree: true })
  await openShop()
  await expect.poll(() => document.querySelector('.page-scroll')!.scrollTop).toBeGreaterThan(400)
  expect(document.querySelector('.shop-menu [aria-selected=true]')!.textContent).toBe('到店套餐')
})

test('a long menu draws the rows near the screen, wherever it is scrolled to', async () => {
  const app = await openApp({ at: 'pages/H5/user_download', answers: noCoupons })
  await app.world.act('longMenu')
  navigateTo(shopPage, { shopId: 101 })
  await app.sees('鲜肉小笼包')
  await app.tap('时令第9季')
  await app.sees(/ 201号/)
  await app.sees(/ 195号/)
  // Rows on both sides of the target are drawn, yet fewer than 30 in all, though their numbers go
  // past 200.
  expect(document.querySelectorAll('.menu-goods').length).toBeLessThan(30)
  await app.tap('招牌点心')
  await app.sees('鲜肉小笼包')
})

test("an earlier order's goods are added by the order's own button, not by a reload or a link", async () => {
  const app = await openShop(1011101)
  await app.sees('差4.5元起送')
  // The query still holds the earlier order's goods, but this opening isn't vouched for. A single
  // `cart/add` remains, the one from `openShop`.
  reLaunch(shopPage, engine.top!.query)
  await app.sees('差4.5元起送')
  expect(await app.world.calls('cart/add')).toHaveLength(1)
})

test('goods for the cart are added on their own page, and a row of the sheet takes its place', async () => {
  const app = await openShop(1011401)
  await app.tap('鲜肉小笼包')
  await app.sees('包装费￥1.00/份')
  // The item in the cart counts 8, so 12 of 20 are lacking. Adding the 15.5 of this one makes
  // 23.5, enough to order.
  await app.sees('还差12元起送')
  await app.tap('+ 加入购物车')
  await app.sees('去下单')
  await app.tap('购物车')
  await app.tap('葱包桧')
  await app.sees('免包装费')
  // The second goods page replaced the first, so going back leads straight to the shop.
  expect(app.stack).toEqual([shopPage, offerPage])
})

test('an offer is bought alone, with the item and quantity on screen', async () => {
  // The id in the scanned address, 10102, wins over the plain `id` of 1.
  const app = await openApp({ at: offerPage, query: { q: 'https://m.example.com/g?id=10102', id: 1 }, signedIn: true })
  await app.tap('立即抢购')
  await app.tap('周末通用')
  await app.tap('增加')
  await app.tap('立即抢购', 1)
  await app.isAt('packagePageA/pages/index/order/order_offline_shop')
  expect(app.query).toMatchObject({
    shopOrderData: { goods_id: '10102', item_id: '1010202', shop_id: '101', num: 2, marketPrice: '46.00' },
  })
})

// The limits themselves stay on the lower side: 10000 is still written out, and the plus needs
// more than 100000.
test.each([
  [10_000, '10000'],
  [10_001, '1.0001万'],
  [150_000, '15万+'],
])('%i sales read %s', (sales, shown) => expect(salesNum(sales)).toBe(shown))
