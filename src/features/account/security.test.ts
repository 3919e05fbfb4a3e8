import { expect, test } from 'vitest'
import { openApp } from '../../../tests/app'
import { holdBack } from '../../../tests/holdBack'
import { readAnew } from '../../engine/stack'
import { session } from '../../platform/session'

const settings = 'otherPages/pages/setting/index'
type App = Awaited<ReturnType<typeof openApp>>

async function openSecurity(token = 'token-xiaoman', nickname = '小满') {
  const app = await openApp({ at: settings, stored: { token } })
  await app.sees(nickname)
  await app.tap('账户和安全')
  return app
}

/** Asks for a code, and types the one that arrives. */
async function enterCode(app: App, button = '获取短信校验码', field = '短信校验码') {
  const sent = async () => (await app.world.record()).calls.filter(({ name, answer }) => name === 'sms/send' && answer)
  const before = (await sent()).length
  await app.tap(button)
  await expect.poll(sent).toHaveLength(before + 1)
  await app.type(field, await app.world.act<string>('smsCode'))
}

test('the number changes after a code to the old one and a code to the new one', async () => {
  const app = await openSecurity()
  await app.tap('更换手机账号')
  for (const code of ['12345', '000000']) {
    await app.type('短信校验码', code)
    await app.tap('下一步')
  }
  await app.sees('验证码错误或已失效')
  await app.misses('000000')
  expect(await app.world.calls('account/checkMobileCode')).toHaveLength(1)
  await enterCode(app)
  const letUserCome = holdBack('user/info')
  await app.tap('下一步')

  await app.type('请输入手机号码', '12900000009')
  await app.tap('获取校验码')
  await app.sees('手机号不正确')
  await app.type('请输入手机号码', '13800000001')
  await app.type('短信验证码', '000000')
  await app.tap('确定')
  await app.sees('该手机号已被绑定')
  letUserCome()
  await app.type('请输入手机号码', '13900000009')
  await enterCode(app, '获取校验码', '短信验证码')
  const release = holdBack('user/info')
  await app.tap('确定')
  await app.isAt(settings)
  await app.tap('账户和安全')
  release()
  await app.sees('139****0009')
  expect(await app.world.calls('sms/send')).toMatchObject([
    { mobile: '13800000001', key: 'BGSJHM' },
    { mobile: '13900000009', key: 'BDSJHM' },
  ])
  expect(await app.world.act('passwords')).toContain('13900000009 Lumiq@2026')
})

test('a number that changes late is shown by the next check, and by the list on the way back', async () => {
  const app = await openSecurity()
  await app.tap('更换手机账号')
  await app.sees('138****0001')
  await app.world.answer('user/info', { data: { mobile: '13900000009' } })
  readAnew()
  await app.sees('139****0009')
  await app.world.answer('user/info', { data: { mobile: '13900000008' } })
  await app.back()
  await app.sees('139****0008')
})

test('the password changes to one that is typed twice and keeps the rule', async () => {
  const app = await openSecurity()
  await app.tap('修改/设置密码')
  await enterCode(app)
  await app.tap('下一步')
  for (const [first, second, answer] of [
    ['abc 123', 'abc 123', '6-20位数字加字母加字符的组合'],
    ['abcdef', 'abcdeg', '密码不一致'],
    ['a'.repeat(21), 'a'.repeat(21), '6-20位数字加字母加字符的组合'],
    ['new&pw,1', 'new&pw,1', '修改成功'],
  ] as const) {
    await app.type('请输入新密码', first)
    await app.type('再次确认新密码', second)
    await app.tap('确定')
    await app.sees(answer)
  }
  expect(await app.world.calls('sms/send')).toMatchObject([{ key: 'XGMM' }])
  expect(await app.world.act('passwords')).toContain('13800000001 new&pw,1')
})

test('open orders stand in the way of deleting the account', async () => {
  const app = await openSecurity()
  await app.tap('注销账号')
  await app.tap('申请注销')
  await app.tap('知道了')
  await app.isAt('otherPages/pages/setting/accountAndSafe')
})

test('the account is deleted after a code and a last warning', async () => {
  const app = await openSecurity('token-achu', '阿初')
  await app.tap('注销账号')
  await app.tap('申请注销')
  await app.world.answer('sms/send', { code: 0, msg: '发送太频繁' }, { times: 1 })
  await app.tap('获取短信校验码')
  await app.sees('发送太频繁')
  await app.misses('我们已经发送了校验码到你的手机')

  for (const answer of ['再想想', '注销账户']) {
    await enterCode(app)
    await app.sees('我们已经发送了校验码到你的手机')
    await app.tap('下一步')
    await app.sees('注销后，所有数据将被删除且不可恢复，请谨慎操作！')
    expect(await app.world.calls('account/logoutAccount')).toEqual([])
    await app.tap(answer)
  }
  await app.isAt('pages/index/index')
  expect([app.stack.length, session.token]).toEqual([1, ''])
  expect(await app.world.act('passwords')).not.toContain('13800000003')
})
