import { expect, test } from 'vitest'
import { directory } from '../src/app/directory'
import { pageList } from '../src/base/pageList'

test('every path has its page', () => {
  expect(Object.keys(directory).sort()).toEqual(Object.keys(pageList).sort())
})
