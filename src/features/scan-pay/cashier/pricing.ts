import { computed, onScopeDispose, reactive, ref, shallowRef } from 'vue'
import { onlyNewest } from '../../../platform/newest'
import { NoAnswer, type ApiResult } from '../../../platform/request'
import { toast } from '../../../ui/feedback'
import { isPositive, toFen } from '../../../ui/format'
import { afterKey } from './amount'
import { getDefaultPricing, getPlatCouponIds, getPricing, getShopCouponIds, type Till } from './api'
import type {
  CouponIds,
  Deductions,
  InitData,
  Quote,
  ScanPayCard,
  ScanPayCoupon,
  ScanPayEwallet,
  ScanPayPricing,
} from './records'

export interface CouponList {
  usable: ScanPayCoupon[]
  unusable: ScanPayCoupon[]
}

/** Awaits an answer of the pricing under way and gives its data; shows a refusal. An overtaken pricing ends here. */
type Ask = <T>(call: Promise<ApiResult<T>>) => Promise<T | undefined>
class Overtaken extends Error {}

type Choice = [change: Partial<Deductions>, byPoints?: boolean]

export const withId = <T>(list: T[] | undefined, field: keyof T, id: string | number): T | undefined =>
  list?.find((one) => String(one[field]) === String(id))

const ewalletsOf = ({ ewallet }: Pick<InitData, 'ewallet'>) => (ewallet.ewalletFlag ? ewallet.ewallets : [])

/** The most valuable, and the first among equals. */
const bestOf = (coupons: ScanPayCoupon[]) =>
  coupons.reduce<ScanPayCoupon | undefined>(
    (best, one) => (toFen(one.couponMoney) > toFen(best?.couponMoney) ? one : best),
    undefined,
  )

/** The amount, the deductions and their price. Only the newest pricing counts, and only for the amount it was asked for. */
export function usePricing(till: () => Till) {
  const orderAmount = ref('')
  const keypad = ref(false)
  const loading = ref(false)
  /** The last price of the typed amount. */
  const quote = shallowRef<Quote>()
  /** What was chosen since; it stays where its pricing has failed, so that nothing is paid at the price before. */
  const wanted = shallowRef<Deductions>()
  const shopIds = shallowRef<CouponIds>()
  const platIds = shallowRef<CouponIds>()
  const pricedEwallets = shallowRef<ScanPayEwallet[]>()
  let lastChoice: Choice = [{}]
  const { begin, drop } = onlyNewest()

  const hasAmount = computed(() => isPositive(orderAmount.value))
  const chosen = computed<Deductions>(() => wanted.value ?? quote.value?.used ?? { useIntegral: false })

  function sorted(couponType: 0 | 1, ids?: CouponIds): CouponList {
    const all = till().initData.coupon?.filter((one) => one.couponType === couponType) ?? []
    const among = (listed: string[]) => all.filter((one) => listed.includes(String(one.couponListId)))
    return ids
      ? { usable: among(ids.availableCouponId), unusable: among(ids.disableCouponId) }
      : { usable: [], unusable: all }
  }

  function forget() {
    drop()
    loading.value = false
    lastChoice = [{}]
    quote.value = wanted.value = shopIds.value = platIds.value = pricedEwallets.value = undefined
  }

  function setAmount(text: string) {
    if (text === orderAmount.value) return
    orderAmount.value = text
    forget()
  }

  async function run(pricing: (ask: Ask) => Promise<Quote | undefined>) {
    const isNewest = begin()
    loading.value = true
    try {
      const priced = await pricing(async (call) => {
        const { code, msg, data } = await call
        if (!isNewest()) throw new Overtaken()
        return code === 1 ? data : void toast(msg)
      })
      if (!priced || !isNewest()) return
      quote.value = priced
      wanted.value = undefined
    } catch (error) {
      if (!(error instanceof Overtaken || error instanceof NoAnswer)) throw error
    } finally {
      if (isNewest()) loading.value = false
    }
  }

  /** The answer decides: what the service hasn't applied isn't in use. */
  function quoteOf(price: ScanPayPricing, ewallet?: ScanPayEwallet): Quote {
    const { coupon, prepaid } = till().initData
    const used = {
      coupon: withId(coupon, 'couponListId', price.couponListId),
      platCoupon: withId(coupon, 'couponListId', price.platformCouponListId),
      card: withId(prepaid, 'cardId', price.cardId),
      ewallet,
      useIntegral: price.point > 0,
    }
    return { orderAmount: orderAmount.value, used, price }
  }

  async function queryData(ask: Ask, deductions: Deductions, byPoints = false) {
    const price = await ask(getPricing(till(), orderAmount.value, deductions, byPoints))
    return price && quoteOf(price, deductions.ewallet)
  }

  async function updateShopCouponList(ask: Ask) {
    shopIds.value = (await ask(getShopCouponIds(till(), orderAmount.value))) ?? shopIds.value
  }

  /** Answers with the platform coupon to take beside this shop coupon. */
  async function updateCouponList(ask: Ask, { coupon, platCoupon }: Deductions) {
    const ids = await ask(getPlatCouponIds(till(), orderAmount.value, coupon))
    if (!ids) return platCoupon
    platIds.value = ids
    return bestOf(sorted(1, ids).usable)
  }

  /** The service picks the deductions. */
  function loadData() {
    forget()
    return run(async (ask) => {
      const price = await ask(getDefaultPricing(till(), orderAmount.value))
      if (!price) return undefined
      pricedEwallets.value = ewalletsOf(price)
      const picked = quoteOf(price, withId(pricedEwallets.value, 'index', price.ewalletIndex))
      const { used } = picked
      const [platCoupon] = await Promise.all([updateCouponList(ask, used), updateShopCouponList(ask)])
      const isPriced = !used.coupon || !platCoupon || platCoupon === used.platCoupon
      return isPriced ? picked : queryData(ask, { ...used, platCoupon })
    })
  }

  function choose(...choice: Choice) {
    lastChoice = choice
    const [change, byPoints] = choice
    const deductions = (wanted.value = { ...chosen.value, ...change })
    return run(async (ask) => {
      if (!('coupon' in change)) return queryData(ask, deductions, byPoints)
      const platCoupon = await updateCouponList(ask, deductions)
      return queryData(ask, (wanted.value = { ...deductions, platCoupon }))
    })
  }

  /** For a price that hasn't come, or no longer holds. */
  const priceAgain = () => choose(...lastChoice)

  /** Choosing a card or a coupon brings the points in too. */
  const andPoints = (picked: unknown) => (picked && till().initData.point ? { useIntegral: true } : {})

  onScopeDispose(forget)

  return reactive({
    orderAmount,
    hasAmount,
    keypad,
    loading,
    quote,
    chosen,
    /** The price that can be paid: it is that of all that was typed and chosen. */
    current: computed(() => (loading.value || wanted.value ? undefined : quote.value)),
    nowCouponList: computed(() => sorted(0, shopIds.value)),
    nowPlatCouponList: computed(() => sorted(1, platIds.value)),
    ewalletCardList: computed(() => pricedEwallets.value ?? ewalletsOf(till().initData)),

    openKeypad: () => void (keypad.value = true),
    press: (key: string) => setAmount(afterKey(orderAmount.value, key)),
    clear: () => setAmount(''),
    /** Closes the keypad, and has priced what has no price yet. */
    async confirmAmount() {
      keypad.value = false
      setAmount(orderAmount.value.replace(/\.$/, ''))
      if (!hasAmount.value || loading.value) return
      if (!quote.value) await loadData()
      else if (wanted.value) await priceAgain()
    },
    priceAgain,
    /** Cards and coupons may have changed: the amount stays, to be confirmed anew. */
    startOver() {
      forget()
      if (hasAmount.value) keypad.value = true
    },

    chooseCoupon: (coupon?: ScanPayCoupon) => choose({ coupon, ...andPoints(coupon) }),
    choosePlatCoupon: (platCoupon?: ScanPayCoupon) => choose({ platCoupon, ...andPoints(platCoupon) }),
    chooseVip: (card?: ScanPayCard) =>
      choose({ card, ...andPoints(card), ...(card && chosen.value.ewallet?.superCard && { ewallet: undefined }) }),
    chooseEwallet: (ewallet?: ScanPayEwallet) => choose({ ewallet, ...(ewallet?.superCard && { card: undefined }) }),
    choosePoints: (useIntegral: boolean) => choose({ useIntegral }, useIntegral),
  })
}

export type Pricing = ReturnType<typeof usePricing>
