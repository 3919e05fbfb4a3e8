import type { Id } from '../../base/types'
import { unionShop } from '../../domain/card/unionShops'
import { read, readByPost } from '../../platform/calls'
import { change } from '../../platform/change'
import {
  amount,
  flag,
  id,
  list,
  maybe,
  num,
  orZero,
  pointsOrZero,
  record,
  text,
  type Clean,
  type Shape,
} from '../../platform/clean'
import type { PageFields } from '../../platform/usePagedList'

/** 0 a member card, 1 a welfare card. */
const cardType: Shape<0 | 1> = (value) => (num(value) ? 1 : 0)

const cardFields = {
  id,
  user_card_no: text,
  card_type: cardType,
  shop_id: id,
  /** 1 a local merchant, any other an online shop. */
  shop_type: num,
  shop_name: text,
  shop_logo: text,
  /** 1 usable, 2 and 3 being refunded. */
  status: num,
  balance: amount,
  /** What is being refunded. */
  shop_card_refund: orZero(amount),
  /** The shop's recharge packages. */
  activity_list: list((offer) => offer),
  give_credit_growth: num,
}
const card = record(cardFields)
export type Card = Clean<typeof card>

/** `card_list` can hold fewer shops than `card_num` counts. */
const listedCard = record({ ...cardFields, card_num: num, card_list: list(unionShop) })
export type ListedCard = Clean<typeof listedCard>

export const getCards = (card_type: number) => read('card/newUserCardList', { card_type }, list(listedCard))

const cardDetails = record({
  ...cardFields,
  is_recuperation: num,
  cardNums: num,
  cardList: list(unionShop),
  /** A supervision platform holds the money. */
  supervision_platform: flag,
  /** False while it is too early for a refund. */
  is_click: maybe(flag),
  qrcode: text,
  barcode: text,
  card_use_explain: text,
  content_text: text,
})
export type CardDetails = Clean<typeof cardDetails>

export const getCardDetails = (user_card_no = '') => read('card/cardDetails', { user_card_no }, cardDetails)

export const delCard = (user_card_no: string) => change('card/delCard', { user_card_no })

/** Hands the till's record back, with the wallet password in it. */
export const confirmPayment = (payment: object) =>
  change('card/confirmPayment', { socket_json: JSON.stringify(payment) })

const cardBill = record({
  id,
  /** 0 spent, 1 topped up, 2 refunded, 3 card returned. */
  bill_type: num,
  /** Where it was spent: 0 an order, 1 at a counter, 2 by scan-to-pay, 3 a hotel, 4 a meal. */
  is_shop: maybe(num),
  out_trade_no: text,
  order_id: id,
  order_sn: text,
  order_amount: amount,
  create_time: text,
})
export type CardBill = Clean<typeof cardBill>

export const getBills = (filter: { shop_id: Id; card_type: Id; bill_type: number }, page: PageFields) =>
  read(
    'card/cardOrderList',
    { ...filter, page_no: page.page_no, pageSize: page.page_size },
    record({ balance: amount, lists: list(cardBill), count: num }),
  )

const billOrder = record({
  order_sn: text,
  order_amount: amount,
  gift_amount: orZero(amount),
  gift_integral: pointsOrZero,
  /** The payment's trade number: of money spent, and of a top-up. */
  from_id: text,
  transaction_id: text,
  Shop: unionShop,
  /** The package that was bought. */
  Template: maybe(record({ recharge_amount: text, gift_amount: orZero(amount), gift_integral: pointsOrZero })),
})
export type BillOrder = Clean<typeof billOrder>

const billDetail = record({
  bill_type: num,
  create_time: text,
  is_recuperation: num,
  order: maybe(billOrder),
  /** Of a payment at the counter: what it took, and what it left. */
  order_amount: amount,
  balance: amount,
})

export const getBill = (out_trade_no: string | undefined, is_scan: 0 | 1) =>
  read('card/cardOrderInfo', { out_trade_no, is_scan }, billDetail)

export const getPaySort = () =>
  readByPost('setting/getCardLists', {}, record({ vip_card: flag, card_lists: list(card) }))

export const setCardPaySort = (isOpen: boolean, cards: Card[]) =>
  change('setting/setCardPaySort', { is_open: Number(isOpen), ids: cards.map((one) => one.id).join(',') })
