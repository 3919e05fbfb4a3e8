import { ref } from 'vue'
import { getOrderCoupons, settleOrder, type Fields } from '../../domain/settlement/api'
import {
  commonFields,
  commonPicks,
  recommendation,
  startingChoices,
  type CommonChoices,
} from '../../domain/settlement/choices'
import { usePricedChoices, type PricedChoices, type Reading } from '../../domain/settlement/pricedChoices'
import { charges, type Settlement } from '../../domain/settlement/settlement'
import { useLoad } from '../../platform/useLoad'
import { isPositive } from '../../ui/format'

/** An order of one merchant takes one shop coupon and one card at most; "" is none. */
export interface LocalChoices extends CommonChoices {
  couponId: string
  cardId: string
  /** The buyer has said no to cards, so none is picked for them. */
  declinedCards: boolean
  integrationUseStatus: boolean
}
export type LocalOrder = PricedChoices<LocalChoices, Settlement>

export const localChoices: LocalChoices = {
  ...startingChoices,
  couponId: '',
  cardId: '',
  declinedCards: false,
  integrationUseStatus: true,
}

export type Position = { latitude: number; longitude: number }

interface Options<Choices> {
  shopId: string
  start: Choices
  /** What is bought. */
  lines: (choices: Choices) => Fields
  /** The page's own fields of both the settlement and the order. */
  fields: (choices: Choices) => Fields
  position?: () => Promise<Position | undefined>
  /** What an answer says of the page's own choices; the deductions are read for it. */
  read: (price: Settlement, asked: Choices) => Reading<Choices>
}

/** The server picks the deductions in a first settlement only; a platform coupon it may recommend in any. */
function readDeductions(price: Settlement, asked: LocalChoices): Reading<LocalChoices> {
  if (!asked.first) return recommendation(price, asked)
  const { coupon_id = [], postcard = [], platform_coupon_id } = price.postparms ?? {}
  const couponId = coupon_id.at(-1)?.coupon_id ?? ''
  const picks = { ...commonPicks(price), couponId, cardId: postcard[0]?.card_no ?? '' }
  // Where it has named one, or "0" for none, that is its choice.
  const platform = platform_coupon_id ? {} : recommendation(price, { ...asked, ...picks })
  // A first settlement is sent without shop coupon, so one that the buyer brought takes another.
  const brought = asked.couponId && !couponId ? { couponId: asked.couponId } : {}
  return { adopted: { ...picks, ...platform.adopted }, wanted: { ...brought, ...platform.wanted } }
}

/** What the cart checkout and the single-offer checkout share: the choices, their price and the order's making. */
export function useLocalOrder<Choices extends LocalChoices>({ shopId, lines, ...page }: Options<Choices>) {
  const vipPrice = ref('0')
  const remark = ref('')

  const order = usePricedChoices<Choices, Settlement>({
    start: page.start,
    charges,
    async settle(choices, last) {
      const sent = choices.first ? { ...choices, couponId: '', useSmartId: '' } : choices
      const fields = {
        ...(await orderFields(sent, last)),
        ...page.fields(choices),
        ...((await page.position?.()) ?? { latitude: '', longitude: '' }),
        bargain_launch_id: '',
        credit: choices.integrationUseStatus ? '1' : '0',
        first: choices.first ? '1' : '0',
      }
      const answer = await settleOrder(fields, last !== undefined)
      return answer.data.shop.length ? answer : { ...answer, none: true }
    },
    read(price, asked) {
      if (asked.first && asked.isUseVip) vipPrice.value = price.member_discount_amount
      init_couponList(price, asked)
      const deductions = readDeductions(price, asked)
      const own = page.read(price, asked)
      return {
        adopted: { ...deductions.adopted, ...own.adopted } as Partial<Choices>,
        wanted: { ...deductions.wanted, ...own.wanted } as Partial<Choices>,
      }
    },
  })

  let couponQuery: Fields = {}
  let listing: Promise<void> | undefined
  const coupons = useLoad(() => getOrderCoupons(couponQuery), { later: true, optional: true, aside: true })

  function init_couponList({ couponlist }: Settlement, choices: Choices) {
    if (!couponlist) return
    couponQuery = { ...lines(choices), select_coupon_ids: couponlist, is_vip_use: choices.isUseVip ? '1' : '0' }
    listing = coupons.again()
  }

  async function findCoupon(coupon_id: string) {
    const listed = () => [coupons.data?.usable, coupons.data?.unusable].flat().find((one) => one?.id === coupon_id)
    if (!listed()) await listing
    const { id, shop_id } = listed()?.asSent ?? {}
    return [{ coupon_id: id ?? coupon_id, shop_id: shop_id || Number(shopId) }]
  }

  const orderFields = async (choices: Choices, last: Settlement | undefined): Promise<Fields> => ({
    ...lines(choices),
    ...commonFields(choices, last),
    coupon_id: choices.couponId && (await findCoupon(choices.couponId)),
    card: choices.cardId && [{ card_no: choices.cardId, shop_id: Number(shopId) }],
  })

  /** All that an order of these choices is sent with. */
  const submission = async (choices: Choices, price: Settlement, more: Fields): Promise<Fields> => ({
    ...(await orderFields(choices, price)),
    ...page.fields(choices),
    credit: choices.integrationUseStatus && isPositive(price.credit_discount_amount) ? '1' : '0',
    // One that was spent meanwhile takes nothing off.
    ...(!isPositive(price.discount_amount) && { coupon_id: '' }),
    remark: remark.value && [{ shop_id: Number(shopId), remark: remark.value }],
    ...more,
  })

  return { order, coupons, vipPrice, remark, submission }
}
