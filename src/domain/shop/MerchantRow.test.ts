import { h } from 'vue'
import { expect, test } from 'vitest'
import { openApp } from '../../../tests/app'
import MerchantRow from './MerchantRow.vue'
import { merchant } from './merchants'

const offers = (count: number) =>
  Array.from({ length: count }, (_, n) => ({ name: `团购${n}`, min_price: `${n}`, market_price: '9' }))
const recharges = (count: number) =>
  Array.from({ length: count }, (_, n) => ({ recharge_amount: `${n}`, gift_amount: '5' }))

test('a merchant shows its best offers, how it hands over goods and the points it gives', async () => {
  const cases = [
    [{ goods_list: offers(2), recharge_list: recharges(3) }, '惠 团购0 ￥0 ￥9 充0送5 充1送5'],
    [{ goods_list: offers(3), recharge_list: [] }, '惠 团购0 ￥0 ￥9 惠 团购1 ￥1 ￥9'],
    [{ goods_list: [{ name: '团购' }] }, '惠 团购 ￥'],
    [{ goods_list: [], recharge_list: recharges(5) }, '充0送5 充1送5 充2送5 充3送5'],
    [{ give_credit_growth: 5, receiving_code_give_credit: 0, is_welfare: 0 }, ''],
    [{ give_credit_growth: 5, receiving_code_give_credit: 0, is_welfare: 1 }, '支付赠分 X5%，买多赠多'],
    [{ give_credit_growth: 0 }, ''],
    [{ shop_method: ['2', 1, 3], distance: '1250.9' }, '提 外 1.3km'],
  ] as const
  const Page = () =>
    h(
      'main',
      cases.map(([sent]) => h(MerchantRow, { merchant: merchant(sent) })),
    )
  await openApp({ at: 'pages/scan/index', pages: { 'pages/scan/index': Page } })
  await expect.poll(() => document.querySelector('main')).toBeTruthy()
  const rows = [...document.querySelectorAll<HTMLElement>('main article')]
  const texts = rows.map((row) => row.innerText.split(/\s+/).filter(Boolean).join(' '))
  expect(texts).toEqual(cases.map(([, shown]) => shown))
})
