import { expect, onTestFinished, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import { defineComponent, h } from 'vue'
import { prepareZXingModule, writeBarcode } from 'zxing-wasm/writer'
import writer from 'zxing-wasm/writer/zxing_writer.wasm?url'
import { openApp } from '../../../tests/app'
import { onHidden, onShown } from '../../engine/page'
import { device } from '..'
import { toGcj02, toWgs84 } from './places'

let life: string[]
/** The app with a page that tells its life, in the place of the busy home page. */
function openPhone(opening: Parameters<typeof openApp>[0] = {}) {
  life = []
  const page = defineComponent(() => {
    onShown(() => life.push('shown'))
    onHidden(() => life.push('hidden'))
    return () => h('p', '我们的页面')
  })
  return openApp({ pages: { 'pages/index/index': page }, ...opening })
}

test('another app opens in front, and closing it shows the page again', async () => {
  const app = await openPhone()
  await app.sees('我们的页面')

  const target = { id: 'gh_lumiq', path: '/pages/pay?data={"sn":"7&8"}', type: 0 } as const
  const launched = device.wechat.launchMiniProgram(target)
  await app.sees('gh_lumiq')
  await app.sees(target.path)
  expect(life).toEqual(['shown', 'hidden'])
  // Only the other app itself can end the visit.
  postMessage({ ok: true, value: 'forged' }, location.origin)
  await app.tap('返回 Lumiq')
  expect(await launched).toEqual({ ok: true, value: '' })
  expect(life).toEqual(['shown', 'hidden', 'shown'])

  const signedIn = device.wechat.signIn()
  await app.tap('拒绝')
  expect(await signedIn).toEqual({ ok: false, reason: 'refused' })
  const shared = device.wechat.share({ scene: 'WXSceneTimeline', type: '0', title: '湖畔小笼馆' })
  await app.sees('湖畔小笼馆')
  await app.back()
  expect(await shared).toMatchObject({ ok: false, reason: 'cancelled' })
})

test('the phone lacks what its owner has taken from it, also while the app runs', async () => {
  const app = await openPhone({ phone: { missing: ['alipay'] } })
  expect(await device.alipay.payTrade('1')).toMatchObject({ reason: 'notInstalled' })
  expect(await device.place.here()).toMatchObject({
    ok: true,
    value: { name: '杨公堤', address: { adcode: '330106' } },
  })

  const opened = new Promise((resolve) => {
    const connected = () => app.world.act('pushOpen', { pages: '/pages/my/index', scenes: '103' })
    device.push.start({ connected, arrived: () => undefined, opened: resolve })
  })
  expect(await opened).toMatchObject({ pages: '/pages/my/index' })
  const offline = new Promise((resolve) => device.network.onChange(resolve))
  await app.world.set({ phone: { refused: ['location', 'camera'] }, down: true } as never)
  expect(await offline).toBe(false)
  expect(await device.permission.ask('location')).toBe(false)
  expect(await device.place.position('gcj02')).toMatchObject({ reason: 'refused' })
  expect(await device.scan({ album: true })).toMatchObject({ reason: 'refused' })
})

test('whoever refuses the browser their position is heard before it is looked for', async () => {
  await openPhone({ phone: { position: null } as never })
  const { geolocation } = navigator
  vi.spyOn(geolocation, 'getCurrentPosition').mockImplementation((_, refuse) =>
    refuse!({ code: 1, PERMISSION_DENIED: 1 } as GeolocationPositionError),
  )
  expect(await device.permission.ask('location')).toBe(false)
})

test('a full store stops nobody', () => {
  device.storage.set('token', 'old')
  const full = vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
    throw new DOMException('full', 'QuotaExceededError')
  })
  expect(device.storage.set('token', 'new')).toBe(false)
  full.mockRestore()
  expect(device.storage.get('token')).toBe('new')
  expect(localStorage.getItem('lumiq.token')).toBeNull()
  device.storage.remove('token')
  expect(device.storage.get('token')).toBeUndefined()
})

test('positions shift between the two systems as on every map', () => {
  const [wgs84, gcj02] = [
    { lng: 116.404, lat: 39.915 },
    { lng: 116.41024, lat: 39.9164 },
  ]
  const rounded = ({ lng, lat }: typeof wgs84) => ({ lng: +lng.toFixed(5), lat: +lat.toFixed(5) })
  expect(rounded(toGcj02(wgs84))).toEqual(gcj02)
  expect(toWgs84(gcj02).lng).toBeCloseTo(wgs84.lng, 4)
  expect(toGcj02({ lng: 2.35, lat: 48.86 })).toEqual({ lng: 2.35, lat: 48.86 })
})

async function photo(width: number, height: number): Promise<File> {
  const canvas = new OffscreenCanvas(width, height)
  const pen = canvas.getContext('2d')!
  for (let x = 0; x < width; x += 8) {
    pen.fillStyle = `hsl(${x} 70% 60%)`
    pen.fillRect(x, 0, 8, height)
  }
  return new File([await canvas.convertToBlob()], 'photo.png', { type: 'image/png' })
}

test('a picture is picked, made smaller and sent', async () => {
  const app = await openPhone({ signedIn: true })
  app.picks(await photo(1200, 800), await photo(10, 10))
  const picked = await device.files.pickPictures({ count: 1, from: ['album'] })
  if (!picked.ok) throw new Error(picked.reason)
  expect(picked.value).toMatchObject([{ name: 'photo.png' }])

  const small = await device.files.compress(picked.value[0]!.path, { maxSide: 300 })
  if (!small.ok) throw new Error(small.message)
  expect(small.value).toMatchObject({ width: 300, height: 200 })
  expect(small.value.size).toBeLessThan(picked.value[0]!.size)

  const progress: number[] = []
  const sent = await device.files.upload({
    url: `${location.origin}${new URL(app.world.base).pathname}api/file/formImage`,
    file: small.value.path,
    name: 'file',
    fields: { client: '4' },
    headers: { token: 'token-xiaoman', version: '1' },
    onProgress: (percent) => progress.push(percent),
  })
  expect(sent).toMatchObject({ ok: true, value: expect.stringContaining('"code":1') })
  expect(progress.at(-1)).toBe(100)
  expect(await device.files.compress('blob:gone')).toMatchObject({ ok: false, reason: 'failed' })
})

test('a picture over the whole screen closes at a click, as at a tap', async () => {
  await openPhone()
  await device.files.preview(['/icon.png'])
  const shown = () => document.querySelector('.van-image-preview__image')
  await expect.poll(shown).toBeTruthy()
  // What helps the mouse comes a moment after the start, and two clicks at once make the picture larger.
  const click = async () => {
    const picture = shown()
    if (picture) await userEvent.click(picture)
    return shown()
  }
  await expect.poll(click, { interval: 1000 }).toBeNull()
})

test('an upload lasts as long as its line moves', async () => {
  const app = await openPhone()
  await app.world.override('file/formImage', { delay: 5000 })
  const sending = vi.spyOn(XMLHttpRequest.prototype, 'send')
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  onTestFinished(() => void [vi.useRealTimers(), sending.mockRestore()])

  const file = URL.createObjectURL(await photo(10, 10))
  const url = `${app.world.base}api/file/formImage`
  const sent = device.files.upload({ url, file, name: 'file', fields: {}, headers: {} })
  await vi.waitUntil(() => sending.mock.contexts.length)
  const request = sending.mock.contexts[0] as XMLHttpRequest
  for (const loaded of [10, 20, 30]) {
    vi.advanceTimersByTime(50_000)
    request.upload.dispatchEvent(new ProgressEvent('progress', { loaded, total: 100 }))
  }
  expect(request.readyState).toBe(XMLHttpRequest.OPENED)
  vi.advanceTimersByTime(60_000)
  expect(await sent).toMatchObject({ ok: false })
})

test('at an insecure address a text is copied all the same', async () => {
  const Page = defineComponent(() => () => h('button', { onClick: () => device.clipboard.write('湖畔 7') }, '拿走'))
  const app = await openApp({ pages: { 'pages/index/index': Page } })
  const missing = vi.spyOn(navigator, 'clipboard', 'get').mockReturnValue(undefined as never)
  onTestFinished(() => missing.mockRestore())
  const copied = new Promise((resolve) => {
    document.addEventListener('copy', ({ target }) => resolve((target as HTMLTextAreaElement).value), { once: true })
  })
  await app.tap('拿走')
  expect(await copied).toBe('湖畔 7')
})

test.for(['QRCode', 'PDF417', 'DataMatrix'] as const)('a %s is read from a picture', async (format) => {
  const app = await openPhone()
  prepareZXingModule({ overrides: { locateFile: () => writer } })
  const { image } = await writeBarcode('https://m.example.com/?shop_id=12 湖畔', { format, scale: 4 })
  const scanned = device.scan({ album: true })
  app.picks(await photo(50, 50))
  await app.tap('相册')
  await app.sees('图片里没有找到二维码，换一张试试')
  app.picks(new File([image!], 'code.png', { type: 'image/png' }))
  await app.tap('相册')
  expect(await scanned).toEqual({ ok: true, value: 'https://m.example.com/?shop_id=12 湖畔' })
})

test('a municipality is its own city, and a tip that lies nowhere is no place', async () => {
  await openPhone()
  const here = await device.place.here({ lng: 121.473667, lat: 31.230525 })
  expect(here).toMatchObject({ value: { name: '上海人民广场', address: { city: '上海市', district: '' } } })
  expect(await device.place.tips('武林广场')).toMatchObject({ value: [{ lng: 120.163974, district: '拱墅区' }] })
})

test('without a stand-in an app opens by its address; it has opened once it hides us', async () => {
  await openPhone({ settings: { outsideAppsUrl: '' } })
  const hidden = vi.spyOn(document, 'hidden', 'get')
  const open = vi.spyOn(window, 'open').mockReturnValue(null)
  onTestFinished(() => void [hidden, open].map((spy) => spy.mockRestore()))

  open.mockImplementationOnce(() => {
    dispatchEvent(new Event('blur'))
    hidden.mockReturnValueOnce(true)
    document.dispatchEvent(new Event('visibilitychange'))
    return null
  })
  expect(await device.alipay.openAddress('https://qr.alipay.example/a?b=1')).toMatchObject({ ok: true })
  expect(open.mock.calls[0]![0]).toBe(
    'alipays://platformapi/startapp?saId=10000007&qrcode=https://qr.alipay.example/a?b=1?_s=web-other',
  )
  // The user says no to the system's question.
  open.mockImplementationOnce(() => {
    dispatchEvent(new Event('blur'))
    dispatchEvent(new Event('focus'))
    return null
  })
  expect(await device.open.app({ scheme: 'kaola://goods' })).toMatchObject({ reason: 'cancelled' })
  expect(await device.open.app({ scheme: 'kaola://goods' })).toMatchObject({ reason: 'notInstalled' })
  // A blocked page.
  expect(await device.open.browser('https://a.cn')).toMatchObject({ reason: 'refused' })
})

test('what a link has brought along arrives as it was written', () => {
  const { href } = location
  onTestFinished(() => history.replaceState(null, '', href))
  history.replaceState(null, '', '?auth_code=a+b/c%3D&scene=t%3D3')
  expect(device.app.launchQuery()).toEqual({ auth_code: 'a+b/c=', scene: 't=3' })
})
