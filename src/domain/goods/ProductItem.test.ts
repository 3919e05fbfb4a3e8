import { expect, test } from 'vitest'
import { defineComponent, h } from 'vue'
import { openApp } from '../../../tests/app'
import ProductItem from './ProductItem.vue'

const promoted = (activity_price: number | string) => ({ ActivityInfoData: { activity_icon: '', activity_price } })

test.each([
  ['plain', {}, '￥5', '￥8'],
  ['in a promotion', { ...promoted(3), max_price: 6 }, '￥3', '￥6'],
  ['without a highest price', promoted(3), '￥3', '￥8'],
  ['with null for a promotion', { ActivityInfoData: null }, '￥5', '￥8'],
  ['in a promotion that has no price', { ...promoted('0.00'), max_price: 6 }, '￥5', '￥8'],
  ['with nothing to strike', { market_price: '' }, '￥5', undefined],
  ['with a market price of zero', { market_price: '0.00' }, '￥5', undefined],
])('the price of goods %s', async (_, fields, price, struck) => {
  const goods = { id: 1, name: '草莓', image: '', stock: '0', min_price: 5, market_price: 8, ...fields }
  const at = 'onlinePages/pages/velmoraShop/list'
  const app = await openApp({ at, pages: { [at]: defineComponent(() => () => h(ProductItem, { goods })) } })
  await app.sees('补货中')
  await app.sees(price)
  expect(document.querySelector('.product s')?.textContent).toBe(struck)
})
