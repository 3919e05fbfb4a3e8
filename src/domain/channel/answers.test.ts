/*
 * Checks when a coupon lowers the price shown for a topic's goods.
 */
import { expect, test } from 'vitest'
import { preparedCard, preparedGoods } from './answers'

// 29.9 − 10 gives 19.9. A coupon equal to the price still applies; one above it, or with none
// left, changes nothing.
test.each([
  [10, 100, '19.9'],
  [10, 0, '29.9'],
  [29.9, 100, '0'],
  [50, 100, '29.9'],
])(
  'a topic’s goods of 29.9 with a coupon of %d, %i of them left, cost %s',
  (coupon_amount, coupon_total_count, price) => {
    const [goods] = preparedGoods({})([{ zk_final_price: '29.9', coupon_amount, coupon_total_count }])
    expect(preparedCard(goods!).markPrice).toBe(price)
  },
)
