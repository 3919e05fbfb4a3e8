/*
 * Turns the list of grid companies and a few wishes into the fields of a top-up order. `choose`
 * records wishes, and a chain of computed values narrows them from company to type to product,
 * falling back to the first entry on offer. Region, card number and holder's digits are kept per
 * company. `missing` has to be empty before `order` is called, since `order` asserts a region pair
 * and a product.
 */
import { computed, reactive, shallowReactive } from 'vue'
import type { Level } from '../../../domain/place/regions'
import { chosenPlace } from '../../../platform/location'
import { useLoad } from '../../../platform/useLoad'
import { getCityTree, getGridCompanies, noAccount } from './api'

/** The entries of an electricity top-up. Choices outlast a new load for as long as they are on offer. */
export function useElectricity() {
  const cities = useLoad(getCityTree, { later: true, aside: true })
  const companies = useLoad(getGridCompanies, { later: true })

  const wished = reactive({ company: '', type: 0, product: '' })
  // An id that is not on offer gives -1, which becomes 0, as does a list that has not loaded.
  const current = computed(() => Math.max(0, companies.data?.findIndex(({ id }) => id === wished.company) ?? 0))
  const company = computed(() => companies.data?.[current.value])
  const type = computed(() => company.value?.types.find((one) => one === wished.type) ?? company.value?.types[0])
  const products = computed(() => company.value?.pro.filter((one) => one.type === type.value) ?? [])
  const product = computed(() => products.value.find(({ id }) => id === wished.product) ?? products.value[0])
  // The wish is assigned last, so `{ product: '7' }` survives the reset of the product, while a
  // new company clears both type and product.
  const choose = (wish: Partial<typeof wished>) =>
    Object.assign(wished, 'company' in wish && { type: 0 }, { product: '' }, wish)

  /** What the user has entered for the chosen company; until then, what the server remembers of their account there. */
  function prefilled<Value>(saved: (account: typeof noAccount) => Value) {
    // Keyed by company id, so switching companies and back restores what was typed. An emptied
    // field stays empty, since `??` passes over null and undefined but not ''.
    const entered = shallowReactive(new Map<string | undefined, Value>())
    return computed({
      get: () => entered.get(company.value?.id) ?? saved(company.value?.cardinfo ?? noAccount),
      set: (value) => void entered.set(company.value?.id, value),
    })
  }

  const cityId = chosenPlace().cityCode
  const places = computed(() => cities.data?.flatMap((one) => one.children!.map((city) => [one, city] as const)) ?? [])
  const region = prefilled<Level[]>(({ province, city }) => {
    if (!city) return [...(places.value.find(([, one]) => one.value === cityId) ?? [])]
    const known = places.value.find(([above, one]) => above.label === province && one.label === city)
    // A remembered city that the tree lacks keeps its labels, which are what `order` sends.
    return known ? [...known] : [province, city].map((label) => ({ label, value: '' }))
  })
  const cardNumber = prefilled(({ card_num }) => card_num)
  const user_ext = prefilled((account) => account.user_ext)
  /** The second company also wants to know the account's holder. */
  const asksHolder = computed(() => current.value === 1)

  const missing = computed(() => {
    if (!region.value.length) return '请选择省份'
    if (!cardNumber.value.trim()) return '请输入户号'
    if (asksHolder.value && user_ext.value.trim().length < 6) return '请输入身份证后六位'
    return product.value ? '' : '暂无可充值的产品'
  })

  const order = () => ({
    province: region.value[0]!.label,
    city: region.value[1]!.label,
    type: current.value,
    paytype: { 1: '0', 2: '1' }[type.value!] ?? '',
    card_num: cardNumber.value.trim(),
    livepay_id: product.value!.id,
    ...(asksHolder.value && { user_ext: user_ext.value }),
  })

  const entries = { current, company, type, products, product, region, cardNumber, user_ext, asksHolder, missing }
  return { cities, companies, entries: reactive(entries), choose, order }
}
