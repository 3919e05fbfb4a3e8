/*
 * Shows a counter code on a blank page and checks that its picture recovers once the connection is
 * back.
 */
import { h, ref } from 'vue'
import { expect, test } from 'vitest'
import { openApp } from '../../../tests/app'
import CounterCode from './CounterCode.vue'

const blank = 'otherPages/pages/testUrl/webViewUrl'
/** A single white point. */
const gif = 'GIF89a\x01\0\x01\0\0\0\0,\0\0\0\0\x01\0\x01\0\0\x02\0;'

test('a code whose picture failed comes by itself', async () => {
  const qrcode = ref('')
  const app = await openApp({ at: blank, pages: { [blank]: () => h(CounterCode, { qrcode: qrcode.value }) } })
  await app.world.override('code', { body: gif })
  await app.world.set({ down: true })
  // Set only while the world is down, so that the first load fails. The later width of 1 proves
  // that the one-point picture really arrived.
  qrcode.value = `${app.world.base}api/code`
  await expect.poll(() => document.querySelector('.counter-code .missing')).toBeTruthy()
  await app.world.set({ down: false })
  const width = () => document.querySelector<HTMLImageElement>('.counter-code img')?.naturalWidth
  await expect.poll(width).toBe(1)
})
