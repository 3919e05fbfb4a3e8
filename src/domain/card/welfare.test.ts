/*
 * Checks where a refused claim leads, depending on what the user still has to set up. Each row
 * starts the app, has the server refuse the claim with code 0, and compares the top page and its
 * query.
 */
import { expect, test } from 'vitest'
import { openApp } from '../../../tests/app'
import { cardCashInactivate } from './welfare'

const at = 'otherPages/pages/testUrl/webViewUrl'
const card = { key: '8', card_amount: '200', ShopTable: { name: '龙井人家' } }
const authentication = 'otherPages/pages/setting/realAuthentication'

// Numbers and strings count alike, since both go through `Number`. An empty answer gives "NaN
// NaN", which matches no case, so the user stays on the starting page.
test.each([
  [{ is_certification: 0, is_activate: 0 }, authentication, { data: { cardImg: '选填', is_activate: true } }],
  [{ is_certification: '0', is_activate: '1' }, authentication, { data: { cardImg: '选填' } }],
  [{ is_certification: 1, is_activate: 0 }, 'otherPages/pages/setting/lianlianH5WebView', { from: 'setPd' }],
  [{ is_certification: 1, is_activate: 1 }, 'page_other/pages/get_coupon/fail', {}],
  [{}, at, {}],
])('a claim refused to a user with %o leads to %s', async (needs, path, query) => {
  const app = await openApp({
    at,
    signedIn: true,
    answers: { 'card/cardCashInactivate': { code: 0, msg: '领取失败' } },
  })
  // Whether the card was waiting can't be seen at first.
  await app.world.answer('card/checkCardCashInactivateData', { code: 0 }, { times: 1 })
  await cardCashInactivate(card, async () => needs)
  expect([app.path, app.query]).toEqual([path, query])
})
