import { cbc } from '@noble/ciphers/aes.js'
import { bytesToHex, utf8ToBytes } from '@noble/ciphers/utils.js'
import { expect, test, vi } from 'vitest'
import { openApp } from '../../../tests/app'
import { device } from '../../device'
import { decryptPayRecord } from './membership/payRecord'

const shop = 'otherPages/pages/kfc/kfc_index'

test('a membership is bought in the partner’s shop, also without a WeChat login', async () => {
  const app = await openApp({ at: 'otherPages/pages/preference/to-up', signedIn: true })
  await app.tap('听澜音乐')
  await app.tap('拒绝')
  const offer = await app.sees('月卡')
  expect(await app.world.calls('ruziva/index')).toMatchObject([{ code: 'music', openid: 'token-xiaoman' }])
  expect(offer.ownerDocument.URL).not.toContain('token')

  await app.tap('月卡')
  await app.tap('取消')
  await app.sees('支付失败')
  await app.isAt(shop)

  await app.tap('月卡')
  await app.tap('确认支付')
  await app.sees('充值成功')
  expect(app.stack.slice(1)).toEqual([shop, 'pages/payment/pay_success'])
  expect(await app.world.act('books')).toMatchObject({ taken: ['wechat 8.80'] })
})

test('a sign-in that the server no longer takes leads to the sign-in page', async () => {
  const answers = { 'user/checkToken': { code: 0 } }
  const app = await openApp({ at: shop, query: { data: 'kfc' }, signedIn: true, answers })
  await app.isAt('otherPages/pages/login/index')
  expect(await app.world.calls('ruziva/index')).toEqual([])
})

test.each([16, 24, 32])('a record under a key of %i bytes opens with that key alone', (length) => {
  const [key, iv] = ['k'.repeat(length), 'v'.repeat(16)]
  const plain = utf8ToBytes(JSON.stringify({ paySign: 's', timeStamp: 5, redirectUrl: 'https://a.example/结果' }))
  const hex = bytesToHex(cbc(utf8ToBytes(key), utf8ToBytes(iv)).encrypt(plain))
  expect(decryptPayRecord(hex.toUpperCase(), { key, iv })).toMatchObject({
    fields: { paySign: 's', timeStamp: '5' },
    redirectUrl: 'https://a.example/结果',
  })
  expect(decryptPayRecord(hex, { key: 'x'.repeat(length), iv })).toBeUndefined()
  expect(decryptPayRecord(hex, {})).toBeUndefined()
})

test.each([
  [{ data: { channel_code: 'taxi' }, codeType: 'fuel' }, '新人立减10元'],
  [{ scene: 'x%3D1%26channel%3Dmovie' }, '热映大片19.9元起'],
  [{ codeType: 'fuel' }, '每升立减0.6元'],
  [{}, '吃喝玩乐 样样省'],
])('the campaign of %j', async (query, heading) => {
  const app = await openApp({ at: 'otherPages/pages/openApplet/index', query, signedIn: true })
  await app.sees(heading)
})

test('Meituan shows those of its first five campaigns that an app can open', async () => {
  const channel = ['1,4', [6], '12', '2', 7, '3'].map((linkType, at) => ({
    title: `活动${at}`,
    link: { parma: { actId: 33 + at, linkType } },
  }))
  const open = vi.fn(async () => ({ ok: true }) as never)
  const app = await openApp({
    at: 'otherPages/pages/meituan/meituan',
    signedIn: true,
    answers: { 'out/index': { data: { adv: { channel } } } },
    device: { open: { app: open } },
  })
  await app.tap('活动1')
  expect(app.findAll(/^活动\d/).flatMap((one) => one.ariaLabel ?? [])).toEqual(['活动1', '活动3', '活动4'])
  await expect.poll(() => open.mock.calls).toMatchObject([[{ scheme: expect.stringContaining('/act/34') }]])

  await app.world.answer('meituan/promotion', { data: {} })
  await app.tap('活动3')
  await app.sees('打开失败，请重试')
})

test.each([
  [{ shop_id: 101, shop_type: 1 }, 'packagePageA/pages/index/card/card_list_sj'],
  [{ shop_id: 9001 }, 'onlinePages/pages/store/index'],
] as const)('the shop link %j passes on', async (query, path) => {
  const app = await openApp({ at: 'otherPages/pages/blank/blank', query })
  await app.isAt(path)
  expect(app.stack).toEqual([path])
  expect(device.storage.get('shop_id')).toBe(String(query.shop_id))
})
