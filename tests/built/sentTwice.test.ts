/*
 * Checks that submitting an order and redeeming a coupon code still end well when the server's
 * first answer is lost. `act` prepares data on the server, `open` brings up a page that is already
 * signed in, and `tapAndDie` sets the fault just before the tap. The server holds a single fault
 * at a time, so tests that share it have to run one after another.
 */
import { chromium, type Browser, type Page } from 'playwright'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { findChromium } from '../../scripts/chromium.mjs'
import { serve } from './serve'

/*
 * Where a connection dies after the server has acted, Chromium sends the request again by itself. The app hears only the second
 * answer, which refuses what has just been done.
 */

let browser: Browser
let server: Awaited<ReturnType<typeof serve>>
beforeAll(async () => {
  browser = await chromium.launch({ executablePath: findChromium() })
  server = await serve()
})
afterAll(async () => {
  await browser.close()
  await server.close()
})

/**
 * Runs in Node, not in the page, and unwraps `result` from the JSON answer. `T` is only asserted,
 * not checked at run time.
 */
async function act<T>(action: string, fields: object = {}): Promise<T> {
  const request = { method: 'POST', headers: { 'content-type': 'application/json' }, body: JSON.stringify(fields) }
  return (await (await fetch(`${server.address}sandbox/main/do/${action}`, request)).json()).result
}

async function open(path: string): Promise<Page> {
  const context = await browser.newContext({ serviceWorkers: 'block', viewport: { width: 390, height: 844 } })
  // This runs before the page's own scripts in every new document, so the sign-in is also there
  // after a reload.
  await context.addInitScript(() => {
    localStorage.setItem('lumiq.appAuthStatus', 'true')
    localStorage.setItem('lumiq.token', '"token-xiaoman"')
  })
  const page = await context.newPage()
  await page.goto(`${server.address}#/${path}`)
  return page
}

/** Taps what sends a request, whose first answer is lost. */
async function tapAndDie(page: Page, text: string, endpoint: string): Promise<void> {
  const toDie = server.spoil(new RegExp(endpoint), 'die')
  await page.getByText(text, { exact: true }).filter({ visible: true }).click()
  // Zero means that the first request has been taken, not that the second has been answered; the
  // caller has to wait for what the page shows.
  await expect.poll(toDie).toBe(0)
}

const sees = (page: Page, text: string) => page.getByText(text).filter({ visible: true }).first().waitFor()

test('an order that was sent twice leads to its cashier', async () => {
  const cartIds = await act('fillCart', { items: '500201x2' })
  const data = encodeURIComponent(JSON.stringify({ type: 'shopCart', cartIds }))
  const page = await open(`onlinePages/pages/xh_order/xs_order_sure?data=${data}`)
  await tapAndDie(page, '会员卡支付', 'order/submit_order')
  await sees(page, '立即支付')
})

test('a code that was sent twice brings its coupon; one that was used before is refused', async () => {
  const [code] = (await act<string>('couponCodes')).split(' ')
  const page = await open('onlinePages/pages/velmoraShop/exchange-coupon')
  await page.getByRole('textbox').fill(code!)
  await tapAndDie(page, '立即兑换', 'coupon/couponIncorporation')
  await sees(page, '已成功获取1张优惠券')

  // The reload clears the field and the earlier message. The single fault is used up by now, so
  // this attempt gets its answer normally.
  await page.reload()
  await page.getByRole('textbox').fill(code!)
  await page.getByText('立即兑换').click()
  await sees(page, '该兑换码已使用!')
})
