import { expect, test } from 'vitest'
import { openApp } from '../../../../tests/app'
import { holdBack } from '../../../../tests/holdBack'
import { device } from '../../../device'
import { decode } from '../../../device/browser/decode'
import { navigateTo } from '../../../engine/stack'
import '../bills/BillsPage.vue'
import './CodePage.vue'

const bills = 'otherPages/pages/scanPayDetail/index'
const [qrCode, check] = ['pay/api/order/qr-code', 'pay/api/order/qr-code-check']

async function openWaiting() {
  const app = await openApp({ at: 'page_other/pages/app_order/transfer_pay', signedIn: true })
  await app.world.act('storeOrder')
  navigateTo(bills)
  await app.sees('待核销')
  return app
}

test('the code can be scanned, is renewed when it runs out, and ends at the home page', async () => {
  const app = await openWaiting()
  await app.world.answer(check, { code: 500 }, { times: 1 })
  await app.tap('待核销')
  const picture = (await app.sees(/^核销码$/)) as HTMLImageElement
  await picture.decode()
  const canvas = new OffscreenCanvas(300, 300).getContext('2d')!
  canvas.fillStyle = '#fff'
  canvas.fillRect(0, 0, 300, 300)
  canvas.drawImage(picture, 40, 40, 220, 220)
  const scanned = await decode(canvas.getImageData(0, 0, 300, 300))

  await expect.poll(() => app.world.calls(qrCode)).toHaveLength(2)
  const [first] = await app.world.calls(check)
  expect(JSON.parse(first!.body!)).toMatchObject({ qrCode: scanned, randkey: expect.stringMatching(/^\w{18}\d{13}$/) })
  await app.sees(/^核销码$/)
  await app.world.act('writeOff')
  await app.sees('MD000101')
  expect(app.stack).toHaveLength(4)
  await app.back()
  await expect.poll(() => app.stack).toEqual(['pages/index/index'])
})

test('a code that got no answer comes with a tap; a refund goes back once, to bills that know of it', async () => {
  const app = await openWaiting()
  const { http } = device
  device.http = async (request) => (request.url.endsWith('/qr-code') ? { ok: false, reason: 'offline' } : http(request))
  await app.tap('待核销')
  await app.sees('您的网络异常！')
  device.http = http
  await app.tap('点击重新获取')
  await app.sees(/^核销码$/)

  await app.tap(/申请退款/)
  await app.misses(/^核销码$/)
  await app.tap('确定')
  await app.sees('退款成功')
  await app.isAt(bills)
  await app.sees('-46.00')
  await app.misses('待核销')
})

test('a refund that comes through after its page was left is told of, and shows in the bills', async () => {
  const app = await openWaiting()
  await app.tap('待核销')
  await app.sees(/^核销码$/)
  const letThrough = holdBack('pay/api/pay/offline-payee-refund')
  await app.tap(/申请退款/)
  await app.tap('确定')
  await letThrough.asked
  await app.back()
  await app.sees('待核销')
  letThrough()
  await app.sees('退款成功')
  await app.misses('待核销')
})

test('an order that a refund may have ended is not called written off', async () => {
  const app = await openWaiting()
  await app.tap('待核销')
  await app.sees(/^核销码$/)
  await app.world.override('pay/api/pay/offline-payee-refund', { body: 'Bad gateway', status: 502 })
  await app.tap(/申请退款/)
  await app.tap('确定')
  await app.sees('您的网络异常！')
  await app.world.answer(qrCode, { code: 500, msg: '订单状态已变更' })
  await app.world.answer(check, { code: 500 })
  await app.sees('订单状态已变更')
  expect(app.path).toBe('page_other/pages/verification/index')
})
