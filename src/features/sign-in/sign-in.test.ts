import { defineComponent, h } from 'vue'
import { expect, onTestFinished, test, vi } from 'vitest'
import { openApp } from '../../../tests/app'
import { holdBack } from '../../../tests/holdBack'
import { loseAnswer } from '../../../tests/loseAnswer'
import { device } from '../../device'
import { usePage } from '../../engine/page'
import { navigateTo, openLink, reLaunch } from '../../engine/stack'
import { myRequest } from '../../platform/request'
import { onceSignedIn, session } from '../../platform/session'
import { useAppStore } from '../../platform/socketStatus'
import { useCommonStore } from '../../platform/invitation'
import { feedback } from '../../ui/feedback'

const orders = 'otherPages/pages/testUrl/MiniProgram'
const mobile = '13912345678'
const code = '验证码'

/** A page that needs a signed-in user; it tells how often it was loaded. */
let loads = 0
const Orders = defineComponent(() => {
  const { query } = usePage()
  const load = ++loads
  void myRequest({ url: 'order/test' })
  return () => h('p', `订单 ${query.id} 第${load}次`)
})

type Opening = NonNullable<Parameters<typeof openApp>[0]>

async function openOrders(opening: Opening = {}) {
  const app = await openApp({
    ...opening,
    pages: { [orders]: Orders, 'pages/index/index': Orders },
    answers: { 'order/test': {}, ...opening.answers },
  })
  await app.sees('订单')
  loads = 0
  navigateTo(orders, { id: 7 })
  await app.sees('订单 7 第1次')
  return app
}

async function openSignIn(opening?: Opening) {
  const app = await openOrders(opening)
  navigateTo('otherPages/pages/login/index')
  await app.sees('验证码登录/注册')
  return app
}

type App = Awaited<ReturnType<typeof openApp>>
const agree = async (app: App) => (await app.sees(/^未注册手机号/)).click()
const receiveCode = (app: App, to = mobile) => app.world.act<string>('smsCode', { mobile: to })

async function isBack(app: App, load = 2) {
  await app.sees('登录成功')
  await expect.poll(() => app.stack).toHaveLength(2)
  await app.sees(`订单 7 第${load}次`)
  expect(app.stack).toEqual(['pages/index/index', orders])
}

test('a new user signs in with an SMS code and comes back to the page, loaded anew', async () => {
  const push = { start: () => undefined }
  const app = await openSignIn({ stored: { registerID: 'push-7' }, device: { push } })
  await app.tap('获取验证码')
  await app.sees('手机号不正确')
  await app.type('请输入手机号码', '+86 139 1234 5678')
  await app.tap('获取验证码')
  await app.sees('请确认勾选协议内容')
  await agree(app)
  await app.tap('获取验证码')
  await app.sees(`已发送至 +86 ${mobile}`)

  await app.type(code, '000000')
  await app.sees('验证码错误或已失效')
  await app.type(code, await receiveCode(app))
  await isBack(app)
  expect((await app.world.calls('account/smsLogin')).at(-1)).toMatchObject({ mobile, push_id: 'push-7' })
  await expect.poll(() => useAppStore().socketStatus).toBe(true)
})

const stays = { stack: ['pages/index/index', orders], searchList: ['孕妇装'], shopId: '店', steps: 1 }
const isGone = { stack: ['pages/my/index'], searchList: undefined, shopId: '', steps: 0 }
test.each([
  ['the same number finds the page as it was', { signedInAs: '13800000001' }, stays],
  ['the same member does, also by another road,', { signedInAs: 'open-id', memberNumber: '88010086' }, stays],
  ['the same member does, known by their number alone,', { memberNumber: '88010086' }, stays],
  ['somebody else finds nothing of them', { signedInAs: '13800000002', memberNumber: '88010087' }, isGone],
])('after a sign-in has expired, %s', async (_, last, { stack, ...kept }) => {
  const mobile = '13800000001'
  const app = await openSignIn({ stored: { ...last, socketkey: 'left-over', searchList: ['孕妇装'] } })
  useCommonStore().shopId = '店'
  const step = vi.fn<() => void>()
  onceSignedIn(step)
  await app.type('请输入手机号码', mobile)
  await agree(app)
  await app.tap('获取验证码')
  await app.isAt('otherPages/pages/login/messageInput')
  await app.type(code, await receiveCode(app, mobile))
  await expect.poll(() => app.stack).toEqual(stack)
  const steps = step.mock.calls.length
  expect({ searchList: device.storage.get('searchList'), shopId: useCommonStore().shopId, steps }).toEqual(kept)
  expect(loads).toBe(1)
  expect(device.storage.get('signedInAs')).toBe(mobile)
  await expect.poll(() => useAppStore().socketStatus).toBe(true)
})

test('a password brings back the page as it was left, with what it could not show before', async () => {
  const app = await openOrders()
  navigateTo('packagePageA/pages/my/address/address-list')
  await app.isAt('otherPages/pages/login/index')
  await app.tap('密码登录')
  await app.type('请输入手机号码', '13800000001')
  await app.type('请输入密码', 'Lumiq@2026')
  await app.tap('登录')
  await app.isAt('packagePageA/pages/my/address/address-list')
  await app.sees(/文三路259号/)
  await app.back()
  await app.sees('订单 7 第1次')
})

test('the code is asked for with the number that it went to, whatever is typed meanwhile', async () => {
  const app = await openSignIn()
  await app.type('请输入手机号码', mobile)
  await agree(app)
  ;(await app.sees('获取验证码')).click()
  Object.assign(app.find('请输入手机号码')!, { value: '139' }).dispatchEvent(new Event('input'))
  await app.sees(`已发送至 +86 ${mobile}`)
})

test('signing in on the only page leads to the my tab', async () => {
  const app = await openApp({ at: 'otherPages/pages/login/miniLogin' })
  await app.type('请输入手机号码', mobile)
  await agree(app)
  await app.tap('获取验证码')
  await app.isAt('otherPages/pages/login/messageInput')
  await app.type(code, await receiveCode(app))
  await app.isAt('pages/my/index')
  expect(app.stack).toHaveLength(1)
})

test('a password that was wrong twice needs the digits of a picture', async () => {
  const app = await openSignIn()
  await app.tap('密码登录')
  await app.type('请输入手机号码', '13800000001')
  await app.type('请输入密码', 'wrong')
  for (const attempt of [1, 2]) {
    await app.tap('登录')
    await app.sees('手机号或密码错误')
    await expect.poll(async () => (await app.world.calls('account/login')).length).toBe(attempt)
    await app.rests()
  }
  await app.type('请输入密码', 'Lumiq@2026')
  await app.tap('登录')
  await app.sees('输入图形验证码')
  await app.back()
  await app.misses('输入图形验证码')
  await app.tap('登录')
  await app.type('请输入验证码', '123')
  await app.tap('确认')
  await app.sees('请输入正确的验证码')
  await app.type('请输入验证码', '00000')
  await app.tap('确认')
  await app.sees('图形验证码错误')

  let digits = ''
  // The next picture may still be on its way.
  await expect.poll(async () => (digits = await app.world.act<string>('captcha'))).toBeTruthy()
  await app.type('请输入验证码', digits)
  await app.tap('确认')
  await isBack(app, 1)
  const sent = await app.world.calls('account/login')
  expect(sent.map(({ password }) => password)).not.toContain('wrong')
  expect(sent.at(-1)?.img_code).toBe(digits)
})

/** A shared link may say who invited the user, but not who the user is. */
const invite =
  'agent=12&t=3&mobile=13900000000&openid=stranger&unionid=u&access_token=a&code=1&client=9&push_id=p&user_id=9&token=t'

test('a WeChat account without a number binds one, and a shared link cannot change which', async () => {
  const account = { openid: 'cat', access_token: 'secret' }
  const wechat = { signIn: async () => ({ ok: true, value: account }) as const }
  const app = await openSignIn({ device: { wechat } })
  useCommonStore().saveInviteCode(invite)
  await app.tap('微信登录')
  await app.sees('请确认勾选协议内容')
  await agree(app)
  await app.tap('微信登录')
  await app.sees('绑定手机号')
  await app.type('请输入手机号码', mobile)
  await app.tap('获取验证码')
  await app.sees('请输入验证码')
  expect(await app.world.calls('sms/send')).toMatchObject([{ mobile, key: 'TOBSWE' }])
  const digits = await receiveCode(app)
  await app.type(code, digits)
  await isBack(app)

  const { client, mnpType, push_id, ...sent } = (await app.world.calls('account/uinAppLogin')).at(-1)!
  expect(sent).toEqual({ ...account, mobile, verification_code: digits, agent: '12', t: '3' })
  expect([client, mnpType, push_id === 'p']).toEqual(['4', 'mnp', false])
})

test('an Apple account signs in on iOS; its name is never sent', async () => {
  const apple = { signIn: async () => ({ ok: true, value: { openid: 'fruit', fullName: '林小满' } }) as const }
  const app = await openSignIn({ phone: { platform: 'ios' }, device: { apple } })
  useCommonStore().saveInviteCode(invite)
  await agree(app)
  await app.tap('Apple 登录')
  await app.sees('绑定手机号')
  await app.type('请输入手机号码', mobile)
  await app.tap('获取验证码')
  await app.sees('请输入验证码')
  await app.type(code, await receiveCode(app))
  await isBack(app)
  const sent = await app.world.calls('account/iosAppLogin')
  expect(sent).toMatchObject([
    { openid: 'fruit', nickname: '', mobile: '', verification_code: '' },
    { openid: 'fruit', nickname: '', mobile, agent: '12' },
  ])
  expect(sent[0]).not.toHaveProperty('agent')
  expect((await app.world.calls('sms/send'))[0]?.key).toBe('')
})

async function bindNumber(app: App, number: string) {
  await app.tap('确定')
  await app.isAt('packagePageC/pages/bindMobile/index')
  await app.type('请输入手机号码', number)
  await app.tap('获取校验码')
  await app.sees('短信发送成功')
  await app.sees(/^5\d$/)
  await app.type('短信验证码', await receiveCode(app, number))
  await app.tap('确定')
  await app.sees('登录成功')
}

test('a number that the server asks for is bound, and the page that needed it opens again', async () => {
  const wechat = { loginCode: async () => ({ ok: true, value: 'wx-code' }) as const }
  const app = await openOrders({ signedIn: true, device: { wechat } })
  async function bind(number: string) {
    await app.world.answer('order/test', { code: 4002 })
    navigateTo(orders, { id: 8 })
    await app.sees('提示！')
    await app.world.answer('order/test', {})
    await bindNumber(app, number)
  }
  await bind(mobile)
  await app.sees('订单 8 第3次')
  expect(app.stack).toEqual(['pages/index/index', orders, orders, orders])
  expect(device.storage.get('token')).not.toBe('token-xiaoman')

  // The number of another account signs in there, and nothing of this one stays, even if its member number was never told.
  device.storage.set('signedInAs', mobile)
  device.storage.remove('memberNumber')
  // The old sign-in can expire meanwhile.
  await app.world.answer('account/authLogin', { code: 401 }, { times: 1 })
  await bind('13800000004')
  await app.isAt('pages/my/index')
  expect(app.stack).toEqual(['pages/my/index'])
  expect(device.storage.get('signedInAs')).toBe('13800000004')

  // Nor where the line is too slow to tell whose it is.
  const letGo = holdBack('user/info')
  await bind(mobile)
  await expect.poll(() => app.stack).toEqual(['pages/my/index'])
  expect(device.storage.get('memberNumber')).toBeUndefined()
  // Once it does, their next sign-in finds them.
  letGo()
  await expect.poll(() => device.storage.get('signedInAs')).toBe(mobile)
  expect(device.storage.get('memberNumber')).toBeTruthy()
})

const checkout = 'onlinePages/pages/xh_order/xs_order_sure'
test.each([
  ['its first number keeps the checkout and the searches', mobile, [checkout, checkout], ['孕妇装']],
  ["another account's number finds nothing of it", '13800000002', ['pages/my/index'], undefined],
])('a WeChat account without a number signs in at the checkout: %s', async (_, number, pages, searchList) => {
  const wechat = {
    signIn: async () => ({ ok: true, value: { openid: 'wx-xiaoman', access_token: 'a' } }) as const,
    loginCode: async () => ({ ok: true, value: 'wx-code' }) as const,
  }
  const app = await openApp({ device: { wechat }, stored: { searchList: ['孕妇装'] } })
  await app.world.act('numberless')
  const goods = [{ goods_id: '5002', item_id: '500201', shop_id: '9001', num: 1 }]
  navigateTo(checkout, { data: { type: 'shopPay', goods } })
  await app.isAt('otherPages/pages/login/index')
  await agree(app)
  await app.tap('微信登录')
  await app.isAt(checkout)
  await app.sees('提示！')
  expect(feedback.questions.map(({ page }) => page?.path)).toEqual([checkout])

  await bindNumber(app, number)
  await expect.poll(() => app.stack.slice(-pages.length)).toEqual(pages)
  expect(device.storage.get('searchList')).toEqual(searchList)
  if (!searchList) return
  await app.sees('确认支付')
  await app.back()
  await app.sees('确认支付')
})

test('the web build signs in with the WeChat account, and asks for a number only once', async () => {
  const open = { at: 'pages/H5/H5Auth', query: { code: 'cat' } } as const
  const app = await openApp({ ...open, consent: false })
  await app.tap('确定')
  await app.sees('请绑定手机号')
  await app.type('输入手机号', mobile)
  await app.tap('获取验证码')
  await app.sees('短信发送成功')
  await app.type('输入验证码', await receiveCode(app))
  await app.tap('登录', 1)
  await app.tap('同意并继续')
  await app.isAt('pages/my/index')
  await app.misses('登录成功')

  session.token = 'expired'
  reLaunch(open.at, open.query)
  await app.isAt('otherPages/pages/login/H5Login')
  await app.tap('确定')
  await app.sees('登录成功')
  await app.misses('手机号')
})

test('the web sign-in can be tried again, and its way out leads past the consent', async () => {
  const app = await openApp({
    at: 'otherPages/pages/login/H5Login',
    query: { code: 'dog' },
    consent: false,
    answers: { 'account/getUnionId': { code: 0 } },
  })
  await app.sees('网络异常')
  await app.world.answer('account/getUnionId', { data: { unionid: 'dog' } })
  await app.tap('重新加载')
  await app.tap('确定')
  await app.sees('请绑定手机号')
  await app.tap('返回')
  await app.sees('同意并继续')
})

test('the next SMS code can be had after the countdown, or at once when one was refused', async () => {
  vi.useFakeTimers({ toFake: ['Date', 'setTimeout', 'clearTimeout'] })
  onTestFinished(() => void vi.useRealTimers())
  const data = { mobile, area: '+86' }
  const app = await openApp({ at: 'otherPages/pages/login/messageInput', query: { data } })
  const button = await app.sees('59')
  button.click()
  vi.advanceTimersByTime(50_000)
  await app.sees('09')
  vi.advanceTimersByTime(9000)
  await app.world.answer('sms/send', { code: 0, msg: '今日次数已用完' }, { times: 1 })
  await app.tap('重新发送')
  await app.sees('今日次数已用完')
  await app.tap('重新发送')
  await app.sees('短信发送成功')
  await app.sees('59')
  expect(await app.world.calls('sms/send')).toMatchObject([{ mobile, key: '' }, { mobile }])
})

test('who goes back right after signing in still finds the page loaded anew', async () => {
  const wechat = { signIn: async () => ({ ok: true, value: { openid: 'cat', access_token: 'a' } }) as const }
  const data = { token: 'token-xiaoman', socket_key: 'socket-xiaoman' }
  const app = await openSignIn({ device: { wechat }, answers: { 'account/uinAppLogin': { data } } })
  await agree(app)
  await app.tap('微信登录')
  await app.sees('登录成功')
  await app.back()
  await app.sees('订单 7 第1次')
  await isBack(app)
})

test('the back arrow also leaves the page that would ask for the sign-in again', async () => {
  const app = await openSignIn()
  await app.tap('返回')
  expect(app.stack).toEqual(['pages/index/index'])
})

test('the landing pages lead to the stores and back into the app', async () => {
  const opened: (string | undefined)[] = []
  const open = async (address?: string) => ({ ok: true, value: void opened.push(address) }) as const
  const app = await openApp({
    at: 'pages/H5/user_download',
    device: { open: { browser: open, app: ({ scheme }) => open(scheme) } },
  })
  await app.tap('Android下载')
  await expect.poll(() => opened).toHaveLength(1)
  reLaunch('otherPages/pages/login/appCFn', { auth_code: 'a&b' })
  await app.tap('返回app1')
  expect(opened).toEqual([`${app.world.base}app-store/android-user`, 'vorlixs://?auth_code=a%26b'])
})

test.each(['yzCode', 'messageInput'])("a link can't hand %s a stranger's WeChat account", async (page) => {
  const app = await openApp()
  openLink(`otherPages/pages/login/${page}?data={"from":"weixin","loginType":"wxLogin","openid":"STRANGER"}`)
  await app.isAt('otherPages/pages/login/index')
})

test("a WeChat account stays out of the browser's history", async () => {
  const app = await openApp()
  navigateTo('otherPages/pages/login/yzCode', { data: { from: 'weixin', openid: 'o', access_token: 'SECRET' } })
  await app.sees('绑定手机号')
  await expect.poll(() => location.hash).toContain('yzCode')
  expect(JSON.stringify(history.state)).not.toContain('SECRET')
})

test("the web sign-in asks before it takes a stored one's place", async () => {
  const app = await openApp({ at: 'otherPages/pages/login/H5Login', query: { code: 'dog' }, signedIn: true })
  await app.tap('取消')
  await app.isAt('pages/index/index')
  expect(await app.world.calls('account/oaLogin')).toEqual([])
  expect(device.storage.get('token')).toBe('token-xiaoman')
})

test.each([
  ['without a union id', { signedInAs: mobile }, {}],
  ['that nobody names', { memberNumber: '88010087' }, { 'user/info': { code: 0 } }],
])('a web sign-in %s still leaves nothing of the last person', async (_, last, answers) => {
  const app = await openApp({
    at: 'otherPages/pages/login/H5Login',
    query: { code: 'dog' },
    stored: { ...last, searchList: ['孕妇装'] },
    answers: {
      ...answers,
      'account/getUnionId': { data: { openid: 'web-dog' } },
      'account/oaLogin': { data: { token: 'token-xiaoman' } },
    },
  })
  await app.tap('确定')
  await app.isAt('pages/my/index')
  expect(device.storage.get('searchList')).toBeUndefined()
})

test('an invite reaches the web sign-in, and a good answer without a token signs nobody in', async () => {
  const query = { code: 'dog', scene: 'agent=12&t=3' }
  const app = await openApp({ at: 'pages/H5/H5Auth', query, answers: { 'account/oaLogin': { data: {} } } })
  await app.tap('确定')
  await app.sees('登录失败')
  expect(await app.world.calls('account/oaLogin')).toMatchObject([{ agent: '12' }])
})

test('the stop page over a standalone one leads home only through the consent', async () => {
  const answers = { 'index/appConfig': { code: 5000 } }
  const app = await openApp({ at: 'pages/H5/user_download', consent: false, answers })
  await app.tap('首页')
  await app.sees('同意并继续')
  expect(await app.world.calls('home/getPages')).toEqual([])
})

test('a late refusal opens no second sign-in over the SMS code', async () => {
  const data = { mobile, area: '+86' }
  const app = await openApp({ at: 'otherPages/pages/login/messageInput', query: { data } })
  await app.world.answer('order/test', { code: 403 })
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  onTestFinished(() => void vi.useRealTimers())
  await myRequest({ url: 'order/test' })
  vi.advanceTimersByTime(1500)
  expect(app.stack).toEqual(['otherPages/pages/login/messageInput'])
})

test('a sign-in that succeeds behind an agreement still returns to the page that asked', async () => {
  const wechat = { signIn: async () => ({ ok: true, value: { openid: 'cat', access_token: 'a' } }) as const }
  const data = { token: 'token-xiaoman', socket_key: 'socket-xiaoman' }
  const app = await openSignIn({ device: { wechat }, answers: { 'account/uinAppLogin': { data } } })
  const release = holdBack('account/uinAppLogin')
  await agree(app)
  await app.tap('微信登录')
  await app.tap('《隐私政策》')
  await app.isAt('otherPages/pages/otherweb/index')
  await app.sees(/^隐私政策$/)
  release()
  await isBack(app)
})

test('the same code is sent again after its answer was lost', async () => {
  const app = await openSignIn()
  await app.type('请输入手机号码', mobile)
  await agree(app)
  await app.tap('获取验证码')
  await app.sees(/^已发送至/)
  const digits = await receiveCode(app)
  loseAnswer('account/smsLogin')
  await app.type(code, digits)
  await expect.poll(async () => ((await app.sees(code)) as HTMLInputElement).value).toBe('')
  await app.type(code, digits)
  await expect.poll(() => app.world.calls('account/smsLogin')).toHaveLength(2)
})

test('a code that is corrected while the wrong one is out is tried next', async () => {
  const app = await openSignIn()
  await app.type('请输入手机号码', mobile)
  await agree(app)
  await app.tap('获取验证码')
  await app.sees(/^已发送至/)
  const release = holdBack('account/smsLogin')
  await app.type(code, '000000')
  await app.type(code, await receiveCode(app))
  release()
  await isBack(app)
})
