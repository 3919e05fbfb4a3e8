import type { Id } from '../../base/types'
import { read, readByPost } from '../../platform/calls'
import { change, type Change } from '../../platform/change'
import { id, list, maybe, num, points, pointsOrZero, record, text, type Clean } from '../../platform/clean'
import { glance } from '../../platform/redeem'
import type { PageFields } from '../../platform/usePagedList'
import { toFen } from '../../ui/format'
import { pendingOrder } from './pendingOrders'

/** The points' lists count their pages by names of their own. */
const paged = ({ page_no, page_size }: PageFields) => ({ page: page_no, limit: page_size })

export const getUserCredit = () =>
  read(
    'credit/getusercredit',
    {},
    record({
      credit_integral: points,
      /** Earned, and not credited yet. */
      recordedCredit: pointsOrZero,
      /** One that waits for its receipt to be confirmed. */
      order: maybe(record({ give_credit: num })),
      special_credit_desc: text,
    }),
  )

const recommended = record({
  id,
  image: text,
  name: text,
  goods_price_integral: points,
  shoptype: maybe(num),
  shop: record({ shoptype: num }),
  shop_id: id,
  shop_way: num,
  spec_type: num,
})
export type Recommended = Clean<typeof recommended>

export const getRecommended = () =>
  read(
    'vorlix/goods/integralPreferred',
    { field: 'recommend', quite: 'eq', page_no: 1, page_size: 3 },
    record({ data: list(recommended) }),
  )

const ledgerRow = record({
  id,
  uselogo: text,
  /** Empty for the platform. */
  shopname: text,
  msg: text,
  create_time: text,
  /** With its sign. */
  credit: text,
  /** 0 income, 1 spending. */
  ctype: num,
  /** 1 an order, 2 scan-to-pay, 3 a grant, 6 a hotel, 7 a meal. */
  order_soure: num,
  order_id: id,
  /** Who made a grant. */
  remark: text,
})
export type LedgerRow = Clean<typeof ledgerRow>

export const getCreditList = (page: PageFields, filter: { year: number; month: number; ctype: '' | 0 | 1 }) =>
  readByPost(
    'credit/getcreditlist',
    { ...paged(page), ...filter },
    record({ lists: list(ledgerRow), count: num, increasecredit: pointsOrZero, reducecredit: pointsOrZero }),
  )

export const getPendingChannels = () =>
  readByPost(
    'credit/get_recorded_order',
    {},
    record({ recordedCredit: pointsOrZero, tablist: list(record({ channel_name: text, channel_code: text })) }),
  )

export const getPendingOrders = (type: string, page: PageFields) =>
  readByPost(
    'credit/get_recored_order_list',
    { type, ...paged(page) },
    record({ lists: list(pendingOrder(type)), count: num }),
  )

const shopPoints = record({
  shopid: id,
  logo: text,
  name: text,
  credit: points,
  /** Where else these points pay. */
  relationshop: list(record({ id, logo: text, sspname: text })),
})
const boundPoints = record({ special_credit: points, list: record({ lists: list(shopPoints), count: num }) })

export const getSpecialCredit = (page: PageFields) =>
  read('credit/getSpecialCreditDetail', paged(page), (data) => {
    const { special_credit, list: shops } = boundPoints(data)
    return { special_credit, ...shops }
  })

// Points cards

export const getPointsCard = (key: string, openid: string) =>
  read('credit/integralcard', { key, openid }, record({ name: text, card_no: text, amount: points }))

async function boundTotal() {
  const bound = await glance(() => getSpecialCredit({ page_no: 1, page_size: 1 }))
  return bound?.code === 1 ? toFen(bound.data.special_credit) : undefined
}

/** A browser can have sent the card twice. It is refused as used then, though it has just brought its `amount`. */
export async function exchangePointsCard(key: string, amount: string): Promise<Change> {
  const before = await boundTotal()
  const ended = await change('credit/integralexchange', { key })
  if (ended.is !== 'refused' || !ended.verdict || before === undefined) return ended
  return (await boundTotal()) === before + toFen(amount) ? { is: 'done', data: {}, msg: '' } : ended
}

export const getShopCredit = (shop_id: Id) =>
  readByPost(
    'credit/shopcredit',
    { shop_id },
    record({ name: text, card_no: text, credit: maybe(points), qrcode: text, barcode: text }),
  )
