import { expect, test } from 'vitest'
import { openApp } from '../../../tests/app'

const at = 'packagePageB/pages/easyCard/chooseCard/index'
const card = 'page_other/pages/ZF_card/index'

test('a card is bound by SMS code, and shows its balance and all its records', async () => {
  const app = await openApp({ at, signedIn: true })
  await app.tap('新增绑定')
  await app.sees('市民中心食堂一卡通')
  await app.tap('确定')
  await app.type('请输入手机号', '13800000001')
  await app.world.answer('sms/send', { code: 0, msg: '发送太频繁' }, { times: 1 })
  await app.tap('获取验证码')
  await app.sees('发送太频繁')
  await app.tap('重新获取')
  await app.sees('验证码已发送')
  ;(await app.sees(/^\d\ds$/)).click()
  await app.sees('倒计时结束后再发送')

  await app.type('请输入验证码', '1')
  await app.tap('确定授权')
  await app.sees('绑定失败')
  await app.tap('知道了')
  await app.type('请输入验证码', await app.world.act('smsCode'))
  await app.tap('确定授权')
  await app.tap('显示余额')
  await app.sees('￥90.00')
  expect(app.stack).toEqual([at, card])
  await expect.poll(() => (app.find('轻轻上拉')?.click(), app.findAll('发生时间').length)).toBe(14)
  await app.sees('实在没有了')
})

test('the preselected type counts without a tap, and its card is bound by the sign-in’s number', async () => {
  const answers = { 'EasyCard/bindTypeLists': { data: [{ id: 2, title: '员工卡', is_easy_card: '0' }] } }
  const app = await openApp({ at, stored: { token: 'token-lixia' }, answers })
  await app.tap('新增绑定')
  await app.sees('员工卡')
  await app.tap('确定')
  await app.sees('138****0004')
  await app.tap('确认绑定')
  await app.sees('绑定成功')
  await app.isAt(card)
  await app.back()
  await app.tap('取消')
  await app.sees('￥180.00')
})

test('a link cannot make up the card that is offered for binding', async () => {
  const app = await openApp({ signedIn: true })
  location.hash = `/packagePageB/pages/easyCard/bindCard/index?cardInfo=${encodeURIComponent('{"employee_name":"别人"}')}`
  await app.sees('未检测到该手机号的绑定信息，请联系客服处理！')
})

test('an expired sign-in says nothing about the card', async () => {
  const app = await openApp({
    at: 'packagePageB/pages/easyCard/bindCard/index',
    signedIn: true,
    answers: { 'EasyCard/checkCard': { data: { status: 1 } }, 'EasyCard/bindEasyCard': { code: 401 } },
  })
  await app.tap('确认绑定')
  await app.isAt('otherPages/pages/login/index')
  await app.back()
  await app.sees('确认绑定')
})

test('a failure of card and records is told once, and one retry asks for both', async () => {
  const app = await openApp({ at: card, signedIn: true })
  await app.sees('您还没有绑定该一卡通')
  await expect.poll(() => [app.findAll('努力加载中').length, app.findAll('重新加载').length]).toEqual([0, 1])

  await app.world.answer('EasyCard/getAccountInfo', { data: { title: '食堂卡' } })
  await app.world.answer('EasyCard/getOrderLists', { data: [] })
  await app.tap('重新加载')
  await app.sees('食堂卡')
  await app.sees('暂时没有记录')
})
