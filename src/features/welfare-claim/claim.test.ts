import { expect, test } from 'vitest'
import { openApp } from '../../../tests/app'
import { loseAnswer } from '../../../tests/loseAnswer'
import { navigateBack, navigateTo } from '../../engine/stack'
import { notTheApi } from '../../platform/request'

const centre = 'page_other/pages/get_coupon/list'
const waiting = { 'card/checkCardCashInactivateData': { data: [{ key: 'k' }] } }

test('a refusal goes by what the user lacks now, and a claimed card leaves the list', async () => {
  const app = await openApp({ at: 'page_other/pages/get_coupon/fail', signedIn: true })
  await app.sees('请重试')
  await app.world.act('issueWelfareCard', { amount: '200' })
  await app.world.act('account', { is_activate: '0' })
  navigateTo(centre, { is_certification: 0, is_activate: 0 })
  await app.tap(/^领取$/)
  await app.isAt('otherPages/pages/setting/lianlianH5WebView')
  await app.sees('请先完成实名认证并设置支付密码')

  await app.world.act('account', { is_activate: '1' })
  await app.back()
  await app.tap(/^领取$/)
  for (const text of ['领取成功 !', '13800000001', /^\d+ 店通用/]) await app.sees(text)
  await app.back()
  await app.sees('没有待领取的福利卡')
})

test.each([
  [401, '登录过期请重新登录'],
  [409, '该卡已使用'],
  [notTheApi, '您的网络异常！'],
])('the code %i is no failure of the card', async (code, msg) => {
  const answers = { ...waiting, 'card/cardCashInactivate': { code, msg } }
  const app = await openApp({ at: centre, signedIn: true, answers })
  await app.tap(/^领取$/)
  await app.sees(msg)
  expect(app.stack).not.toContain('page_other/pages/get_coupon/fail')
})

test('whoever has left before the answer is told, and stays where they are', async () => {
  const app = await openApp({ at: centre, signedIn: true, listeners: {}, answers: waiting })
  await app.world.answer('card/cardCashInactivate', {})
  ;(await app.sees(/^领取$/)).click()
  navigateBack()
  await app.sees(/^领取成功$/)
  expect(app.path).toBe('pages/index/index')
})

test('a card of many shops shows four, each opening by its kind, and leads to all', async () => {
  const cardList = [1, 2, 3, 4, 5, 6].map((n) => ({
    id: 100 + n,
    name: `第${n}家`,
    shoptype: 1,
    is_recuperation: n - 1,
  }))
  const answers = { 'card/getTheDetails': { data: { cardList } } }
  const app = await openApp({
    at: 'page_other/pages/get_coupon/sucess',
    query: { card_number: '8801' },
    signedIn: true,
    answers,
  })
  await app.sees('6 店通用')
  await app.misses('第5家')
  await app.tap('第2家')
  await app.isAt('page_other/pages/travel/shop_home')
  await app.back()
  await app.tap('查看全部')
  expect(app.query).toEqual({ card_type: '1', shop_id: '101' })
})

test('a card whose claim got no answer leaves the list', async () => {
  const app = await openApp({ at: 'page_other/pages/get_coupon/fail', signedIn: true })
  await app.world.act('issueWelfareCard', { amount: '200' })
  navigateTo(centre)
  loseAnswer('card/cardCashInactivate')
  await app.tap(/^领取$/)
  await app.sees('领取成功')
  await app.sees('没有待领取的福利卡')
})
