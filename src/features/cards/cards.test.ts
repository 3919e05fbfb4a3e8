/*
 * Drives the card pages in an opened app and checks the page stack, the texts on screen and the
 * calls that were sent. The counter tests start from `holdOutCard`, which leaves a loaded card on
 * top. `tillSays` then plays the till through a socket event, and `handBackPassword` plays the
 * wallet page. Answers can be overridden, lost or held back, so that a test decides which of two
 * things comes first.
 */
import { expect, test } from 'vitest'
import { userEvent } from 'vitest/browser'
import { openApp } from '../../../tests/app'
import { holdBack } from '../../../tests/holdBack'
import { loseAnswer } from '../../../tests/loseAnswer'
import { typeWalletPassword } from '../../../tests/wallet'
import { engine, navigateBack, navigateTo } from '../../engine/stack'
import { socket } from '../../platform/socket'

const list = 'packagePageA/pages/my/club-card/club-card-list'
const detail = 'packagePageA/pages/my/club-card/club-card-detail'
const wallet = 'otherPages/pages/setting/lianlianH5WebView'
const result = 'packagePageA/pages/my/club-card/club-card-verify'

/** 小满's card of 龙井人家, which holds 860.00. */
async function holdOutCard() {
  // Waiting for the balance matters: a request from the till is taken up only once the card has
  // loaded and is usable.
  const app = await openApp({ at: list, signedIn: true })
  await app.tap('龙井人家')
  await app.tap('显示余额')
  await app.sees('￥860.00')
  return app
}

/** As if the till had answered the page's question. */
const tillSays = (data: object) =>
  socket.dispatchEvent(
    new CustomEvent('callbackFn', { detail: { code: 200, data, other: { type: 'card_scan_code' } } }),
  )

/** As the wallet page does when the password has been typed. */
function handBackPassword() {
  // The listeners must be taken before the step back, since another page is on top after it.
  // `closed` is deleted first, so that going back cannot report a page left without a password.
  const { listeners } = engine.top!
  delete listeners.closed
  navigateBack()
  listeners.password!({ password: 'cipher', random_key: 'key' })
}

test('the real name comes first, also once its popup is closed; then the wallet password', async () => {
  const app = await openApp({ at: list, stored: { token: 'token-achu' } })
  await app.sees('取消')
  await app.back()
  await app.misses('取消')
  expect(app.find('去设置')).toBeUndefined()
  // No cards may be asked for while the real name is still missing.
  expect(await app.world.calls('card/newUserCardList')).toEqual([])
  await app.tap('去认证')
  expect(app.stack).toEqual(['otherPages/pages/setting/realAuthentication'])

  const verified = await openApp({ at: list, stored: { token: 'token-qinghe' } })
  await verified.tap('去设置')
  await verified.world.act('account', { mobile: '13800000002', is_certification: '1', is_activate: '1' })
  await verified.back()
  await verified.sees('您还没有充值会员卡，快去充值享受优惠活动吧')
})

test('a welfare card without a rate of its own shows the best of its shops, and each tab only its kind', async () => {
  // The rates are a number and a string on purpose, and the card's own '0' counts as none. The
  // best of 5 and '8' gives the 8% below.
  const shops = [5, '8'].map((give_credit_growth, id) => ({ id, give_credit_growth }))
  const data = [
    { card_type: '1', user_card_no: 1, status: 2, balance: '30.00', give_credit_growth: '0', card_list: shops },
    { card_type: 0, user_card_no: 2, shop_name: '别的卡' },
  ]
  // `current: 1` starts on the welfare tab, so the card of type 0 must not be found there.
  const app = await openApp({
    at: list,
    query: { current: 1 },
    signedIn: true,
    answers: { 'card/newUserCardList': { data } },
  })
  for (const text of ['支付金额8%积分', '退款金额', '￥30.00']) await app.sees(text)
  expect(app.find('别的卡')).toBeUndefined()
})

test('an empty card has nothing to refund, and can be deleted', async () => {
  const app = await openApp({ at: list, signedIn: true })
  await app.tap('清波茶事')
  await app.tap('申请退卡')
  expect(app.path).toBe(detail)
  // The deletion's answer never arrives, yet the list must come back without the card.
  loseAnswer('card/delCard')
  await app.tap('删除')
  await app.tap('确定')
  await app.sees('龙井人家')
  await app.misses('清波茶事')
})

test('a payment without the password is shown once, also when it was taken while the socket was gone', async () => {
  const app = await holdOutCard()
  await expect.poll(() => app.world.act('openSockets')).toBe(1)
  // The socket is gone before the till takes the money, so word of the payment cannot arrive
  // through it until `socket.init()` in the poll below has connected again.
  await app.world.act('dropSockets')
  await expect.poll(() => app.world.act('openSockets')).toBe(0)
  await app.sees('正在连接')
  const { out_trade_no } = await app.world.act<{ out_trade_no: string }>('cardTill', { amount: '12.5', password: 'no' })
  await expect.poll(() => (socket.init(), app.path)).toBe(result)
  await app.sees('-￥12.50')

  // The till repeats a trade whose stage is already 'shown'. No second result page may open, so a
  // single step back has to reach the card, now at 860.00 - 12.50 = 847.50.
  tillSays({ operate: 'Paid', out_trade_no })
  await app.back()
  await app.sees('￥847.50')
  expect(app.path).toBe(detail)
  await app.tap('使用明细')
  await app.tap('-￥12.50')
  await app.sees('消费详情')
})

test('a card says how to use it at the counter where a link has signed in, without a key to the tills', async () => {
  // Only a token is stored here, whereas `signedIn: true` is used where the till is to be heard.
  const app = await openApp({ at: list, stored: { token: 'token-xiaoman' } })
  await app.tap('龙井人家')
  await app.sees('如需到店使用，请退出后重新登录')
})

test('a trade is confirmed once; a refused one may be tried again, and a declined one rests', async () => {
  const app = await holdOutCard()
  const asking = { operate: 'OpenKey', out_trade_no: 'T1', desk: { no: 3 } }
  // The delay keeps T1 in the stage 'asked' while the till repeats it, so the repeat opens no
  // second wallet page. The refusal mentions 密码, so the trade loses its stage and may be asked for
  // again at once.
  await app.world.answer('card/confirmPayment', { code: 0, msg: '支付密码错误' }, { times: 1, delay: 200 })
  tillSays(asking)
  await app.isAt(wallet)
  handBackPassword()
  tillSays(asking)
  await app.sees('支付密码错误')
  expect(app.path).toBe(detail)

  await app.world.answer('card/confirmPayment', {})
  tillSays(asking)
  await app.isAt(wallet)
  handBackPassword()
  await app.sees('付款成功')
  // Both attempts must carry the till's whole record, including `desk`, which the page itself
  // never reads.
  const sent = (await app.world.calls('card/confirmPayment')).map(({ socket_json }) => JSON.parse(socket_json!))
  const confirmed = { ...asking, password: 'cipher', random_key: 'key' }
  expect(sent).toEqual([confirmed, confirmed])
  // The password is merged into a copy, so the till's own object stays without it.
  expect(asking).not.toHaveProperty('password')

  // Leaving the wallet page puts T2 off for 8000 ms, and T1 is already 'paid'. Neither repeat may
  // open the wallet page, which would cover the button tapped next.
  const another = { operate: 'OpenKey', out_trade_no: 'T2' }
  tillSays(another)
  await app.isAt(wallet)
  await app.back()
  await app.isAt(detail)
  tillSays(asking)
  tillSays(another)
  await app.tap('用卡须知')
  await app.sees('发卡经营者备案编号')
})

test('a card that holds too little can be topped up before the till’s next request counts', async () => {
  const app = await holdOutCard()
  const asking = { operate: 'OpenKey', out_trade_no: 'T3' }
  // This refusal does not mention 密码, so T3 is put off. Otherwise the till's repeat would cover
  // the top-up button with the wallet page.
  await app.world.answer('card/confirmPayment', { code: 0, msg: '会员卡余额不足' })
  tillSays(asking)
  await app.isAt(wallet)
  handBackPassword()
  await app.sees('会员卡余额不足')
  tillSays(asking)
  await app.tap('去充值')
  await app.sees('选择充值金额')
})

test('the password is typed for a sum on screen, and its receipt comes also where the answer is lost', async () => {
  const app = await holdOutCard()
  // A lost answer is neither 'done' nor 'refused', so `pay` shows no message of its own. The
  // receipt has to come from the till's report of the trade.
  loseAnswer('card/confirmPayment')
  await app.world.act('cardTill', { amount: '12.5' })
  await app.isAt(wallet)
  await app.sees('龙井人家')
  await app.sees('￥12.50')
  await typeWalletPassword(app)
  await app.isAt(result)
  await app.sees('-￥12.50')
  await app.sees('￥847.50')
  await app.misses('您的网络异常！')
})

test('a till’s request to a covered card is no longer asked for once that is on top again', async () => {
  const app = await holdOutCard()
  navigateTo('packagePageA/pages/my/club-card/club-card-sort')
  // A covered card is not held out, so the request is dropped and not kept for later. The path
  // must still be the card's after going back and coming to rest.
  tillSays({ operate: 'OpenKey', out_trade_no: 'C3' })
  await app.sees('自定义扣款顺序')
  await app.back()
  await app.rests()
  expect(app.path).toBe(detail)
})

test('the till is heard again after a wrong password, and pays also whoever has left the card by then', async () => {
  const app = await holdOutCard()
  await app.world.act('cardTill', { amount: '12.5' })
  // The refusal clears the trade's stage, so the till's next request brings the wallet page up
  // again without a tap.
  await typeWalletPassword(app, '111111')
  await app.sees('支付密码错误')
  await app.isAt(wallet)
  // The confirmation is held until the card page has been left. `pay` still runs to its end, so
  // both the success message and the new balance appear.
  const letThrough = holdBack('card/confirmPayment')
  await typeWalletPassword(app)
  await letThrough.asked
  await app.back()
  await app.sees('￥860.00')
  letThrough()
  await app.sees('付款成功')
  await app.sees('￥847.50')
})

test('a covered card shows what was taken once it is on top again', async () => {
  const app = await holdOutCard()
  navigateTo('packagePageA/pages/my/club-card/club-card-sort')
  // C1 is a request and is ignored while the card is covered. C2 has no `operate`, and whatever is
  // not 'OpenKey' counts as taken, so it waits in `taken` until the card is on top.
  tillSays({ operate: 'OpenKey', out_trade_no: 'C1' })
  tillSays({ out_trade_no: 'C2' })
  await app.sees('自定义扣款顺序')
  await app.back()
  await app.isAt(result)
  expect([app.stack, app.query]).toEqual([[list, detail, result], { outTradeNo: 'C2' }])
})

test('cards are dragged by their handles, and the switch saves the dropped order', async () => {
  const app = await openApp({ at: 'packagePageA/pages/my/club-card/club-card-sort', signedIn: true })
  const saved = async () => (await app.world.calls('setting/setCardPaySort')).map(({ is_open, ids }) => [is_open, ids])
  const handle = await app.sees('拖动龙井人家')
  const second = (await app.sees('拖动湖畔小笼馆·湖滨店')).closest('li')!
  const point = (type: string, over: Element) => {
    const { right, bottom } = over.getBoundingClientRect()
    const where = { clientX: right - 20, clientY: bottom - 10 }
    // The events go to the handle even when their coordinates lie over another row, 20 px in from
    // its right edge and 10 px up from its bottom.
    handle.dispatchEvent(new PointerEvent(type, { bubbles: true, cancelable: true, pointerType: 'mouse', ...where }))
  }
  point('pointerdown', handle)
  // The move is repeated until the second row has nothing before it, which means that the dragged
  // card has passed it.
  await expect.poll(() => (point('pointermove', second), second.previousElementSibling)).toBeNull()
  point('pointerup', second)
  await expect.poll(saved).toEqual([['0', '302,301,303,304,305']])

  // The arrow key moves card 301 one place further, from 302,301,303 to 302,303,301. The switch
  // then saves that order with `is_open` 1.
  handle.focus()
  await userEvent.keyboard('{ArrowDown}')
  await app.tap('自定义扣款顺序开关')
  await expect.poll(async () => (await saved()).at(-1)).toEqual(['1', '302,303,301,304,305'])
})
