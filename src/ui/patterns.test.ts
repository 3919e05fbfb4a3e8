import { expect, test } from 'vitest'
import { idCardReg, mobileReg, phoneReg } from './patterns'

test.each([
  [mobileReg, '14500000000 19900000000 13800000001', '15400000000 16800000000 17900000000 138000000012 +8613800000001'],
  [idCardReg, '33010619900231123x 330106201012301234', '330106179001011234 330106199013011234 33010619900101123'],
  [phoneReg, '0571-87654321 010-', '571-87654321 05710-87654321'],
])('%s', (pattern, good, bad) => {
  expect(good.split(' ').filter((text) => !pattern.test(text))).toEqual([])
  expect([...bad.split(' '), '13800000001\n'].filter((text) => pattern.test(text))).toEqual([])
})
