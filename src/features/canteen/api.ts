import type { Id } from '../../base/types'
import { readByPost } from '../../platform/calls'
import { changeBy } from '../../platform/change'
import { amount, id, list, num, record, text, type Clean, type Shape } from '../../platform/clean'
import { myRequest } from '../../platform/request'
import type { PageFields } from '../../platform/usePagedList'

/* Several canteen systems stand side by side; `EasyConfigId` names one. */

/** The system whose cards are bound by SMS code, and the one meant where none is named. */
export const firstConfigId = '1'

const load = <T>(action: string, as: Shape<T>, data: object = {}) => readByPost(`EasyCard/${action}`, data, as)

const easyCardType = record({
  id,
  title: text,
  logo: text,
  /** Needs no binding. */
  is_easy_card: (value) => value === true || num(value) !== 0,
})
export type EasyCardType = Clean<typeof easyCardType>

export const getBindCardType = () => load('bindTypeLists', list(easyCardType))

export const getBindCardList = () =>
  load('bindCardLists', list(record({ balance: amount, EasyConfig: record({ id, title: text, bg_image: text }) })))

export const cardInfo = record({
  /** 0 no card is registered for the sign-in's number, 1 one is found, 2 it is bound. */
  status: num,
  EasyConfigId: id,
  mobile: text,
  employee_name: text,
  employee_num: text,
  logo: text,
  /** The address of the authorisation notice. */
  easy_card_txt: text,
})
export type CardInfo = Clean<typeof cardInfo>

export const checkCard = () => load('checkCard', cardInfo)

export const bindEasyCard = (data: { mobile: string } & ({ EasyConfigId: Id } | { verification_code: string })) =>
  changeBy(myRequest({ url: 'EasyCard/bindEasyCard', method: 'POST', data, loading: false }))

const easyCardInfo = record({ accNum: text, title: text, balance: amount, suitable_shop_num: num, card_explain: text })

export const getEasyCard = (EasyConfigId: Id) => load('getAccountInfo', easyCardInfo, { EasyConfigId })

const easyCardOrder = record({
  id,
  /** 1 a refund, any other money spent. */
  order_type: num,
  refund_sn: text,
  order_sn: text,
  change_amount: amount,
  create_time: text,
  order_id: id,
  /** "orderOffline" scan-to-pay, "order" an online order, "hotel". */
  type: text,
})
export type EasyCardOrder = Clean<typeof easyCardOrder>

export const getConsumeList = (EasyConfigId: Id, page: PageFields) =>
  load('getOrderLists', list(easyCardOrder), { ...page, EasyConfigId })
