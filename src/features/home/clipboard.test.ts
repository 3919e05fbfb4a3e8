/*
 * Checks the popup that offers what was found on the clipboard, mounted in a small host page. The
 * host keeps the `show` flag and writes the popup's own updates back to it, so a test can open the
 * popup and see it close. A plain text is opened through that flag, while a link goes through
 * `getGoodsInfo`, whose answer is fixed when the app opens.
 */
import { defineComponent, h, ref, type Ref } from 'vue'
import { expect, test } from 'vitest'
import { openApp } from '../../../tests/app'
import ClipboardPopup from './ClipboardPopup.vue'

const Elsewhere = () => '别的页面'
const results = 'packagePageA/pages/index/search/search_res_page'
const taobao = 'otherPages/pages/taobao/detail'
const jd = 'otherPages/pages/jd/detail'
const pdd = 'otherPages/pages/pdd/detail'

/** A page that has found something on the clipboard. */
async function openCopied(seachText: string, clipboardType: number, goods = {}) {
  const show = ref(false)
  // Gives the tests the mounted popup, as `getGoodsInfo` is called on the instance and not through
  // a prop.
  const popup: Ref<InstanceType<typeof ClipboardPopup> | undefined> = ref()
  const Host = defineComponent(
    () => () =>
      h('div', [
        '首页',
        h(ClipboardPopup, {
          ref: popup,
          seachText,
          clipboardType,
          show: show.value,
          'onUpdate:show': (value: boolean) => (show.value = value),
        }),
      ]),
  )
  // The pages that the popup leads to are bare texts, so a test depends on their path and query
  // alone.
  const pages = {
    'pages/scan/index': Host,
    [results]: Elsewhere,
    [taobao]: Elsewhere,
    [jd]: Elsewhere,
    [pdd]: Elsewhere,
  }
  const app = await openApp({ at: 'pages/scan/index', pages, answers: { 'out/linkSearch': { data: goods } } })
  await app.sees('首页')
  return { app, show, popup }
}

test('a copied text can be searched for', async () => {
  const { app, show } = await openCopied('龙井', 1)
  show.value = true
  await app.sees('龙井')
  await app.tap('取消')
  await app.misses('龙井')
  // This opens the popup again only because cancelling has set the flag back to false; setting
  // true over true would change nothing.
  show.value = true
  await app.tap('搜索')
  await app.isAt(results)
  expect(app.query).toEqual({ searchData: { from: 'clipboard', searchInputVal: '龙井' } })
})

// The same id, g7, has to arrive under the name that each page reads: `id`, `skuIds` or
// `goodsSign`.
test.for([
  [1, taobao, { from: 'readClipboard', id: 'g7' }],
  [2, jd, { data: { skuIds: 'g7', materialId: 'https://u', from: 'readClipboard' } }],
  [3, pdd, { data: { goodsSign: 'g7', searchId: '', from: 'readClipboard' } }],
] as const)('a copied link of platform %i opens its goods', async ([plat_type, path, query]) => {
  const goods = { plat_type, item_id: 'g7', item_url: 'https://u', item_title: '茶', item_end_price: 19.9 }
  const { app, popup } = await openCopied('https://link', 2, goods)
  await popup.value!.getGoodsInfo('https://link')
  expect(await app.world.calls('out/linkSearch')).toMatchObject([{ content: 'https://link' }])
  await app.tap('立即抢购')
  await app.isAt(path)
  expect(app.query).toEqual(query)
})

test('a link without goods on sale shows nothing', async () => {
  // Nothing found may come as an object or as a list, and a price of 0 counts as not on sale.
  for (const goods of [{}, [], { plat_type: 1, item_id: 'g7', item_end_price: 0 }]) {
    const { popup, show } = await openCopied('https://link', 2, goods)
    await popup.value!.getGoodsInfo('https://link')
    expect(show.value).toBe(false)
  }
})
