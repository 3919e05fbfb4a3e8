import { expect, test, vi } from 'vitest'
import { openApp } from '../../../tests/app'
import type { Device } from '../../device'
import { reLaunch } from '../../engine/stack'
import { isBusinessKf, loadService, mayKnowToken, openWXServier, toKefuPage } from './service'

const at = 'otherPages/pages/testUrl/webViewUrl'

test('reaches a merchant by chat, by its web page and by phone', async () => {
  const call = vi.fn(async () => ({ ok: true, value: undefined }) as const)
  const service = { is_kefu: 1, kefu_url: '', url: 'https://example.com/h5?key=', h5_key: 'k3', mobile: '057188880000' }
  const app = await openApp({ at, device: { call }, answers: { 'shop/getShopCustomerService': { data: service } } })
  expect(await isBusinessKf(3)).toBe('')
  await loadService(3, 2)
  expect(call).toHaveBeenCalledExactlyOnceWith('057188880000')
  const tooLate = loadService(3, 2)
  reLaunch(at)
  await tooLate
  expect(call).toHaveBeenCalledOnce()
  await loadService(3)
  expect(app.query).toEqual({ url: 'https://example.com/h5?key=k3' })
  await app.world.answer('shop/getShopCustomerService', { data: { ...service, url: '' } })
  await loadService(3)
  expect(call).toHaveBeenCalledTimes(2)

  toKefuPage({ shop_id: 0 })
  expect(app.stack).toHaveLength(2)
  toKefuPage({ shop_id: '0', order_id: 5 })
  expect(app.query).toEqual({ data: { shop_id: '0', order_id: 5 } })

  await app.world.answer('shop/getShopCustomerService', { code: 0, msg: '商家已下线' })
  expect(await isBusinessKf(3)).toBe('')
  await app.sees('商家已下线')
})

test('the platform’s chat opens in WeChat', async () => {
  const openServiceChat = vi.fn<Device['wechat']['openServiceChat']>(async () => ({ ok: true, value: undefined }))
  const service = { customer_service_link: 'https://example.com/kf', enterprise_id: 'ww1' }
  const answers = { 'setting/getPlatformCustomerService': { data: service } }
  const app = await openApp({ at, device: { wechat: { openServiceChat } }, answers })
  await openWXServier()
  expect(openServiceChat).toHaveBeenCalledExactlyOnceWith({ url: 'https://example.com/kf', corpid: 'ww1' })
  openServiceChat.mockResolvedValue({ ok: false, reason: 'notInstalled' })
  await openWXServier()
  await app.sees('请安装微信客户端后重试')
})

test('only the operator’s own chat sites may know who is signed in', async () => {
  await openApp({ at, settings: { chatOrigins: ['https://chat.example.com', 'http://chat.example.com'] } })
  const addresses = [
    'https://chat.example.com/room?id=3',
    'http://chat.example.com/room',
    'https://chat.example.com.evil.cn/',
    'https://chat.example.com@evil.cn/',
    '/room',
  ]
  expect(addresses.filter(mayKnowToken)).toEqual(addresses.slice(0, 1))
})
