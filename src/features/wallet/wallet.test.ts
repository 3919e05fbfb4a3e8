import { expect, onTestFinished, test, vi } from 'vitest'
import { openApp } from '../../../tests/app'
import { loseAnswer } from '../../../tests/loseAnswer'
import { typeDigits, typeWalletPassword } from '../../../tests/wallet'
import { askPassword, passesWalletGate, type PayPasswordMessage } from '../../domain/wallet/password'
import { navigateTo } from '../../engine/stack'
import { session } from '../../platform/session'

const settings = 'otherPages/pages/setting/vip-setting'
const wallet = 'otherPages/pages/setting/lianlianH5WebView'
const pd = 'otherPages/pages/lianlian/pd'
const payPd = 'otherPages/pages/lianlian/payPd'

type App = Awaited<ReturnType<typeof openApp>>

const frame = () => document.querySelector<HTMLIFrameElement>('.page:not(.covered) iframe')

const passwordOf = async (app: App, mobile: string) =>
  new RegExp(`${mobile} (\\S+)`).exec(await app.world.act('walletPasswords'))![1]

async function typeSmsCode(app: App, field: string) {
  await expect.poll(() => app.world.act('smsCode')).toBeTruthy()
  // Some are copied with a blank.
  await app.type(field, (await app.world.act<string>('smsCode')).replace(/^.../, '$& '))
}

test('the app gets a cipher from the framed page, and only the wallet closes', async () => {
  const app = await openApp({ signedIn: true })
  navigateTo(settings)
  const left = askPassword()
  await app.back()
  expect(await left).toBe('left')

  const asked = askPassword()
  await typeDigits(app)
  const inside = frame()!.contentWindow!
  expect(inside.location.href + JSON.stringify(inside.history.state)).not.toContain('token-xiaoman')
  await app.tap('提交')
  const entry = (await asked) as PayPasswordMessage
  expect(JSON.stringify(entry)).not.toContain('258036')

  // The platform can read it, once.
  const change = () =>
    fetch(`${app.world.base}api/lianlian/resetPassword`, {
      method: 'POST',
      headers: { token: 'token-xiaoman', version: '1', sign: 'sign' },
      body: new URLSearchParams({ ...entry, password_new: entry.password }),
    }).then((answer) => answer.json())
  expect([(await change()).code, (await change()).code]).toEqual([1, 0])
  expect(app.stack).toEqual(['pages/index/index', settings])
})

test('a refund is sent from the frame, whose host gives way to its progress', async () => {
  const data = { card_no: 'HY 1&2', reason_id: 2, bankcard_id: 7 }
  const app = await openApp({ at: wallet, query: { from: 'returnCard', data }, signedIn: true })
  await app.world.answer('card/applyRefundCard', {})
  await typeWalletPassword(app)
  await expect
    .poll(() => [app.stack, app.query])
    .toEqual([['packagePageA/pages/my/club-card/cancelCard/detail'], { cardNo: 'HY 1&2' }])
  expect(await app.world.calls('card/applyRefundCard')).toMatchObject([{ card_no: 'HY 1&2', bankcard_id: '7' }])
})

test.each([
  ['the refund before', 1, payPd],
  ['this refund', 0, 'packagePageA/pages/my/club-card/cancelCard/detail'],
])('after a lost answer, %s is told from the other', async (_, is_handle, path) => {
  const refund = { card_no: 'HY1', reason_id: 2, bankcard_id: 7 }
  const progress = { stage_1: { is_handle: 1 }, stage_3: { is_handle } }
  const app = await openApp({
    at: payPd,
    query: { data: { token: 'token-xiaoman', from: 'returnCard', data: JSON.stringify(refund) } },
    answers: { 'card/refundCardProgress': { data: { refund_bank: { refund_amount_bank: '752.40', progress } } } },
  })
  await app.world.override('card/applyRefundCard', { status: 504, body: 'Gateway Timeout' })
  await typeWalletPassword(app)
  await expect.poll(() => app.world.calls('card/refundCardProgress')).not.toEqual([])
  await app.rests()
  await app.isAt(path as typeof payPd)
})

test('a first password must be whole, confirmed and not plain, and an SMS code completes it', async () => {
  // Somebody else is signed in on this device.
  const app = await openApp({ at: pd, query: { data: { token: 'token-qinghe', from: 'setPd' } }, signedIn: true })
  await typeWalletPassword(app, '25')
  await expect.poll(() => app.findAll('请输入6位数字密码')).toHaveLength(1)
  await typeWalletPassword(app, '8036258037')
  await app.sees('两次密码不一致')
  await typeWalletPassword(app, '123456123456')
  expect((await app.sees('支付密码不能是重复、连续的数字')).role).toBe('alert')
  expect(await app.world.calls('lianlian/userActivate')).toEqual([])

  loseAnswer('lianlian/userActivate')
  await typeWalletPassword(app, '111555111555')
  await app.sees('您的网络异常！')
  await app.tap('请输入6位数字新密码')
  await typeWalletPassword(app, '111555111555')
  await app.sees('138****0002')
  await app.type('短信校验码', '000000')
  await app.tap('提交')
  await app.sees('验证码错误或已失效')

  await app.tap('没有收到验证码?重新设置>>')
  await app.tap('请输入6位数字新密码')
  await typeWalletPassword(app, '902741902741')
  await app.sees('安全验证')
  await typeSmsCode(app, '短信校验码')
  await app.tap('提交')
  await app.sees('设置成功')
  expect(await passwordOf(app, '13800000002')).toBe('902741')
})

test('a password is changed with the right old one', async () => {
  const app = await openApp({ at: pd, query: { data: { token: 'token-xiaoman', from: 'resetPd' } } })
  // A refused new one empties every field, and the next try begins with the old one again.
  await typeWalletPassword(app, '258036111111111111')
  await typeWalletPassword(app, '258037902741902741')
  await app.sees('支付密码错误')
  await app.tap('请输入原来的密码')
  await typeWalletPassword(app, '258036902741902741')
  await app.sees('重置成功')
  expect(await passwordOf(app, '13800000001')).toBe('902741')
})

test('a forgotten password is replaced by SMS, and the payment goes on with a fresh set-up', async () => {
  const password = vi.fn()
  const query = { data: { token: 'token-xiaoman', from: 'orderPay' } }
  const app = await openApp({ at: payPd, query, listeners: { password } })
  await app.tap('忘记密码?')
  await app.world.answer('lianlian/findPasswordApply', { code: 0, msg: '发送太频繁' }, { times: 1 })
  await app.tap('获取短信验证码')
  await app.sees('发送太频繁')
  await app.tap('获取短信验证码')
  await typeSmsCode(app, '短信验证码')
  await app.tap('请输入6位数字新密码')
  await typeWalletPassword(app, '902741902741')
  await app.isAt(payPd)
  expect(await passwordOf(app, '13800000001')).toBe('902741')

  await app.misses('获取短信验证码')
  await typeWalletPassword(app, '111111')
  await expect.poll(() => password).toHaveBeenCalledOnce()
  const setUps = (await app.world.record()).calls.filter(({ name }) => name === 'lianlian/getRandomData')
  expect(setUps).toHaveLength(3)
  expect(setUps[2]!.answer!.data).toMatchObject({ random_key: password.mock.lastCall![0].random_key })
})

test('a sign-in that ends behind the framed page is made anew in the app, whose next page brings it along', async () => {
  const answers = { 'lianlian/getRandomData': { code: 401 } }
  const app = await openApp({ at: wallet, query: { from: 'resetPd' }, signedIn: true, answers })
  await app.tap('去登录')
  await app.isAt('otherPages/pages/login/index')
})

test.each([
  [1, 'wx', (bridge: object) => ({ miniProgram: bridge }), { password: expect.any(String) }],
  [7, 'my', (bridge: object) => bridge, [{ password: expect.any(String) }]],
])('client %i hands the password to its mini program', async (client, name, around, data) => {
  const bridge = { postMessage: vi.fn(), navigateBack: vi.fn() }
  vi.stubGlobal(name, around(bridge))
  onTestFinished(() => void vi.unstubAllGlobals())
  const app = await openApp({ at: payPd, query: { data: { token: 'token-xiaoman', from: 'pay', client } } })
  await typeWalletPassword(app)
  await expect.poll(() => bridge.navigateBack).toHaveBeenCalledOnce()
  expect(bridge.postMessage.mock.calls).toMatchObject([[{ data }]])
})

test('the settings lead to the road that fits, also once a password has come through after the return', async () => {
  const app = await openApp({ at: settings, stored: { token: 'token-qinghe' }, settings: { H5_BASE_URL: '' } })
  await app.tap('会员卡支付密码')
  expect(app.query).toEqual({ from: 'setPd' })
  await app.back()
  await app.rests()
  await app.world.act('account', { mobile: '13800000002', is_activate: '1' })
  await app.until(() => !!app.find('去重置'), 'The new password is unknown', 10_000)
  await app.tap('去重置')
  expect(app.query).toEqual({ from: 'resetPd' })
})

test.each([
  [false, 'otherPages/pages/setting/realAuthentication'],
  [true, wallet],
] as const)('the gate offers what is missing first (verified: %s)', async (is_certification, path) => {
  const app = await openApp({ at: settings, signedIn: true, settings: { H5_BASE_URL: '' } })
  const passes = passesWalletGate({ is_certification, is_activate: false })
  await app.tap('确定')
  expect([await passes, app.path]).toEqual([false, path])
})

test('no password is taken for a payment that a reload has ended', async () => {
  const app = await openApp({ at: wallet, query: { from: 'pay' }, signedIn: true })
  await app.sees('付款已中断')
  expect(frame()).toBeNull()
})

test('a sign-in that has run out at the password leads to the sign-in page', async () => {
  const app = await openApp({ signedIn: true, answers: { 'user/checkToken': { code: 401 } } })
  void askPassword()
  await app.isAt('otherPages/pages/login/index')
})

test('trouble on the server at the password signs nobody out', async () => {
  const app = await openApp({ signedIn: true, answers: { 'user/checkToken': { code: 0, msg: '系统繁忙' } } })
  void askPassword()
  await expect.poll(() => app.world.calls('user/checkToken')).toHaveLength(1)
  await app.rests()
  expect(session.token).toBe('token-xiaoman')
})
