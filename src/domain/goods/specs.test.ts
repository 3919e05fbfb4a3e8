import { expect, test } from 'vitest'
import { goodsSku, goodsSpec, useSpecChoice } from './specs'

const spec = [
  [1, 12],
  [3, 31],
].map((ids) => goodsSpec({ values: ids.map((id) => ({ id, value: id })) }))

function started(items: object[]) {
  const choice = useSpecChoice()
  choice.start({ spec, item: items.map(goodsSku) })
  return choice
}

test('the cheapest item in stock comes first, and what is sold out cannot be chosen', () => {
  const choice = started([
    { id: 'a', spec_value_ids: '1,3', price: '12', stock: 5 },
    { id: 'b', spec_value_ids: '1,31', price: '5', stock: 0 },
    { id: 'c', spec_value_ids: '12,31', price: '9.5', stock: 5 },
    { id: 'd', spec_value_ids: '12,3', price: '9.50', stock: 5 },
  ])
  expect(choice.sku?.id).toBe('c')
  choice.changeSpec(0, '1')
  expect(choice.sku?.id).toBe('c')

  // A cleared group frees the other; its last item stays on screen, but can't be bought.
  choice.changeSpec(1, '31')
  expect([choice.sku, choice.temp?.id, choice.isAble(0, '1')]).toEqual([undefined, 'c', true])
})

test('the quantity comes down to the limit and the stock of the item chosen', () => {
  const choice = started([
    { spec_value_ids: '1,3', price: 1, stock: 9 },
    { spec_value_ids: '1,31', price: 2, stock: 9, max_buy: 3 },
    { spec_value_ids: '12,31', price: 3, stock: 2 },
  ])
  choice.count = 5
  choice.changeSpec(1, '31')
  expect(choice.count).toBe(3)
  choice.changeSpec(0, '12')
  expect(choice.count).toBe(2)
})
