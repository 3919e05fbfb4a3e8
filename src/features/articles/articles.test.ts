/*
 * Opens the help, agreement and official account pages and checks both what they show and what
 * they asked the server for.
 */
import { expect, test } from 'vitest'
import { openApp } from '../../../tests/app'

test('help comes by category and page, and opens its articles', async () => {
  const app = await openApp({ at: 'otherPages/pages/help/index' })
  await app.sees('怎样开发票？')
  await app.tap('会员卡')
  await app.tap('怎样退卡？')
  await app.sees('审核通过后余额退回')
  // Written as category:page, so "1:2" is the second page of category 1. Changing the category
  // must start again at page 1.
  const asked = (await app.world.calls('help/lists')).map(({ cid, page_no }) => `${cid}:${page_no}`)
  expect(asked).toEqual(['1:1', '1:2', '2:1'])
})

test('an agreement can be read before any consent, with its number and under its own title', async () => {
  const query = { content_id: 'article-4', shop_id: 101 }
  const app = await openApp({ at: 'packagePageA/pages/index/agreement/help', query, consent: false })
  await app.sees('LQ-HYK-2026-004')
  await app.sees('会员卡章程')
  // The number 101 from the query must go out as text.
  expect(await app.world.calls('index/h5View')).toMatchObject([{ content_id: 'article-4', shop_id: '101' }])
})

test('a user’s code for the official account shows without its article', async () => {
  const query = { from: 'miniProgram', userId: 5, shop_id: 101 }
  // The article's read fails here, and the code must show all the same.
  const answers = { 'index/h5View': { code: 0, msg: '文章不存在' } }
  const app = await openApp({ at: 'otherPages/pages/accountArticle/index', query, answers })
  await app.sees('公众号二维码')
  const [asked] = await app.world.calls('shop_pic')
  // The user's id travels as `shop_admin_id`, and the query's `shop_id` is held back.
  expect([asked!.type, asked!.shop_admin_id, asked!.shop_id]).toEqual(['user', '5', undefined])
})
