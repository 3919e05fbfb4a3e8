import { expect, test } from 'vitest'
import { openApp } from '../../tests/app'
import { holdBack } from '../../tests/holdBack'
import { navigateBack, navigateTo } from '../engine/stack'
import { dataOf, myRequest, NoAnswer } from './request'
import { session } from './session'

test('sends what the platform expects with every request', async () => {
  const app = await openApp({
    signedIn: true,
    phone: { platform: 'ios' },
    answers: { 'some/list': {}, 'some/form': {} },
  })
  await myRequest({ url: 'some/list', data: { shop: { id: 3 }, page_no: 1 } })
  await myRequest({ url: 'some/form', method: 'POST', data: { client: 4 }, header: { token: 'token-other' } })
  await myRequest({ url: 'some/form', method: 'POST', token: true })

  const { calls } = await app.world.record()
  const [list, form, bare] = calls.filter((call) => call.name.startsWith('some/'))
  expect(Object.entries(list!.data)).toEqual([
    ['mnpType', 'mnp'],
    ['shop', '{"id":3}'],
    ['page_no', '1'],
    ['client', '3'],
  ])
  expect(list!.headers).toMatchObject({ token: session.token, sign: 'sign', version: '4.3.1' })
  expect(form).toMatchObject({ data: { client: '4' }, headers: { token: 'token-other' } })
  expect(bare!.headers).not.toHaveProperty('token')
})

test('signs the request for an SMS code as the server checks it', async () => {
  const app = await openApp()
  const send = () => myRequest({ url: 'sms/send', method: 'POST', data: { mobile: '13800000001', key: 'TOBSWE' } })
  expect(await send()).toMatchObject({ code: 1 })
  await send()
  const { calls } = await app.world.record()
  const signs = calls.filter((call) => call.name === 'sms/send').map((call) => call.headers.sign)
  expect(signs[0]).toHaveLength(172)
  expect(signs[1]).toBe(signs[0])
})

test('a lost network is told once, ends the step, and is over when it is back', async () => {
  const app = await openApp({ at: 'otherPages/pages/testUrl/webViewUrl', answers: { 'some/list': { data: [1] } } })
  const load = () => dataOf(myRequest<number[]>({ url: 'some/list' }))
  await app.world.set({ down: true })
  const lost = await Promise.allSettled([load(), load()])
  expect(lost.map((one) => one.status === 'rejected' && one.reason instanceof NoAnswer)).toEqual([true, true])
  expect(app.findAll('您的网络异常！')).toHaveLength(1)
  expect(app.find('加载中')).toBeUndefined()
  await app.world.set({ down: false })
  expect(await load()).toEqual([1])
})

test('the loading sign stays on the page that waits, whatever another page hears meanwhile', async () => {
  const answers = { 'some/form': {}, 'some/list': {} }
  const app = await openApp({ at: 'otherPages/pages/testUrl/webViewUrl', answers, signedIn: true })
  const release = holdBack('some/form')
  const sent = myRequest({ url: 'some/form', method: 'POST' })
  await app.sees('加载中')
  navigateTo('otherPages/pages/setting/index')
  await app.misses('加载中')
  await myRequest({ url: 'some/list' })
  navigateBack()
  await app.sees('加载中')
  release()
  await sent
  await app.misses('加载中')
})

test.each(['<h1>502</h1>', '{"code":"BadGateway"}'])(
  "a gateway's %s is a failure that the user hears of",
  async (body) => {
    const app = await openApp({ at: 'otherPages/pages/testUrl/webViewUrl' })
    await app.world.override('some/list', { body, status: 502 })
    expect(await myRequest({ url: 'some/list' })).toMatchObject({ msg: '您的网络异常！' })
    expect(await dataOf(myRequest({ url: 'some/list' }))).toBeUndefined()
    await app.sees('您的网络异常！')
  },
)
