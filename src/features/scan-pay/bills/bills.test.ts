/*
 * Checks the bill labels as plain functions, then drives the bill list in a running app: paging
 * through the months, recovery from failed loads, the pull gesture and the month picker. The app
 * tests replace single answers of the service and read either the page or the calls that were
 * recorded.
 */
import { expect, test } from 'vitest'
import { openApp } from '../../../../tests/app'
import { call, engine } from '../../../engine/stack'
import type { BillDetail } from './api'
import './BillsPage.vue'
import { stateLabel, stateText } from './states'

const at = 'otherPages/pages/scanPayDetail/index'
const pullDown = () => call(engine.top!.hooks.pulledDown)

test.each([
  [{}, '', '支付成功'],
  [{ status: 0 }, '', '待支付'],
  [{ status: 2 }, '', '取消支付'],
  [{ bill_type: 3 }, '退款失败', '退款失败'],
  [{ confirm_flag: true }, '待核销', '待核销'],
  [{ confirm_flag: true, bill_type: 3 }, '已退款', '已退款'],
  [{ confirm_flag: true, confirm_status: true, bill_type: 1 }, '已核销', '核销成功'],
])('a bill with %o is "%s" in the list and "%s" in its detail', (fields, label, state) => {
  // The defaults describe an ordinary paid bill, so that a row names just the fields that matter
  // to it.
  const bill = { status: 1, bill_type: 0, ...fields } as BillDetail
  expect([stateLabel(bill), stateText(bill)]).toEqual([label, state])
})

test('the list runs through all months and loses no page that has failed', async () => {
  const app = await openApp({ at, signedIn: true })
  await app.sees('-12.00')
  await app.world.answer('codedetail/lists', { code: 0, msg: '系统繁忙' }, { times: 1 })
  const footer = () => document.querySelector<HTMLElement>('.list-footer button')!
  // Each poll clicks the footer again, which repeats the failed load and then asks for page after
  // page until the closing text appears.
  await expect.poll(() => (footer().click(), footer().innerText)).toBe('实在没有了')
  expect(document.querySelectorAll('.bill')).toHaveLength(32)
  await app.tap('-12.00')
  await app.sees('支付成功')
})

test('bills of earlier years are found; a pull brings the month above, or repeats a load that has failed', async () => {
  const months = { year: [2022, 2023], list: { 2022: ['11'], 2023: ['02'] } }
  const answers = { 'codedetail/own': { code: 0, msg: '系统繁忙' } }
  const app = await openApp({ at, stored: { token: 'token-lixia' }, answers })
  await app.sees('系统繁忙')
  await app.world.answer('codedetail/own', { data: months })
  pullDown()
  await app.sees('暂时没有记录')
  const asked = async () => (await app.world.calls('codedetail/lists')).map(({ year, month }) => `${year}-${month}`)
  // The first call asks for the current month; the months that the service named must follow it,
  // newest first.
  await expect.poll(async () => (await asked()).slice(1)).toEqual(['2023-02', '2022-11'])

  await app.tap(/共付款/)
  ;(await app.sees('2021年')).click()
  await app.tap('确定')
  await app.sees(/^2021年\d\d月$/)
  await app.world.answer('codedetail/lists', { data: { list: [{ id: 1 }], count: 1, fee: '0.1', card_fee: 0.2 } })
  pullDown()
  await app.sees('2022年11月')
  // The fees come as text and as a number. They are added in fen, 10 + 20 = 30, hence 0.30.
  await app.sees('共付款：￥0.30')
})

test("a month that the phone's calendar has not reached yet comes first", async () => {
  const year = String(new Date().getFullYear() + 2)
  const app = await openApp({
    at,
    signedIn: true,
    answers: { 'codedetail/own': { data: { list: { [year]: ['01'] } } } },
  })
  await expect.poll(async () => (await app.world.calls('codedetail/lists'))[0]).toMatchObject({ year, month: '01' })
})
