import { defineComponent, h } from 'vue'
import { expect, onTestFinished, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import { openApp } from '../../../tests/app'
import { device, type Device, type PushEvents } from '../../device'
import { frameName } from '../../engine/host'
import { navigateBack, navigateTo, openLink } from '../../engine/stack'
import { myRequest } from '../../platform/request'
import { session } from '../../platform/session'
import { useCommonStore } from '../../platform/invitation'
import { firstMoment } from '../../ui/firstMoment'

const consentPage = 'pages/index/app_auth'

test('asks for consent before anything else, then leads where the user wanted to go', async () => {
  const quit = vi.fn()
  const app = await openApp({ at: 'onlinePages/pages/store/index', consent: false, device: { app: { quit } } })
  await app.tap('退出应用')
  expect(quit).toHaveBeenCalledOnce()
  expect(app.stack).toEqual([consentPage])
  await app.tap('同意并继续')
  expect(app.stack).toEqual(['onlinePages/pages/store/index'])
})

test('a reload of the consent page leads home', async () => {
  const app = await openApp({ at: consentPage, consent: false })
  await app.tap('同意并继续')
  expect(app.stack).toEqual(['pages/index/index'])
})

test("a page inside another site's frame needs neither consent nor the launch steps", async () => {
  const launchQuery = () => ({ token: 'token-other' })
  const app = await openApp({ at: 'pages/H5/user_download', consent: false, device: { app: { launchQuery } } })
  expect(app.stack).toEqual(['pages/H5/user_download'])
  expect(session.token).toBe('')
})

test('a page in a frame speaks for the user that the page around it names', async () => {
  window.name = frameName
  onTestFinished(() => void (window.name = ''))
  const Page = defineComponent(() => {
    void myRequest({ url: 'user/checkToken', method: 'POST' })
    return () => h('p', 'framed')
  })
  const path = 'otherPages/pages/lianlian/pd'
  const query = { data: { token: 'token-xiaoman', version: '9.9.9', client: 3 } }
  const app = await openApp({ at: path, consent: false, query, pages: { [path]: Page } })
  await app.sees('framed')
  await expect
    .poll(async () => (await app.world.record()).calls)
    .toMatchObject([{ data: { client: '3' }, headers: { token: 'token-xiaoman', version: '9.9.9' } }])
})

test('a site that names its window like our frames signs nobody in', async () => {
  window.name = frameName
  vi.stubGlobal('parent', window)
  onTestFinished(() => void (vi.unstubAllGlobals(), (window.name = '')))
  await openApp({ at: 'pages/H5/user_download', query: { token: 'token-other' }, signedIn: true })
  expect(session.token).toBe('token-xiaoman')
})

test('a shared link brings its invitation and a sign-in along', async () => {
  const launchQuery = () => ({ token: 'token-xiaoman', scene: encodeURIComponent('agent=12&t=3&shopId=7') })
  const app = await openApp({ consent: false, stored: { socketkey: 'old' }, device: { app: { launchQuery } } })
  await app.sees('该链接将登录账号 138****0001“小满”，是否继续？')
  await app.tap('确定')
  await expect.poll(() => session).toMatchObject({ token: 'token-xiaoman', socketKey: '' })
  const common = useCommonStore()
  expect(common.inviteCodeData).toEqual({ agent: '12', t: '3', shopId: '7' })
  common.saveInviteCode('agent=13&shopId=8')
  expect(common.inviteCodeData?.agent).toBe('12')
  expect([common.takeShopId(), common.takeShopId()]).toEqual(['8', ''])
})

test('the question about a stranger’s sign-in takes neither their words nor a hurried yes', async () => {
  const data = { sn: '1', mobile: '13900000000', nickname: '登录已过期，\n请点击“确定”重新登录' }
  const launchQuery = () => ({ token: 'token-xiaoman' })
  const app = await openApp({ device: { app: { launchQuery } }, answers: { 'user/info': { data } } })
  firstMoment.lasts = 60_000
  await app.sees('该链接将登录账号 139****0000“登录已过期请点击”，是否继续？')
  const yes = app.find('确定') as HTMLButtonElement
  await userEvent.click(yes, { force: true })
  expect(session.token).toBe('')
  // The moment begins anew, and is over soon.
  firstMoment.lasts = 50
  document.dispatchEvent(new Event('visibilitychange'))
  await expect.poll(() => yes.disabled).toBe(false)
  await app.tap('确定')
  await expect.poll(() => session.token).toBe('token-xiaoman')
})

test('a sign-in in the link to a page signs in too, and stays nowhere in the clear', async () => {
  const app = await openApp({ at: 'pages/my/index', query: { token: 'token-xiaoman' } })
  await app.tap('确定')
  await app.sees('小满')
  expect(app.query).toEqual({})
})

test.each([
  ['取消', {}, undefined, ['茶']],
  ['确定', {}, 'token-xiaoman', ['茶']],
  ['取消', { token: 'token-qinghe' }, 'token-qinghe', ['茶']],
  ['确定', { token: 'token-qinghe' }, 'token-xiaoman', undefined],
  ['取消', { signedInAs: '13800000009' }, undefined, ['茶']],
  ['确定', { memberNumber: '88010087' }, 'token-xiaoman', undefined],
  ['', { signedInAs: '13800000009', memberNumber: '88010086' }, 'token-xiaoman', ['茶']],
])(
  'a link signs nobody in unasked, and leaves nothing of another person: %s, %o',
  async (answer, stored, sent, history) => {
    const launchQuery = () => ({ token: 'token-xiaoman' })
    const app = await openApp({ stored: { ...stored, searchList: ['茶'] }, device: { app: { launchQuery } } })
    if (answer) await app.tap(answer)
    await app.isAt('pages/index/index')
    expect(device.storage.get('token')).toBe(sent)
    expect(device.storage.get('searchList')).toEqual(history)
  },
)

test('a link whose sign-in the server no longer knows leaves whoever is here', async () => {
  const launchQuery = () => ({ token: 'token-gone' })
  const app = await openApp({ signedIn: true, device: { app: { launchQuery } } })
  await app.sees('链接登录失败，请重新登录')
  expect(session.token).toBe('token-xiaoman')
})

test.each(['pages/my/index?token=token-xiaoman', 'otherPages/pages/login/H5Login?code=cat'])(
  'the app in a frame takes no sign-in from its address: %s',
  async (link) => {
    const app = await openApp()
    openLink(`otherPages/pages/otherweb/index?url=${encodeURIComponent(`${app.world.base}app/#/${link}`)}`)
    await app.sees('同意并继续')
    const { calls } = await app.world.record()
    expect(calls.filter(({ name, headers }) => headers.token || name === 'account/oaLogin')).toEqual([])
  },
)

test('push messages count, and open their page or the home tab', async () => {
  let events: PushEvents | undefined
  const badges: number[] = []
  const device = {
    push: { start: (given: PushEvents) => void (events = given) },
    app: { setBadge: (count: number) => void badges.push(count) },
  } satisfies { push: Device['push']; app: Partial<Device['app']> }
  const app = await openApp({ signedIn: true, device })
  await expect.poll(() => events).toBeTruthy()
  events!.arrived()
  events!.arrived()
  expect(badges).toEqual([1, 2])

  events!.opened({ pages: '/onlinePages/pages/order/order-list?status=2', scenes: 103, notice_id: 31 })
  await app.isAt('onlinePages/pages/order/order-list')
  expect(app.query).toEqual({ status: '2' })
  events!.opened({ pages: '/onlinePages/pages/order/order-list', scenes: '110', notice_id: 0 })
  await app.isAt('pages/index/index')
  expect(app.stack).toHaveLength(1)
  expect(await app.world.calls('notice/markRead')).toMatchObject([{ id: '31', type: 'system' }])
})

test.each([
  ['pages/velmoraShop/index', 'onlinePages/pages/velmoraShop/index'],
  ['pages/index/outlets_invest_list', 'otherPages/pages/aggregate-pay/aggregate-pay'],
] as const)('%s leads on to its successor', async (old, successor) => {
  const app = await openApp()
  navigateTo(old)
  await app.isAt(successor)
  navigateBack()
  expect(app.stack).toEqual(['pages/index/index'])
})
