import { expect, test } from 'vitest'
import { openApp, restartApp } from '../../../../tests/app'
import { loseAnswer } from '../../../../tests/loseAnswer'
import { navigateTo } from '../../../engine/stack'
import './TopUpPage.vue'

const add = 'otherPages/pages/flCard/add'

/** Scans on the scan page, which opens the scanner whenever it is shown. Without a text the user closes it. */
async function scan(code: string, token = 'token-xiaoman', wrap = (text: string) => text) {
  const scanner = { text: '', opened: 0 }
  const app = await openApp({
    at: 'page_other/pages/app_order/transfer_pay',
    stored: { token },
    device: {
      permission: { ask: async () => true },
      scan: async () => {
        scanner.opened++
        return scanner.text ? { ok: true, value: scanner.text } : { ok: false, reason: 'cancelled' }
      },
    },
  })
  const hold = async (code: string) => (scanner.text = wrap(await app.world.act<string>('holdCode', { code })))
  await hold(code)
  navigateTo('pages/scan/index')
  async function topUp() {
    await app.tap(/^充值$/)
    await app.tap('确认充值')
  }
  return { app, scanner, hold, topUp }
}

test('a card is read from our address on, and topped up', async () => {
  const { app, scanner, topUp } = await scan(
    'fresh',
    undefined,
    (ours) => `https://other.example/?key=used-1&to=${ours}?x`,
  )
  await topUp()
  await app.sees(/^充值成功$/)
  await app.sees('￥100.00')
  expect(await app.world.act('books')).toMatchObject({ cards: '1386.50' })
  scanner.text = ''
  await app.back()
  await app.isAt('pages/scan/index')
  expect(scanner.opened).toBe(2)
})

test('a used card, a foreign code and a refused card are each told plainly', async () => {
  const { app, hold, topUp } = await scan('used')
  await app.sees('该卡已使用')
  await hold('member')
  await app.tap('重新充值')
  await app.sees('请扫描Tovani商城提供的福利卡')
  await hold('refused')
  await app.tap('重新充值')
  await topUp()
  await app.sees('该卡仅限发卡单位的员工使用')
})

test('after a server failure the card itself tells whether it went through', async () => {
  const { app, topUp } = await scan('failing')
  await topUp()
  await app.sees('系统繁忙，请稍后再试')
  await expect.poll(() => app.world.calls('card/cardCashInactivateTips')).toHaveLength(2)
  await app.rests()
  await app.misses('确认充值')
  await app.sees(/^充值$/)
})

test('a card that was topped up behind a lost answer is called used, but not without saying why', async () => {
  const { app, scanner, topUp } = await scan('fresh')
  loseAnswer('card/cardCashInactivate')
  await topUp()
  // The page asks about the card at once, and its answer takes the message's place.
  await app.sees(/您的网络异常！|上一次提交没有收到结果/)
  const again = await restartApp(add, { q: scanner.text })
  await again.sees(/上一次提交没有收到结果，可能已经成功/)
  await again.tap('查看福利卡')
  await again.isAt('packagePageA/pages/my/club-card/club-card-list')
  expect(await again.world.act('books')).toMatchObject({ cards: '1386.50' })
})

test('a sign-in that has run out is no failure of the card', async () => {
  const { app, topUp } = await scan('fresh')
  await app.world.answer('card/cardCashInactivate', { code: 401 })
  await topUp()
  await app.sees('登录过期请重新登录')
  expect(app.stack).toContain(add)
})

test('nothing is sent for somebody without a verified name', async () => {
  const { app, topUp } = await scan('fresh', 'token-achu')
  await topUp()
  await app.sees('您当前未实名认证，是否去实名认证')
  expect(await app.world.calls('card/cardCashInactivate')).toEqual([])
})
