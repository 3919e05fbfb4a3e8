import { expect, test, vi } from 'vitest'
import { openApp } from '../../../tests/app'
import { holdBack } from '../../../tests/holdBack'
import { device } from '../../device'
import { readAnew, reLaunch, setInFront } from '../../engine/stack'
import { notTheApi } from '../../platform/request'
import { session } from '../../platform/session'
import { useUserStore } from '../../domain/user/user'
import { jumpFxApplet } from './leader'

const Elsewhere = () => '别的页面'
const claimed = 'page_other/pages/get_coupon/sucess'
const bind = 'packagePageB/pages/easyCard/bindCard/index'
const authentication = 'otherPages/pages/setting/realAuthentication'

type Opening = NonNullable<Parameters<typeof openApp>[0]>
const openMy = (opening: Opening = {}) =>
  openApp({
    at: 'pages/my/index',
    signedIn: true,
    pages: { [claimed]: Elsewhere, [bind]: Elsewhere, [authentication]: Elsewhere },
    ...opening,
  })

/** The user looks at another app for a moment. */
function comeBack() {
  setInFront(false)
  setInFront(true)
}

test('the tab fills on signing in and is clean once the sign-in has ended', async () => {
  const app = await openMy({ signedIn: false })
  await app.sees('请登录/注册您的账号')
  await app.sees('￥0')
  expect((await app.world.record()).calls.map(({ name }) => name)).toEqual([])

  await app.tap('点击登录')
  await app.type('请输入手机号码', '13800000001')
  await app.sees(/^未注册手机号/).then((agreement) => agreement.click())
  await app.tap('获取验证码')
  await app.sees(/^已发送至/)
  await app.type('验证码', await app.world.act<string>('smsCode', { mobile: '13800000001' }))
  await app.isAt('pages/my/index')
  await app.sees('小满')
  for (const text of ['会员ID：88010086', '￥1286.50', '3620', '待收货 2', '待入住 1', '广告']) await app.sees(text)
  await app.tap('复制')
  await app.sees('复制会员号成功')

  await app.world.act('signOut')
  comeBack()
  await app.sees('点击登录')
  await app.sees('￥0')
  for (const text of ['小满', '待收货 2', '待入住 1', '广告']) expect(app.find(text), text).toBeUndefined()
  expect(useUserStore().user).toBeUndefined()
})

test('an answer that comes after the sign-in has ended is nobody’s', async () => {
  const app = await openMy()
  await app.sees('待收货 2')
  const asked = (await app.world.calls('user/center')).length
  await app.world.override('user/center', { delay: 300, times: 1 })
  comeBack()
  await expect.poll(async () => (await app.world.calls('user/center')).length).toBe(asked + 1)
  session.token = ''
  reLaunch('pages/my/index')
  await app.sees('点击登录')
  await new Promise((resolve) => setTimeout(resolve, 400))
  expect(useUserStore().user).toBeUndefined()
})

test('what the server leaves out leaves the tab standing', async () => {
  const answers = {
    'card/checkCardCashInactivateData': { data: [{ key: 8, card_amount: 200, ShopTable: null }] },
    'order/orderstat': { data: [null, { name: '待付款', num: 2 }] },
    useradv: { data: [null] },
  }
  const app = await openMy({ answers })
  for (const text of ['￥200', '待付款 2', '小满']) await app.sees(text)
})

test('a sign-in made elsewhere counts before the server has confirmed it', async () => {
  const app = await openMy({ signedIn: false })
  await app.sees('点击登录')
  session.token = 'token-xiaoman'
  await app.world.set({ down: true })
  comeBack()
  await app.misses('点击登录')
})

test('a gateway’s page neither offers a sign-in nor says that the cards are empty', async () => {
  const app = await openMy({ answers: { 'user/checkToken': { code: notTheApi } } })
  await expect.poll(() => app.world.calls('user/checkToken')).toHaveLength(1)
  await app.sees('重新加载')
  for (const text of ['点击登录', '￥0']) expect(app.find(text), text).toBeUndefined()
  expect(document.querySelector('.waits'), 'the adverts aren’t on their way').toBeNull()
  await app.world.override('user/checkToken', { times: 0 })
  await app.tap('重新加载')
  await app.sees('￥1286.50')
})

test('a claim whose answer is lost is not offered again', async () => {
  const app = await openMy()
  await app.sees('小满')
  await app.world.act('issueWelfareCard', { amount: '200' })
  comeBack()
  await app.sees('￥200')
  const { http } = device
  vi.spyOn(device, 'http').mockImplementation(async (request) => {
    const outcome = await http(request)
    return request.url.endsWith('card/cardCashInactivate') ? { ok: false, reason: 'failed' } : outcome
  })
  await app.tap('领取')
  await app.sees('￥1486.50')
  await app.misses('领取')
})

test('the most urgent state of the orders is the badge', async () => {
  const app = await openMy()
  await app.sees('待收货 2')
  const cases: [counts: Record<string, number | string>, badge?: string][] = [
    [{ 待付款: 2, 待收货: 1, 待发货: 4 }, '待收货 1'],
    [{ 待评价: 7, '退款/售后': '3', 待收货: 0 }, '退款/售后 3'],
    [{ 已取消: 5, 待付款: 0 }],
    [{ 待使用: 1 }, '待使用 1'],
    [{}],
  ]
  for (const [counts, badge] of cases) {
    await app.world.answer('order/orderstat', { data: Object.entries(counts).map(([name, num]) => ({ name, num })) })
    comeBack()
    if (badge) await app.sees(badge)
    else await app.misses(/^(待[^入]|退款).* \d/)
  }
})

test('one popup at a time: a card to claim, a card to bind, an ad', async () => {
  const app = await openMy()
  // The first showing has been through all three.
  await expect.poll(() => app.world.calls('home/adWindow')).toHaveLength(1)
  await app.world.act('issueWelfareCard', { amount: '200' })
  await app.world.act('easyCard', { status: '1' })
  await app.world.act('ad', { kind: 'picture' })
  const asked = { cards: await app.world.calls('EasyCard/checkCard'), ads: await app.world.calls('home/adWindow') }

  comeBack()
  await app.sees('￥200')
  const claim = await app.sees('领取')
  claim.click()
  claim.click()
  await app.isAt(claimed)
  expect(app.query).toEqual({ card_number: expect.any(String), user_card_no: expect.any(String) })
  expect(await app.world.calls('card/cardCashInactivate')).toHaveLength(1)
  expect(await app.world.calls('EasyCard/checkCard')).toEqual(asked.cards)

  await app.back()
  await app.sees('￥1486.50')
  await app.sees('去绑定')
  await app.world.act('issueWelfareCard')
  comeBack()
  await app.misses('去绑定')
  await app.tap('领取')
  await app.isAt(claimed)

  await app.back()
  await app.tap('去绑定')
  await app.isAt(bind)
  expect(app.query).toMatchObject({ cardInfo: { status: 1, employee_name: '林小满' } })
  expect(await app.world.calls('home/adWindow')).toEqual(asked.ads)

  await app.world.act('easyCard', { status: '2' })
  await app.back()
  await app.misses('去绑定')
  expect(await app.world.calls('home/adWindow')).toEqual(asked.ads)

  await app.world.act('easyCard', { status: '0' })
  comeBack()
  await app.tap('关闭')

  // A late answer opens none over whoever is using the tab, but closes one that is over.
  await app.world.act('issueWelfareCard')
  readAnew()
  await app.sees('您有1张福利券待领取')
  await app.misses(/^领取$/)
  comeBack()
  await app.sees(/^领取$/)
  await app.world.answer('card/checkCardCashInactivateData', { data: [] })
  readAnew()
  await app.misses('领取')
  expect(await app.world.calls('home/adWindow')).toHaveLength(asked.ads.length + 1)
})

test('a failed claim leads to what it needs, once that is known', async () => {
  const app = await openMy()
  await app.sees('小满')
  await app.world.act('account', { is_certification: '0', is_activate: '0' })
  await app.world.act('issueWelfareCard')
  await app.world.act('issueWelfareCard')
  comeBack()
  await app.sees('福利卡')
  await app.tap('领取')
  await app.isAt(authentication)
  expect(app.query).toEqual({ data: { cardImg: '选填', is_activate: true } })

  await app.back()
  await app.tap('关闭')
  await app.tap('您有2张福利券待领取')
  await app.isAt('page_other/pages/get_coupon/list')
  expect(app.query).toEqual({ is_certification: '0', is_activate: '0' })
})

test('the group-leader programme opens where the user stands in it', async () => {
  const launch = vi.fn(async () => ({ ok: true, value: '' }) as const)
  const device = { wechat: { launchMiniProgram: launch } }
  const guest = await openMy({ signedIn: false, device })
  await guest.tap('团长分销')
  await guest.isAt('otherPages/pages/login/index')

  const refused = { distribution_member: '2', distribution_denial_reason: '资料不完整' }
  const app = await openMy({ device, answers: { 'user/info': { data: { is_certification: 0, ...refused } } } })
  await app.sees('小满')
  await app.tap('团长分销')
  await app.tap('申请成为团长')
  const opened = (path: string) => ({ id: 'gh_leader', path, type: 0 })
  await expect.poll(() => launch.mock.calls).toEqual([[opened('/pages/apply/joinResult?msg=资料不完整')]])
  await app.tap('团长分销')
  await app.tap('去认证')
  await app.isAt(authentication)
  expect(app.query).toEqual({ data: { cardImg: '选填' } })

  const others = [
    [-1, '/pages/apply/applyJoin?msg=请耐心等待平台审核'],
    ['0', '/pages/apply/joinResult?msg=请耐心等待平台审核'],
    [1, '/pages/sales/square'],
    ['', ''],
  ] as const
  for (const [distribution_member, path] of others) {
    await jumpFxApplet({ is_certification: '1', distribution_member, distribution_denial_reason: '' })
    expect(launch).toHaveBeenLastCalledWith(opened(path))
  }
})

test('adverts that come late move no tool from under a finger, and where none come their room closes unseen', async () => {
  for (const data of [undefined, []]) {
    const app = await openMy(data && { answers: { useradv: { data } } })
    const advertsCome = holdBack('useradv')
    const tool = await app.sees('收货地址')
    await advertsCome.asked
    // Long enough to aim at it.
    await new Promise((next) => setTimeout(next, 600))
    const place = () => Math.round(tool.getBoundingClientRect().top)
    const aimedAt = place()
    advertsCome()
    await app.rests()
    if (!data) await app.sees('广告')
    expect(place()).toBe(aimedAt)
    comeBack()
    if (data) await expect.poll(place).toBeLessThan(aimedAt)
  }
})

test('the room of adverts that don’t come closes, too, while another page is open', async () => {
  const app = await openMy({ answers: { useradv: { data: [] } } })
  const noneCome = holdBack('useradv')
  await app.sees('收货地址')
  await noneCome.asked
  await new Promise((next) => setTimeout(next, 600))
  await app.tap('收货地址')
  await app.isAt('packagePageA/pages/my/address/address-list')
  noneCome()
  await expect.poll(() => document.querySelector('.reserved')!.getBoundingClientRect().height).toBe(0)
})

test('an advert tells the mini program who comes', async () => {
  const launch = vi.fn(async () => ({ ok: true, value: '' }) as const)
  const answers = {
    useradv: {
      data: [
        {
          image: 'data:image/svg+xml,<svg xmlns="http://www.w3.org/2000/svg"/>',
          link: '/pages/recharge/index?scene=my',
        },
      ],
    },
  }
  const app = await openMy({ device: { wechat: { launchMiniProgram: launch } }, answers })
  await app.sees('小满')
  await app.tap('广告')
  expect(launch).toHaveBeenCalledWith({
    id: 'gh_lumiq',
    path: '/pages/recharge/index?scene=my&from=miniProgram&userId=10086',
    type: 0,
  })
})

test('the platform’s service opens where there is one', async () => {
  const app = await openMy({ answers: { 'shop/getShopCustomerService': { data: { is_kefu: 0 } } } })
  await app.tap('平台客服')
  await app.sees('当前没有平台客服')
  await app.world.answer('shop/getShopCustomerService', { data: { is_kefu: 1, kefu_url: 'https://chat.example.com' } })
  await app.tap('平台客服')
  await app.isAt('otherPages/pages/chat/transfer_kefu')
  expect(app.query).toEqual({ data: { shop_id: '0' } })
})

test('a picture that did not arrive comes with the connection', async () => {
  const app = await openMy()
  await app.sees('扫一扫')
  const icon = () => document.querySelector('img[src*=appScan]')
  const failed = icon()!
  failed.dispatchEvent(new Event('error'))
  await app.rests()
  expect(icon()).toBe(failed)
  dispatchEvent(new Event('online'))
  await expect.poll(icon).not.toBe(failed)
  await expect.poll(icon).toBeTruthy()
})
