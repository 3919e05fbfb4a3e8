/*
 * Checks which limits and counts leave a coupon receivable.
 */
import { expect, test } from 'vitest'
import { couponOffer, isReceivable } from './coupons'

test.each([
  ['without a limit', { get_num_type: 1, is_get_num: 9 }, true],
  ['at its limit for a user', { get_num_type: 2, is_get_num: 1 }, false],
  ['received on another day', { get_num_type: 3, is_get_num: 1, today_num: 0 }, true],
  ['at its limit for today', { get_num_type: '3', is_get_num: 1, today_num: '1' }, false],
  ['that the server holds back', { get_num_type: 1, is_receive: 0 }, false],
])('a coupon %s', (_, counts, receivable) => {
  // Each row overrides a limit of 1. The counts given as text must become numbers first, since
  // `isWithinLimit` compares `get_num_type` strictly.
  expect(isReceivable(couponOffer({ get_num: 1, is_receive: 1, ...counts }))).toBe(receivable)
})
