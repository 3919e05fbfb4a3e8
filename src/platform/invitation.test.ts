import { expect, test } from 'vitest'
import { scanMethod } from './invitation'

test.each([
  ['shop_id%3D12%26agent%3D3', { shop_id: '12', agent: '3' }],
  ['a=1=2&a=3&b', { a: '3', b: '' }],
  ['%E0%A4%A', {}],
  [undefined, {}],
])('a scanned code with the scene %s names %o', (scene, named) => {
  expect(scanMethod({ scene })).toEqual(named)
})
