import { expect, test } from 'vitest'
import {
  asYuan,
  countDown,
  distaneCalc,
  formatTime,
  getDate,
  getSellNum,
  shortYuan,
  toFen,
  toFixed,
  yuan,
} from './format'

const newYear = new Date(2024, 0, 1, 8, 0, 5).getTime() / 1000

test('dates', () => {
  expect(getDate(newYear)).toBe('2024年1月1日 08:00:05')
  expect(getDate(newYear, true)).toEqual({ year: 2024, month: 1, day: 1, hour: 8, minutes: 0, seconds: 5 })
  expect(formatTime(newYear, 'Y年M月D日 h:m')).toBe('2024年01月01日 08:00')
})

test.each([
  [3725, '01时02分05秒'],
  [360000, '100时00分00秒'],
  [59.9, '00时00分59秒'],
  [0, 0],
  [-3, 0],
])('the time left of %s seconds', (seconds, text) => expect(countDown(seconds)).toBe(text))

test('the parts of the time left', () => {
  expect(countDown(59, true)).toEqual({ h: '00', m: '00', s: '59' })
  expect(countDown(0, true)).toBe(0)
})

test.each([
  [12.345, '12.35'],
  ['1.5', '1.5'],
  [19.999, '20'],
  [1.005, '1'],
  [0, 0],
  ['0.00', 0],
  ['', 0],
  [undefined, 0],
])('%s rounded', (value, text) => expect(toFixed(value, 2)).toBe(text))

test.each([
  [10000, 10000],
  [10001, '1万+'],
  ['25000', '2万+'],
])('%s sold', (count, text) => expect(getSellNum(count)).toBe(text))

test.each([
  [1000, '1000m'],
  ['1001', '1.0km'],
  [1150, '1.1km'],
  [1250.9, '1.3km'],
  ['', ''],
])('%s metres', (distance, text) => expect(distaneCalc(distance)).toBe(text))

test('sums in fen are exact', () => {
  expect(toFen('0.1') + toFen(0.2)).toBe(30)
  expect([toFen('19.99'), toFen(1.15), toFen(''), toFen(undefined)]).toEqual([1999, 115, 0, 0])
  expect([1990, 5, 2000].map(yuan)).toEqual(['19.90', '0.05', '20.00'])
  expect(['45', 9.9, '0', '--'].map(asYuan)).toEqual(['45.00', '9.90', '0.00', '--'])
  expect([1990, 5, 2000, 0].map(shortYuan)).toEqual(['19.9', '0.05', '20', '0'])
})
