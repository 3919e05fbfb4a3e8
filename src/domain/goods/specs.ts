import { computed, reactive, ref, shallowRef, watch } from 'vue'
import type { Id } from '../../base/types'
import { amount, id, list, num, orZero, record, text, type Clean } from '../../platform/clean'
import { myRequest } from '../../platform/request'
import { toFen } from '../../ui/format'

export const goodsSpec = record({ name: text, values: list(record({ id, value: text })) })
export type GoodsSpec = Clean<typeof goodsSpec>

/** One combination of specifications: the thing that is sold. */
export const goodsSku = record({
  id,
  goods_id: id,
  /** One value's id for each group, joined by commas. */
  spec_value_ids: text,
  price: amount,
  market_price: orZero(amount),
  stock: num,
  /** 0 sets no limit. */
  max_buy: num,
  image: text,
})
export type GoodsSku = Clean<typeof goodsSku>

const goodsSpecs = record({ name: text, spec: list(goodsSpec), item: list(goodsSku) })

export const getGoodsSku = (goods_id: Id) =>
  myRequest({ url: 'shop/getGoodsSku', data: { goods_id }, as: goodsSpecs, forGuests: true })

const idsOf = (sku: GoodsSku) => sku.spec_value_ids.split(',')

/**
 * Narrows goods down to one item and a quantity; `SpecSheet` draws it. The mall goes `byStock`: it starts at the cheapest
 * item to be had, and what is sold out can't be chosen. Local merchants leave stock and limits to the server,
 * and a coupon's goods their limits, which the order will tell.
 */
export function useSpecChoice({ byStock = true, byLimit = byStock }: { byStock?: boolean; byLimit?: boolean } = {}) {
  const spec = shallowRef<GoodsSpec[]>([])
  const items = shallowRef<GoodsSku[]>([])
  /** A value's id for each group; "" where none is chosen. */
  const chooseList = shallowRef<string[]>([])
  const count = ref(1)

  const inStock = computed(() => items.value.filter((item) => item.stock > 0))

  /** The item that the choice names: the only one that may be bought. */
  const sku = computed(() =>
    spec.value.length
      ? items.value.find((item) => item.spec_value_ids === chooseList.value.join())
      : (byStock ? inStock : items).value[0],
  )

  /** The item on screen: in the mall, the last one stays while a group is cleared. */
  const temp = shallowRef<GoodsSku>()
  watch(sku, (item) => (item || !byStock) && (temp.value = item), { flush: 'sync' })

  const most = computed(() => {
    const { stock = 0, max_buy = 0 } = temp.value ?? {}
    return Math.min(byStock ? stock : Infinity, (byLimit && max_buy) || Infinity)
  })
  watch(most, () => (count.value = Math.max(1, Math.min(count.value, most.value))), { flush: 'sync' })

  function start(goods: { spec: GoodsSpec[]; item: GoodsSku[] }): void {
    spec.value = goods.spec
    items.value = goods.item
    const [cheapest] = inStock.value.toSorted((a, b) => toFen(a.price) - toFen(b.price))
    chooseList.value = goods.spec.map(
      (group, at) => (byStock ? cheapest && idsOf(cheapest)[at] : group.values[0]?.id) ?? '',
    )
    temp.value = sku.value
    count.value = 1
  }

  /** The same goods with new prices and stock; the choice and the quantity stay. */
  function renew(fresh: GoodsSku[]): void {
    items.value = fresh
    temp.value = fresh.find((item) => item.id === temp.value?.id)
  }

  function isAble(group: number, valueId: string): boolean {
    const trial = chooseList.value.with(group, valueId)
    return !byStock || inStock.value.some((item) => trial.every((one) => !one || idsOf(item).includes(one)))
  }

  function changeSpec(group: number, valueId: string): void {
    if (!isAble(group, valueId)) return
    const clears = byStock && chooseList.value[group] === valueId
    chooseList.value = chooseList.value.with(group, clears ? '' : valueId)
  }

  const chosenValues = computed(() =>
    spec.value.flatMap((group, at) => group.values.filter((value) => value.id === chooseList.value[at])),
  )

  return reactive({
    byStock,
    spec,
    chooseList,
    sku,
    temp,
    count,
    most,
    /** "大杯,少冰" */
    text: computed(() => chosenValues.value.map(({ value }) => value).join()),
    start,
    renew,
    isAble,
    changeSpec,
  })
}

export type SpecChoice = ReturnType<typeof useSpecChoice>
