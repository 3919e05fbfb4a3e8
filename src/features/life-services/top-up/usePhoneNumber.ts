import { computed, ref, shallowRef } from 'vue'
import { onShown } from '../../../engine/page'
import { onlyNewest } from '../../../platform/newest'
import { useLoad } from '../../../platform/useLoad'
import { toast } from '../../../ui/feedback'
import { getAttribution, getPhoneProducts, type Attribution, type PhoneProduct } from './api'

/** The number being keyed, its operator, and what that operator offers. */
export function usePhoneNumber() {
  const digits = ref('')
  const phoneNumber = computed(() => digits.value.replace(/^(\d{3})(?=\d)/, '$1  ').replace(/( \d{4})(?=\d)/, '$1  '))
  const prefix = computed(() => digits.value.slice(0, 7))

  /** Stays on screen until the next one is known, so it remembers whose it is. */
  const attributionData = shallowRef<Attribution & { prefix: string }>()
  const prodata = shallowRef<PhoneProduct[]>([])
  const product = shallowRef<PhoneProduct>()
  /** Chosen since the lookup began: its amount stays chosen among the operator's products. */
  let wished: PhoneProduct | undefined
  const choose = (one?: PhoneProduct) => (wished = product.value = one)
  const isWished = (one: PhoneProduct) => one.faceprice === wished?.faceprice && one.paytype === wished.paytype

  let askedIsp = ''
  const offeredIsp = ref('')

  const offer = useLoad(() => getPhoneProducts(askedIsp), {
    onData({ pro }) {
      offeredIsp.value = askedIsp
      if (!pro) return
      prodata.value = [...pro.fast, ...pro.slow]
      product.value = prodata.value.find(isWished) ?? prodata.value[0]
    },
  })

  function loadProducts(isp = '') {
    askedIsp = isp
    return offer.again()
  }

  // Prices may have changed while the page was away; what is chosen stays chosen.
  onShown(() => {
    if (!offer.data || offer.loading) return
    wished = product.value
    void offer.again()
  })

  const { begin } = onlyNewest()
  async function lookUp() {
    const isNewest = begin()
    const asked = prefix.value
    const { code, msg, data } = await getAttribution(asked)
    if (!isNewest() || asked !== prefix.value) return
    if (code !== 1) return toast(msg)
    attributionData.value = { ...data, prefix: asked }
    await loadProducts(data.isp)
  }

  async function enter(next: string) {
    if (next.length > 11 || next === digits.value) return
    digits.value = next
    if (next.length <= 7) wished = undefined
    if (next.length === 7) await lookUp()
    else if (!next) await loadProducts()
  }

  /** The operator and the products on screen are those of this very number. */
  const isReady = computed(() => {
    const known = attributionData.value
    return digits.value.length === 11 && known?.prefix === prefix.value && known.isp === offeredIsp.value
  })

  /** Makes up for a lookup that failed or is late; the amount that the user has chosen stays chosen. */
  async function catchUp() {
    if (isReady.value || digits.value.length < 11) return
    wished = product.value
    await lookUp()
  }

  return {
    digits,
    phoneNumber,
    attributionData,
    offer,
    prodata,
    product,
    isReady,
    choose,
    catchUp,
    keyboardChange: (key: string) => enter(digits.value + key),
    backspace: () => enter(digits.value.slice(0, -1)),
  }
}
