import { reactive } from 'vue'
import { getOrderCoupons, settleOrder, type Fields } from '../../domain/settlement/api'
import {
  commonFields,
  commonPicks,
  recommendation,
  startingChoices,
  type ByShop,
  type CommonChoices,
} from '../../domain/settlement/choices'
import { usePricedChoices, type Reading } from '../../domain/settlement/pricedChoices'
import { mayHaveEnded } from '../../domain/settlement/saleEnd'
import { charges, type Settlement } from '../../domain/settlement/settlement'
import { useLoad } from '../../platform/useLoad'
import { toast } from '../../ui/feedback'
import { isPositive, toFen } from '../../ui/format'

/** Points are used, this many. */
export interface Points {
  jifenRadio: boolean
  jifenNumber: string
}

export interface MallChoices extends CommonChoices, Points {
  addressId: string
  couponMap: ByShop
  cardMap: ByShop
}

const start: MallChoices = {
  ...startingChoices,
  addressId: '',
  couponMap: new Map(),
  cardMap: new Map(),
  jifenRadio: true,
  jifenNumber: '',
}

export const byShop = (chosen: ByShop, key: string) =>
  [...chosen].map(([shop, id]) => ({ [key]: id, shop_id: Number(shop) }))

export function serverPicks(price: Settlement): Partial<MallChoices> {
  const { coupon_id = [], postcard = [] } = price.postparms ?? {}
  return {
    ...commonPicks(price),
    couponMap: new Map(coupon_id.map((pick) => [pick.shop_id, pick.coupon_id])),
    cardMap: new Map(postcard.map((pick) => [pick.shop_id, pick.card_no])),
  }
}

/** Points that deduct nothing stay out of the order, and so does a coupon that was spent meanwhile. */
export const untaken = (price: Settlement): Fields => ({
  ...(!isPositive(price.credit_discount_amount) && { credit: '0' }),
  ...(!isPositive(price.discount_amount) && { coupon_id: '' }),
})

/** An answer may allow more points than it was asked to use. Those would change the amounts, so they are priced first. */
export function readPoints(
  { all_shop_credit: jifenNumber }: Settlement,
  asked: Points & { first: boolean },
): Reading<Points> {
  const jifenRadio = asked.jifenRadio && isPositive(jifenNumber)
  const more = jifenRadio && !asked.first && toFen(jifenNumber) > toFen(asked.jifenNumber)
  return more ? { wanted: { jifenNumber } } : { adopted: { jifenRadio, jifenNumber } }
}

/** The choices of an online order, their price and the order's making. `ids` names what is bought. */
export function useMallOrder(ids: Fields, recuperation: boolean) {
  /** What the VIP discount is worth; still told while it is switched off. */
  const offers = reactive({ vipPrice: '0' })

  const orderFields = (choices: MallChoices, last: Settlement | undefined): Fields => ({
    ...ids,
    ...commonFields(choices, last),
    address_id: choices.addressId,
    coupon_id: choices.couponMap.size ? byShop(choices.couponMap, 'coupon_id') : '',
    card: byShop(choices.cardMap, 'card_no'),
    credit: choices.jifenRadio ? choices.jifenNumber : '0',
    distribution_type: recuperation ? '3' : '0',
    is_smart_card: 0,
  })

  const settle = (choices: MallChoices, last: Settlement | undefined) =>
    settleOrder({ ...orderFields(choices, last), bargain_launch_id: '', first: choices.first ? '1' : '0' }, !!last)

  function read(price: Settlement, asked: MallChoices): Reading<MallChoices> {
    if (asked.first) offers.vipPrice = price.member_discount_amount
    if (asked.addressId && !price.address && !recuperation) toast('收货地址已被删除，请重新选择')
    init_couponList(price, asked)

    const picks = asked.first ? serverPicks(price) : {}
    const platform = recommendation(price, { ...asked, ...picks })
    const points = readPoints(price, asked)
    return {
      adopted: { ...picks, ...platform.adopted, ...points.adopted, addressId: price.address?.id ?? '' },
      wanted: { ...platform.wanted, ...points.wanted },
    }
  }

  const order = usePricedChoices({ start, settle, read, charges, mayHaveEnded })

  let couponQuery: Fields = {}
  const coupons = useLoad(() => getOrderCoupons(couponQuery), { later: true, optional: true, aside: true })

  /** Which shop coupons are usable depends on the VIP discount, on those in use, and on what a page above has added. */
  function init_couponList({ couponlist, goods_amount }: Settlement, { isUseVip, couponMap }: MallChoices) {
    const isNew = couponlist !== order.data?.couponlist || goods_amount !== order.data.goods_amount
    const changed = isUseVip !== order.priced.isUseVip || couponMap !== order.priced.couponMap
    if (!couponlist || !(isNew || changed || coupons.failed)) return
    couponQuery = { ...ids, select_coupon_ids: couponlist, is_vip_use: isUseVip ? '1' : '0' }
    void coupons.again()
  }

  /** What other choices would cost; nothing of it is taken over. */
  const preview = (change: Partial<MallChoices>) => settle({ ...order.priced, ...change }, order.data)

  /** All that an order of these choices is sent with. */
  const submission = (choices: MallChoices, price: Settlement, more: Fields): Fields => ({
    ...orderFields(choices, price),
    ...untaken(price),
    pay_way: '1',
    ...more,
  })

  return { order, offers, coupons, preview, submission }
}
export type MallOrder = ReturnType<typeof useMallOrder>
