import { expect, test, vi } from 'vitest'
import { openApp } from '../../tests/app'
import { asApiResult, createTimestamp, postToPayService } from './payService'
import { NoAnswer } from './request'

const path = 'pay/api/pay/app-pay'

test('signs the very bytes that it sends, anew each time, and adds nothing of the platform API', async () => {
  const { world } = await openApp({ at: 'page_other/pages/app_order/transfer_pay' })
  const body = { remark: '少放辣', absent: undefined, none: null, orderSn: '7' }
  const first = postToPayService({ path, body })
  body.orderSn = 'changed meanwhile'
  // The service answers so only to a signature that holds.
  expect(await first).toMatchObject({ code: 400, msg: '订单不存在' })
  body.orderSn = '7'
  await postToPayService({ path, body, withToken: true })

  const [one, other] = (await world.record()).calls.filter(({ name }) => name === path)
  expect(one!.data.body).toBe('{"remark":"少放辣","none":null,"orderSn":"7"}')
  expect(one!.headers).toMatchObject({ contenttype: 'application/json;charset=utf-8', version: expect.any(String) })
  expect([one!.headers.token, other!.headers.token, one!.headers.sign]).toEqual([undefined, '', undefined])
  expect(one!.headers['signature-phone']).toHaveLength(172)
  expect(one!.headers['signature-phone']).not.toBe(other!.headers['signature-phone'])
})

test('reads an answer whatever its status, lets no code sign the user out, and ends the step without one', async () => {
  const app = await openApp({ at: 'page_other/pages/app_order/transfer_pay', signedIn: true })
  await app.world.override(path, { status: 500, body: '{"code":"401","msg":"签名错误"}' })
  expect(await asApiResult(postToPayService({ path, body: {} }))).toMatchObject({ code: 0, msg: '签名错误' })
  expect(localStorage['lumiq.token']).toBeTruthy()
  await app.world.set({ down: true })
  await expect(postToPayService({ path, body: {} })).rejects.toThrow(NoAnswer)
})

test('a time stamp has all its leading zeros', () => {
  vi.setSystemTime(new Date(2026, 0, 2, 3, 4, 5))
  const stamp = createTimestamp()
  vi.useRealTimers()
  expect(stamp).toBe('20260102030405')
})
