import { h } from 'vue'
import { expect, test, vi } from 'vitest'
import { openApp } from '../../../tests/app'
import { device, type Outcome, type WeChatShare } from '../../device'
import ShareBar from './ShareBar.vue'
import { appShareImageDownLoad, getDataAwait } from './share'

const blank = 'otherPages/pages/testUrl/webViewUrl'
const goods = {
  shareTitle: '明前龙井',
  shareImage: '/tea.png',
  shareSummary: '当天炒制',
  pages: '/pages/goods',
  url: 'https://m.example.com/goods',
}

async function openShared(query: object, props: object = {}) {
  const shared: WeChatShare[] = []
  const share = async (content: WeChatShare): Promise<Outcome> => {
    shared.push(content)
    return { ok: true, value: undefined }
  }
  const app = await openApp({
    at: blank,
    query: { ...query },
    signedIn: true,
    pages: { [blank]: () => h(ShareBar, { title: '商品', ...props }) },
    device: { wechat: { share } },
    settings: { miniProgramId: 'gh_lumiq' },
  })
  return { app, shared }
}

test('shares a page as a card and to moments, without its secrets and whose coupon it shows', async () => {
  const data = { goods_id: 7, token: 'secret', couponStatus: 2, useId: 5 }
  const { app, shared } = await openShared({ data, openid: 'secret', _um_ssrc: 'x' })
  const query = '?data={"goods_id":7}'
  const encoded = `?data=${encodeURIComponent('{"goods_id":7}')}`
  await app.world.answer('share/shareCommon', { data: goods }, { delay: 300 })
  // The first opening gets no answer.
  vi.spyOn(device, 'http').mockReturnValueOnce(new Promise(() => {}))
  await app.tap('分享')
  await app.tap('微信好友')
  await app.tap('分享')
  await app.tap('微信朋友圈')
  await expect.poll(() => shared.length).toBe(2)
  await app.tap('分享')
  await app.tap('微信好友')

  expect(await app.world.calls('share/shareCommon')).toContainEqual({ pages: `/${blank}`, client: '4', extra: '7' })
  expect(shared).toMatchObject([
    { title: 'Lumiq', type: '5', scene: 'WXSceneSession', miniProgram: { id: 'gh_lumiq', path: `/${blank}${query}` } },
    { title: '明前龙井', type: '0', scene: 'WXSceneTimeline', href: `https://m.example.com/goods${encoded}` },
    { title: '明前龙井', imageUrl: '/tea.png', miniProgram: { path: `/pages/goods${query}`, type: 0 } },
  ])
})

test('a page can name what it shows, and sharing can fail', async () => {
  const { app, shared } = await openShared({ id: 3 }, { shareId: 'activity-9' })
  await app.world.answer('share/shareCommon', { code: 0 })
  await app.tap('分享')
  await app.tap('微信朋友圈')
  await app.sees('分享失败，请重试')
  expect(await app.world.calls('share/shareCommon')).toMatchObject([{ extra: 'activity-9' }])
  expect(shared).toEqual([])
  await app.tap('首页')
  await app.isAt('pages/index/index')
})

test('the button stands at the end of a bar that says nothing, too', async () => {
  await openShared({}, { title: '' })
  const button = document.querySelector('[aria-label="分享"]')!
  const barEnd = button.closest('header')!.getBoundingClientRect().right
  expect(button.getBoundingClientRect().right).toBeCloseTo(barEnd)
})

test.each([
  [{ from: 'other', shopId: '12' }, '12'],
  [{ data: { name: 'x', goods_id: 7 }, _um_sts: '1' }, '7'],
  [{ data: { goods_id: 7 }, from: 'a' }, ''],
  [{ data: 'text' }, ''],
  [{}, ''],
])('finds what is shared in %j', (query, id) => expect(getDataAwait(query)).toBe(id))

test('saves a poster; only the platform learns who is signed in', async () => {
  const sent: (Record<string, string> | undefined)[] = []
  const download = async (path: string, headers?: Record<string, string>) => {
    sent.push(headers)
    return { ok: true, value: { path, name: '', size: 1, status: path.endsWith('gone') ? 404 : 200 } } as const
  }
  const saveToAlbum = async () => ({ ok: true, value: undefined }) as const
  const app = await openApp({ at: blank, signedIn: true, device: { files: { download, saveToAlbum } } })
  await appShareImageDownLoad(`${app.world.base}poster`)
  await app.sees('分享海报已保存到相册')
  await appShareImageDownLoad('https://example.com/gone')
  await app.sees('下载图片失败，请重试')
  expect(sent).toMatchObject([{ token: 'token-xiaoman' }, {}])
  expect(sent[1]).not.toHaveProperty('token')
})
