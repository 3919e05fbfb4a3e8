import { expect, test } from 'vitest'
import { openApp } from '../../tests/app'
import { checkData } from './signInCheck'
import { session } from './session'

test('the server has the last word on a sign-in, and nobody else', async () => {
  const app = await openApp({ signedIn: true })
  expect(await checkData()).toBe(true)

  for (const body of ['<h1>502</h1>', '{"code":"BadGateway"}', '{"code":null}']) {
    await app.world.override('user/checkToken', { body, status: 502 })
    expect(await checkData()).toBe(false)
  }
  for (const code of [4002, 5000]) {
    await app.world.answer('user/checkToken', { code })
    expect(await checkData()).toBe(false)
  }
  expect(session.token).not.toBe('')

  await app.world.answer('user/checkToken', { code: 0 })
  expect(await checkData()).toBe(false)
  expect(session.token).toBe('')
  const asked = await app.world.calls('user/checkToken')
  expect(await checkData()).toBe(false)
  expect(await app.world.calls('user/checkToken')).toHaveLength(asked.length)
})
