import { expect, test } from 'vitest'
import { openApp } from '../../tests/app'
import { device } from '../device'
import { navigateTo } from '../engine/stack'
import { feedback } from '../ui/feedback'
import { myRequest } from './request'
import { endWaitForSignIn, session } from './session'

const signInPage = 'otherPages/pages/login/index'
const listPage = 'onlinePages/pages/order/order-list'

test('an expired sign-in ends, and one sign-in page opens', async () => {
  const app = await openApp({ signedIn: true, answers: { 'some/list': { code: 401 } } })
  const answers = await Promise.all([myRequest({ url: 'some/list' }), myRequest({ url: 'some/list' })])
  const expired = { code: 401, msg: '登录过期请重新登录' }
  expect(answers).toEqual([expired, expired])
  expect(session.token).toBe('')
  await app.isAt(signInPage)
  // Over it only the SMS code and the agreements open.
  navigateTo(signInPage)
  navigateTo(listPage)
  expect(app.stack).toEqual(['pages/index/index', signInPage])
  navigateTo('otherPages/pages/otherweb/index', { url: '' })
  expect(app.stack).toHaveLength(3)
})

test('after an expired sign-in guests see what they may, and members theirs', async () => {
  const query = { id: '5002' }
  const app = await openApp({ at: 'onlinePages/pages/velmoraShop/detail', query, stored: { token: 'expired' } })
  await app.isAt(signInPage)
  await app.back()
  await app.sees('临海涌泉蜜桔 9斤整箱')
  const tokens = async () => {
    const { calls } = await app.world.record()
    return calls.filter(({ name }) => name === 'vorlix/goods/goodsDetails').map(({ headers }) => headers.token)
  }
  expect(await tokens()).toEqual(['expired', undefined])
  session.token = 'token-xiaoman'
  endWaitForSignIn()
  await expect.poll(tokens).toEqual(['expired', undefined, 'token-xiaoman'])
})

test('what guests are refused, too, opens no second sign-in page, however late', async () => {
  const points = 'packagePageA/pages/my/integral/integral-special'
  const app = await openApp({ at: points, stored: { token: 'expired' } })
  const { http } = device
  const { promise: later, resolve: answer } = Promise.withResolvers<void>()
  device.http = async (request) => {
    if (!request.headers?.token) await later
    return http(request)
  }
  await app.isAt(signInPage)
  await app.back()
  answer()
  await app.sees('请先登录')
  await new Promise((resolve) => setTimeout(resolve, 1600))
  expect(app.path).toBe(points)
})

test('an answer to another token signs nobody out', async () => {
  // The home page's own requests would have something to say to an unknown token.
  const app = await openApp({ signedIn: true, pages: { 'pages/index/index': () => null } })
  await app.world.answer('some/list', { code: 403 }, { delay: 100 })
  const late = myRequest({ url: 'some/list' })
  await expect.poll(() => app.world.calls('some/list')).toHaveLength(1)
  session.token = 'token-new'
  expect(await late).toEqual({ code: 403, msg: '请先登录' })
  await myRequest({ url: 'some/list', header: { token: 'token-other' } })
  await new Promise((resolve) => setTimeout(resolve, 1600))
  expect(session.token).toBe('token-new')
  expect(app.path).toBe('pages/index/index')
})

test('a page that needs a mobile number asks for it once', async () => {
  const needed = { code: 4002, msg: '请绑定手机号' }
  const app = await openApp({ signedIn: true, answers: { 'some/list': needed }, pages: { [listPage]: () => null } })
  await app.world.answer('some/slow', needed, { delay: 500 })
  const ask = () => Promise.all([myRequest({ url: 'some/list' }), myRequest({ url: 'some/list' })])
  navigateTo(listPage)
  const late = myRequest({ url: 'some/slow' })
  expect((await ask())[0]).toMatchObject(needed)
  await app.tap('取消')
  await app.misses('提示！')
  expect(app.stack).toEqual(['pages/index/index'])
  await late
  expect(feedback.questions).toEqual([])

  navigateTo(listPage)
  await ask()
  await app.tap('确定')
  await app.isAt('packagePageC/pages/bindMobile/index')
  expect(app.stack).toHaveLength(3)
})

test('a stopped service takes the place of the page, once', async () => {
  const notice = `data:image/svg+xml,${encodeURIComponent('<svg xmlns="http://www.w3.org/2000/svg" width="9" height="9"/>')}`
  const app = await openApp({
    answers: { 'some/list': { code: 5000, msg: notice } },
    pages: { [listPage]: () => null },
  })
  navigateTo(listPage)
  expect(await myRequest({ url: 'some/list' })).toEqual({ code: 5000 })
  expect(await myRequest({ url: 'some/list' })).toEqual({ code: 5000 })
  expect(app.stack).toEqual(['pages/index/index', 'packagePageC/pages/statusCodePage/stropPayPage'])
  expect(((await app.sees('服务暂停')) as HTMLImageElement).src).toBe(notice)
})
