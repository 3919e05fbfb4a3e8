import { expect, test } from 'vitest'
import { openApp } from '../../../tests/app'
import { holdBack } from '../../../tests/holdBack'
import { navigateTo, setInFront } from '../../engine/stack'

const member = 'packagePageA/pages/index/invest/invest_list'
const welfare = 'packagePageA/pages/index/welfare/welfare_list'
const localShop = 'packagePageA/pages/index/card/card_list_sj'
const onlineShop = 'onlinePages/pages/store/index'

test.each([
  { at: member, shopId: 101, cardType: 0, pays: '1000', bill: '+￥1130.00', balance: '￥1256.50', shopPage: localShop },
  { at: welfare, shopId: 9001, cardType: 1, pays: '500', bill: '+￥530.00', balance: '￥830.00', shopPage: onlineShop },
] as const)('$at orders the package on the sheet once, and balance, bill and shop agree', async (topUp) => {
  const { at, shopId, cardType, pays } = topUp
  const app = await openApp({
    at,
    query: { q: encodeURIComponent(`https://a.example/?shop_id=${shopId}`) },
    signedIn: true,
  })
  await app.tap(`${pays}元`)
  await app.tap('立即充值')
  await app.tap('支付宝支付')

  // A look into another app moves the page's choice back to the first package.
  setInFront(false)
  setInFront(true)
  await expect.poll(async () => (await app.sees(`${pays}元`)).closest('button')!.ariaChecked).toBe('false')
  await app.sees(`￥${pays}.00`)
  const button = app.findAll('立即充值').at(-1)!
  button.click()
  button.click()
  await app.sees(`¥${pays}.00`)
  await app.tap('确认付款')
  await app.isAt(topUp.shopPage)
  expect(await app.world.calls('card/rechargeCard')).toHaveLength(1)

  navigateTo('packagePageA/pages/my/club-card/club-card-order', { shopId, cardType })
  await app.sees(topUp.bill)
  await app.sees(topUp.balance)
})

test('agreement, real name, password and a package that can be bought are wanted in this order', async () => {
  const activityLists = [{ id: 1, recharge_amount: 100, is_recharge: '0' }]
  const app = await openApp({
    at: member,
    signedIn: true,
    answers: { 'card/cardRechargeInfo': { data: { activityLists, is_certification: 0 } } },
  })
  await app.sees('此套餐暂不能充值')
  await app.tap('充值即代表同意')
  await app.tap('立即充值')
  await app.sees('请阅读并同意《单用途商业预付卡章程》')
  await app.tap('《单用途卡章程》')
  await app.tap('好的，我知道了')

  for (const [user, answer] of [
    [{}, '为确保交易及资金安全，充值前需要进行实名认证'],
    [{ is_certification: 1 }, '您当前未设置密码，是否去设置密码'],
    [{ is_certification: 1, is_activate: 1 }, '请选择充值的金额'],
  ] as const) {
    await app.world.answer('card/cardRechargeInfo', { data: { activityLists, remark: answer.length, ...user } })
    setInFront(false)
    setInFront(true)
    await app.sees(`提示：${answer.length}`)
    await app.tap('立即充值')
    await app.sees(new RegExp(`^${answer}$`))
    if (app.find('取消')) await app.tap('取消')
  }
})

test.each([
  [member, onlineShop],
  [welfare, 'page_other/pages/travel/shop_home'],
] as const)('%s opens an online shop that is marked as a travel shop at %s', async (at, shopPage) => {
  const cardList = [{ id: 9001, name: '山居', shoptype: '2', is_recuperation: '1' }]
  const app = await openApp({ at, signedIn: true, answers: { 'card/cardRechargeInfo': { data: { cardList } } } })
  await app.tap('山居')
  expect(app.path).toBe(shopPage)
})

test('a good answer without an Alipay address hands nothing off', async () => {
  const app = await openApp({ at: member, query: { shopId: 101 }, signedIn: true, answers: { 'pay/unifiedpay': {} } })
  await app.tap('立即充值')
  await app.tap('支付宝支付')
  await app.tap('立即充值', 1)
  await app.sees('网络异常')
  expect(app.path).toBe(member)
})

test('a shop without packages says so, and the page leaves', async () => {
  const app = await openApp({ at: member, query: { shopId: 9004 }, signedIn: true })
  await app.sees('该商家暂未开通充值')
  await app.isAt('pages/index/index')
})

test('sharing doesn’t wait for an offer that has failed to come', async () => {
  const answers = { 'card/cardRechargeInfo': { code: 0, msg: '系统繁忙' }, 'share/shareCommon': { code: 0 } }
  const app = await openApp({ at: member, query: { shopId: 101 }, signedIn: true, answers })
  await app.sees('系统繁忙')
  await app.tap('分享')
  await app.tap('微信朋友圈')
  await app.sees('分享失败，请重试')
})

test.each([
  ['card/rechargeCard', 0],
  ['pay/unifiedpay', 1],
])(
  'closing the sheet while %s is out opens no other app, also once another amount is wanted',
  async (endpoint, started) => {
    const app = await openApp({ at: member, query: { shopId: 101 }, signedIn: true })
    await app.tap('立即充值')
    await app.tap('支付宝支付')
    const letThrough = holdBack(endpoint)
    await app.tap('立即充值', 1)
    await letThrough.asked
    await app.back()
    await app.misses('支付宝支付')
    await app.tap('1000元')
    await app.tap('立即充值')
    letThrough()
    await expect.poll(() => app.find('立即充值')!.ariaBusy).toBe('false')
    expect(await app.world.calls('pay/unifiedpay')).toHaveLength(started)
    expect(app.find('确认付款')).toBeUndefined()
  },
)
