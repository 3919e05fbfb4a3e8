import { expect, test } from 'vitest'
import { openApp } from '../../../tests/app'

const pages = 'page_other/pages/share_business/'

test.each([
  ['invest_hyCard', '115', '260', 'invest_list?shopId=115'],
  ['invest_flCard', '9007', '12店通用', 'welfare_list?shopId=9007'],
] as const)('%s shows what the card brings, and the code of its top-up', async (page, shop_id, benefit, target) => {
  const app = await openApp({ at: `${pages}${page}`, query: { shop_id } })
  await app.sees(benefit)
  await app.sees(`${new Date().getMonth() + 1}月`)
  const code = (await app.sees('充值二维码')) as HTMLImageElement
  expect(decodeURIComponent(code.src)).toContain(target)
})

test('without a shop there is no poster, but a way home', async () => {
  const app = await openApp({ at: `${pages}invest_hyCard` })
  await app.sees('商家不存在')
  await app.misses('微信扫一扫即可充值')
  await app.tap('首页')
  await app.isAt('pages/index/index')
})
