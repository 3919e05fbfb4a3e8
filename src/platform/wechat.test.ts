import { expect, test } from 'vitest'
import { openApp } from '../../tests/app'
import { getUserOpenId } from './wechat'

test('a WeChat login code becomes an open id', async () => {
  await openApp({ device: { wechat: { loginCode: async () => ({ ok: true, value: 'w1' }) } } })
  expect(await getUserOpenId()).toMatchObject({ open_id: 'open-w1' })
  await openApp({ device: { wechat: { loginCode: async () => ({ ok: false, reason: 'cancelled' }) } } })
  expect(await getUserOpenId()).toBeUndefined()
})
