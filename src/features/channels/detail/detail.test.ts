/*
 * Orders goods on the platforms' detail pages as a user would, from the first tap to the link that
 * opens another app. Most tests replace the phone's app opener with a mock and read the opened
 * links from it, while the sandbox world records the calls that reached the server. Together they
 * show that points are spent once per gift, and that a paid gift survives refusals, lost answers,
 * a left page and a restart until its link has opened.
 */
import { expect, test, vi } from 'vitest'
import { openApp, restartApp } from '../../../../tests/app'
import { loseAnswer } from '../../../../tests/loseAnswer'
import { config } from '../../../base/config'
import type { PagePath } from '../../../base/pageList'
import { device, type Device } from '../../../device'
import type { Query } from '../../../engine/address'
import { navigateTo, redirectTo } from '../../../engine/stack'
import { returnAddress } from './authorise'

/** The first goods of the sandbox's platforms have a coupon and a gift. */
const first = (platform: number) => `${platform}64209157733001000`

/**
 * Whatever is passed as more comes last and can replace the device. A test that does so gets the
 * real opener, and links() then stays empty.
 */
async function openGoods(folder: string, query: Query, more: Parameters<typeof openApp>[0] = {}) {
  const opened = vi.fn<Device['open']['app']>(async () => ({ ok: true, value: undefined }))
  const at = `otherPages/pages/${folder}/detail` as PagePath
  const app = await openApp({ at, query, signedIn: true, device: { open: { app: opened } }, ...more })
  // Takes the app as a parameter, since a restart yields a new one.
  async function order(on = app) {
    await on.tap('立即下单')
    await on.sees('省钱购买流程')
    // The sheet's button bears the same words as the page's, so the second match is meant.
    await on.tap('立即下单', 1)
  }
  return { app, order, links: () => opened.mock.calls.map(([{ scheme }]) => scheme) }
}

test.each([
  ['vip', { id: first(5) }, 'vipshop://'],
  ['suning', { data: { commodityStr: `${first(6)}-1`, commCode: first(6), mertCode: '1' } }, 'suning://http'],
  ['kaola', { data: { id: first(7) } }, 'kaola://'],
  ['mogu', { data: { url: `https://mogu.example.com/item/${first(8)}` } }, 'mogujie://http'],
  ['tiktok', {}, 'http'],
])('goods of %s open in their app', async (folder, query, start) => {
  const { app, order, links } = await openGoods(folder, query)
  await order()
  // Exactly one link, with the platform's scheme in front and the promoter's pid somewhere after
  // it.
  await expect.poll(links).toEqual([expect.stringMatching(`^${start}.*pid=10086`)])
  await app.misses(/正在跳转|省钱购买流程/)
})

test('a gift outlasts a closed, a refused and then a granted Taobao authorisation, and is paid once', async () => {
  const { app, order, links } = await openGoods('taobao', { id: first(2) })
  await app.sees('省￥25 + 赠送 2.78积分')
  await order()
  await app.tap('去领券下单')
  await app.sees('同意授权')
  // Closing the view without a return address makes useOrder convert once more, now marked as
  // authorised. The server still wants an authorisation, so its message is shown instead of a
  // second view.
  await app.back()
  await app.sees('请先完成淘宝授权')

  await app.tap('去领券下单')
  // A refusal does arrive at the return address: the view closes first, then isGranted shows the
  // server's message and nothing is converted.
  await app.tap('拒绝')
  await expect.poll(() => document.querySelector('iframe')).toBeNull()
  await app.sees('授权未完成')
  await app.tap('去领券下单')
  await app.tap('同意授权')
  await expect.poll(links).toEqual([expect.stringContaining('gift=880001')])
  await app.misses('积分抵扣')
  // Three orders, one purchase: the later two found the gift noted on the phone.
  expect(await app.world.calls('tb/addCashgift')).toHaveLength(1)
})

test('an authorisation that ended where nobody could see it counts once its view is closed', async () => {
  const { order, links, app } = await openGoods('taobao', { id: first(2) })
  // This view grants the authorisation by itself but never reports an address, so only its closing
  // can lead on to the second conversion.
  vi.spyOn(device.open, 'webView').mockImplementation((address) => {
    const { searchParams: asked } = new URL(address)
    const closed = fetch(`${asked.get('redirect_uri')}?state=${asked.get('state')}&code=granted`)
    return { close: () => undefined, closed }
  })
  await order()
  await app.tap('去领券下单')
  await expect.poll(links).toEqual([expect.stringContaining('gift=880001')])
})

test('a second tap while the gift is being made spends nothing more', async () => {
  const { app, order } = await openGoods('taobao', {})
  // The delay keeps the first purchase unanswered while the second click lands.
  await app.world.override('tb/addCashgift', { delay: 200 })
  await order()
  const button = await app.sees('去领券下单')
  button.click()
  button.click()
  // The authorisation comes after the gift, so by now a second purchase would have been recorded.
  await app.sees('同意授权')
  expect(await app.world.calls('tb/addCashgift')).toHaveLength(1)
})

test('JD names the gift again after a failed conversion, unless points are declined', async () => {
  const { app, order, links } = await openGoods('jd', { data: { skuIds: first(3) } })
  // The first two conversions bring no link, and the third is answered normally.
  await app.world.answer('jd/promotion', { data: { clickURL: '' } }, { times: 2 })
  for (const choice of ['本单可用', '不使用积分', '本单可用']) {
    await order()
    await app.tap(choice)
    await app.tap('去下单')
    // Either outcome ends the wait: the failure message, or the link on the last round.
    await expect.poll(() => app.find(/未能打开/) ?? links()[0]).toBeTruthy()
    if (!links().length) await app.back()
    await app.misses(/未能打开|省钱购买流程/)
  }
  const gift = ['880001', first(3)]
  const sent = await app.world.calls('jd/promotion')
  // The gift's id and its goods are sent together or not at all; the middle order, which declined
  // points, has neither.
  expect(sent.map((call) => [call.cash_gift_id, call.skuMaterialId])).toEqual([gift, [undefined, undefined], gift])
  expect(sent[0]!.materialId).toBe(`jd.example.com/item/${first(3)}`)
  expect(await app.world.calls('jd/addCashgift')).toHaveLength(1)
  expect(links()).toHaveLength(1)
})

test.each(['jd/addCashgift', 'jd/promotion'])(
  'a gift whose page is left during %s serves the next order of those goods',
  async (slow) => {
    const query = { data: { skuIds: first(3) } }
    const { app, order, links } = await openGoods('jd', query)
    let release!: () => void
    const held = new Promise<void>((resolve) => (release = resolve))
    // The server handles the request at once; only its answer is held back until release().
    vi.spyOn(device, 'http').mockImplementation(async (request) => {
      const answer = await app.world.http(request)
      if (request.url.endsWith(slow)) await held
      return answer
    })
    await order()
    await app.tap('去下单')
    await expect.poll(() => app.world.calls(slow)).toHaveLength(1)
    // Opening the same page anew ends the old page's order while its request is still under way.
    redirectTo('otherPages/pages/jd/detail', query)
    await app.misses('正在跳转...')
    await order()
    await app.tap('去下单')
    release()
    // One link in all, so the page that was left opens nothing. With the purchase held, the new
    // order shares the pending one; with the conversion held, it finds the gift's id already
    // noted.
    await expect.poll(links).toEqual([expect.stringContaining('880001')])
    expect(await app.world.calls('jd/addCashgift')).toHaveLength(1)
  },
)

test('where the app is missing, a tap of its own opens the web page, and the gift stays until its link has opened', async () => {
  const { app, order } = await openGoods(
    'jd',
    { data: { skuIds: first(3) } },
    { phone: { missing: ['other'] }, device: {} },
  )
  // Only watched, not replaced: the browser really opens the page, which is why the test closes it
  // below.
  const open = vi.spyOn(window, 'open')
  for (const choice of ['取消', '打开网页']) {
    await order()
    await app.tap('去下单')
    await app.sees('没能打开京东')
    await app.tap(choice)
    await app.misses('没能打开京东')
  }
  const page = open.mock.results[0]!.value as Window | null
  expect(page, 'The browser has let it open').toBeTruthy()
  page!.close()
  await app.world.set({ phone: { missing: [] } as never })
  await order()
  await app.tap('去下单')
  await app.sees('已打开其他应用')
  const sent = await app.world.calls('jd/promotion')
  // Neither cancelling nor the web page has used up the gift, so the third order still carries it.
  expect(sent.map((call) => call.cash_gift_id)).toEqual(['880001', '880001', '880001'])
  expect(await app.world.calls('jd/addCashgift')).toHaveLength(1)
})

test.each([
  ['jd/addCashgift', 'asks before it spends points again'],
  ['jd/promotion', 'carries the gift that is paid for, though none is offered any more'],
])('after a lost answer to %s and a new start, the next order %s', async (lost) => {
  const query = { data: { skuIds: first(3) } }
  const { app, order, links } = await openGoods('jd', query)
  const points = async () => (await app.world.act<{ points: number }>('books')).points
  const before = await points()
  // The server acts on the call, and just its answer fails to arrive.
  loseAnswer(lost)
  await order()
  await app.tap('去下单')
  await app.sees(/未能打开/)

  const isPaid = lost === 'jd/promotion'
  if (isPaid) {
    const { answer } = (await app.world.record()).calls.find(({ name }) => name === 'jd/detail')!
    const [goods] = answer!.data as Query[]
    // With nothing on offer any more, the gift can come only from the phone's note, which also
    // holds the price and points it was bought for.
    await app.world.answer('jd/detail', { data: [{ ...goods, gift: { gift_price: 0, gprice_to_credit: 0 } }] })
  }
  const again = await restartApp('otherPages/pages/jd/detail', query)
  await order(again)
  await again.tap('去下单')
  // A note without an id means the purchase may have gone through, so the user is asked first.
  // Here the user goes back and orders without points.
  if (!isPaid) {
    await again.sees('上一次提交没有收到结果，可能已经成功')
    await again.tap('返回', 1)
    await again.tap('不使用积分')
    await again.tap('去下单')
  }
  await expect.poll(links).toHaveLength(1)
  expect(links()[0]!.includes('gift=880001')).toBe(isPaid)
  // The points went down once in both cases, even where the gift's id was lost.
  expect(await points()).toBe(before - 500)
  // A gift whose link has opened is used up.
  if (isPaid) await again.misses(/积分最高预估抵扣/)
})

test('a refused gift converts nothing, and can be asked for again', async () => {
  const answers = { 'pdd/addCashgift': { code: 0, msg: '积分不足' } }
  const { app, order, links } = await openGoods('pdd', { data: { goodsSign: first(4) } }, { answers })
  await order()
  await app.tap('去领券下单')
  await app.sees('积分不足')
  // Without a gift id, buy() stops before the conversion.
  expect(await app.world.calls('pdd/promotion')).toEqual([])

  await app.world.override('pdd/addCashgift', { times: 0 })
  await app.back()
  await order()
  await app.tap('去领券下单')
  // The refusal cleared the note of this first attempt, so the gift is bought with no question
  // about an earlier one.
  await expect.poll(links).toEqual([expect.stringContaining('880001')])
})

test('goods that are gone close the page that a copied link opened; without any, none are asked for', async () => {
  const { app } = await openGoods('taobao', {}, { settings: { defaultGoods: {} } })
  await app.sees('重新加载')
  expect(await app.world.calls('tb/detail')).toEqual([])

  await app.world.answer('jd/detail', { data: [] })
  // The empty answer closes this page, which leads back to the Taobao page below it.
  navigateTo('otherPages/pages/jd/detail', { data: { skuIds: '1', from: 'readClipboard' } })
  await app.isAt('otherPages/pages/taobao/detail')

  // The question for a mobile number leads on by itself.
  await app.world.answer('jd/detail', { code: 4002 })
  navigateTo('otherPages/pages/jd/detail', { data: { skuIds: '1', from: 'readClipboard' } })
  await app.sees('请绑定手机号')
  // Gives a page that wrongly closes itself time to do so.
  await new Promise((resolve) => setTimeout(resolve, 300))
  expect(app.path).toBe('otherPages/pages/jd/detail')
})

test('only an address that begins as our return address is one', async () => {
  await openGoods('taobao', {})
  const own = `${config.BASE_URL}tb/redirect`
  // Decoding would turn %2B into a plus sign, so the address must come back untouched.
  expect(returnAddress(`${own}?code=a%2Bb`)).toBe(`${own}?code=a%2Bb`)
  expect(returnAddress(encodeURIComponent(`${own}?code=1`))).toBe(`${own}?code=1`)
  // These are our address as a mere parameter, a longer path that starts the same, and a broken
  // escape sequence that can't be decoded.
  for (const other of [`https://x.example/?to=${own}`, `${own}ed`, '%E0%A4%A'])
    expect(returnAddress(other)).toBeUndefined()
})
