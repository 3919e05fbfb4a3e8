import { getOrderCoupons, settleOrder, type Fields } from '../../domain/settlement/api'
import { recommendation, startingChoices, type ByShop } from '../../domain/settlement/choices'
import { usePricedChoices, type Reading } from '../../domain/settlement/pricedChoices'
import { mayHaveEnded } from '../../domain/settlement/saleEnd'
import { charges, type Settlement, type ShopCoupons } from '../../domain/settlement/settlement'
import { useLoad } from '../../platform/useLoad'
import { isPositive } from '../../ui/format'
import { getRechargeOffer } from './api'
import { byShop, readPoints, serverPicks, untaken, type MallChoices } from './mallOrder'

/** No VIP discount and no all-in-one card; and the server names shop coupons without their shops. */
export interface TravelChoices extends Omit<MallChoices, 'isUseVip' | 'useSmartId' | 'couponMap'> {
  couponIds: string[]
}

const noCards: ByShop = new Map()

const start: TravelChoices = {
  first: true,
  addressId: '',
  couponIds: [],
  platformId: '',
  usePlatform: true,
  cardMap: noCards,
  jifenRadio: true,
  jifenNumber: '',
}

/** Cards go with no coupon, and no platform coupon is picked for a buyer who has chosen them. */
export const withCards = (cardMap: ByShop): Partial<TravelChoices> =>
  cardMap.size ? { cardMap, couponIds: [], platformId: '', usePlatform: false } : { cardMap }

/** What the amounts of a first answer hold. */
function picksOf(price: Settlement): Partial<TravelChoices> {
  const { cardMap, platformId = '' } = serverPicks(price)
  const named = price.postparms?.coupon_id.map((pick) => pick.coupon_id) ?? []
  const applied = isPositive(price.discount_amount) ? price.couponlist.split(',').filter(Boolean) : []
  return { first: false, cardMap, platformId, couponIds: named.length ? named : applied }
}

/** The choices of a travel order, their price and the order's making. `ids` names what is bought. */
export function useTravelOrder(ids: Fields, entry: { couponId: string; shopId: string }) {
  /** Until the buyer chooses something, the server picks. */
  let hasChosen = false

  const credit = ({ jifenRadio, jifenNumber }: TravelChoices) => (jifenRadio ? jifenNumber : '0')

  const orderFields = (choices: TravelChoices): Fields => ({
    ...ids,
    address_id: choices.addressId,
    coupon_id: choices.couponIds.length ? choices.couponIds.map(Number) : '',
    platform_coupon_id: choices.platformId || '0',
    card: byShop(choices.cardMap, 'card_no'),
    credit: credit(choices),
    distribution_type: '3',
  })

  const settle = (choices: TravelChoices, last: Settlement | undefined) =>
    settleOrder({ ...orderFields(choices), bargain_launch_id: '', first: choices.first ? '1' : '0' }, !!last)

  function read(price: Settlement, asked: TravelChoices): Reading<TravelChoices> {
    const picks = asked.first ? picksOf(price) : {}
    const held = { ...asked, ...picks }
    availableCartList(price, asked)
    init_couponList(held, asked.first)

    const clashes = held.cardMap.size > 0 && (held.couponIds.length > 0 || held.platformId !== '')
    const platform = held.cardMap.size ? {} : recommendation(price, { ...startingChoices, ...held })
    const points = readPoints(price, asked)
    return {
      adopted: { ...picks, ...platform.adopted, ...points.adopted, addressId: price.address?.id ?? asked.addressId },
      wanted: { ...platform.wanted, ...points.wanted, ...(clashes && { cardMap: noCards }) },
    }
  }

  const order = usePricedChoices({ start, settle, read, charges, mayHaveEnded })

  let select_coupon_ids = ''
  const coupons = useLoad(() => getOrderCoupons({ ...ids, select_coupon_ids }), {
    later: true,
    optional: true,
    aside: true,
    onData: takeRecommended,
  })

  function init_couponList({ couponIds }: TravelChoices, first: boolean) {
    if (!first && !coupons.failed && couponIds === order.priced.couponIds) return
    select_coupon_ids = couponIds.join() || (first ? entry.couponId : '')
    void coupons.again()
  }

  /** Where the server has picked neither coupons nor cards, the coupons that it recommends are priced. */
  function takeRecommended({ usable }: ShopCoupons) {
    if (hasChosen || order.choices.couponIds.length || order.choices.cardMap.size) return
    const best = new Map(usable.filter(({ selected }) => selected).map(({ shop_id, id }) => [shop_id, id]))
    if (best.size) void order.choose({ couponIds: [...best.values()] })
  }

  let amounts = { order_amount: '0', integral_amount: '' }
  const recharge = useLoad(() => getRechargeOffer({ shop_id: entry.shopId, ...amounts }), {
    later: true,
    optional: true,
    aside: true,
  })

  function availableCartList({ goods_amount }: Settlement, asked: TravelChoices) {
    amounts = { order_amount: goods_amount, integral_amount: credit(asked) }
    void recharge.again()
  }

  return {
    order,
    coupons,
    recharge,
    /** Cards may have been topped up since the last time. */
    priceAnew: () => order.choose(hasChosen ? {} : start, { doubts: true }),
    choose(change: Partial<TravelChoices>) {
      hasChosen = true
      return order.choose({ ...change, first: false })
    },
    /** What these cards would pay; nothing of it is taken over. */
    preview: (cardMap: ByShop) => settle({ ...order.priced, cardMap, couponIds: [], platformId: '' }, order.data),
    /** All that an order of these choices is sent with. */
    submission: (choices: TravelChoices, price: Settlement, more: Fields): Fields => ({
      ...orderFields(choices),
      ...untaken(price),
      pay_way: '1',
      ...more,
    }),
  }
}
export type TravelOrder = ReturnType<typeof useTravelOrder>
