import { expect, test } from 'vitest'
import { openApp } from '../../tests/app'

test('starts on the home tab and opens a page over it', async () => {
  const app = await openApp()
  await app.sees('首页')
  await app.tap('我')
  expect(app.stack).toEqual(['pages/my/index'])
})
