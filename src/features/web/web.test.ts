import { expect, test, vi } from 'vitest'
import { openApp } from '../../../tests/app'
import { openWeb } from '../../domain/web/links'
import { openLink } from '../../engine/stack'

const web = 'otherPages/pages/otherweb/index'

test('shows a web page until it says that the user is done', async () => {
  const app = await openApp({ at: 'otherPages/pages/testUrl/webViewUrl' })
  openWeb(`${app.world.base}web/story?id=ride`)
  await app.isAt(web)
  const button = () => document.querySelector('iframe')?.contentDocument?.querySelector('button')
  await expect.poll(button).toBeTruthy()
  await app.tap(button()!.innerText)
  await app.isAt('otherPages/pages/testUrl/webViewUrl')

  // It may have led on to another site: http to https is one.
  openWeb(`${app.world.base}web/story?id=ride`)
  await expect.poll(button).toBeTruthy()
  const done = '<script>parent.postMessage("", "*")</script>'
  await app.enterFrame()
  document.querySelector('iframe')!.contentWindow!.location.href = `data:text/html,${done}`
  await app.isAt('otherPages/pages/testUrl/webViewUrl')

  openWeb('javascript:alert(1)')
  await app.sees('网页无法打开')
})

const stranger = 'url=https%3A%2F%2Fm.lumiq.example.sign-in.stranger.example%2Fpay'
test.each([
  [`${web}?${stranger}&title=Lumiq`, '…-in.stranger.example'],
  [`pages/payment/pay_success?${stranger}`, '网页无法打开'],
  [`page_other/pages/qualityGoods/shop_home?${stranger}`, '网页无法打开'],
  [`packagePageC/pages/qualityGoods/shop_home?${stranger}`, '网页无法打开'],
  [`page_other/pages/tenants/downTenants?${stranger}`, '网页无法打开'],
  ['packagePageA/pages/index/invest/invest_pay_success?paid=true', '链接有误'],
])("a link shows nothing as the app's own: %s", async (link, text) => {
  const app = await openApp()
  openLink(link)
  await app.sees(text)
})

test('an announcement’s links open in the system’s browser', async () => {
  const browser = vi.fn(async () => ({ ok: true, value: undefined }) as const)
  const data = '<p>景区周末限行，<a href="https://example.com/road">查看路线</a></p>'
  const app = await openApp({ at: 'otherPages/pages/notice-detail', query: { data }, device: { open: { browser } } })
  await app.tap('查看路线')
  expect(browser).toHaveBeenCalledExactlyOnceWith('https://example.com/road')
})
