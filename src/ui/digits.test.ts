import { expect, test } from 'vitest'
import { readDigits } from './digits'

/** "|" is where the cursor stands. */
test.each([
  ['123 456|', '123456|'],
  ['１２３x4567|', '123456|'],
  ['7298|607', '729|607'],
  ['72x|960', '72|960'],
  ['|729607 ', '|729607'],
])('a field for 6 digits makes %s into %s', (typed, shown) => {
  const input = document.createElement('input')
  const cursor = typed.indexOf('|')
  input.value = typed.replace('|', '')
  input.setSelectionRange(cursor, cursor)
  expect(readDigits({ target: input } as never, 6)).toBe(shown.replace('|', ''))
  expect(`${input.value.slice(0, input.selectionEnd!)}|${input.value.slice(input.selectionEnd!)}`).toBe(shown)
})
