import { unionShop } from '../../domain/card/unionShops'
import type { PayWay } from '../../domain/pay/records'
import { read } from '../../platform/calls'
import { change } from '../../platform/change'
import { amount, flag, id, list, maybe, num, record, text, type Clean } from '../../platform/clean'

const rechargePackage = record({
  id,
  recharge_amount: amount,
  /** Only a plain 0 says that it can't be bought now. */
  is_recharge: (value) => maybe(num)(value) !== 0,
  /** Why not. */
  msg: text,
  explain_one: text,
})
export type RechargePackage = Clean<typeof rechargePackage>

const rechargeOffer = record({
  ShopTable: unionShop,
  card_no: text,
  cardBalance: amount,
  supervision_text: text,
  cardList: list(unionShop),
  activityLists: list(rechargePackage),
  remark: text,
  /** The rules, as HTML. */
  content_text: text,
  give_credit_growth: num,
  is_certification: flag,
  is_activate: flag,
  /** What a share names this page by. */
  activity_id: id,
})
export type RechargeOffer = Clean<typeof rechargeOffer>

/** The shop has no such card to offer. */
export const noOffer = 4001
export const notVerified = 405

export const getRechargeOffer = (shop_id: string, welfare: boolean) =>
  read('card/cardRechargeInfo', { shop_id, ...(welfare && { card_type: 1 }) }, rechargeOffer)

export const rechargeCard = (template_id: string, pay_way: PayWay) =>
  change('card/rechargeCard', { template_id, pay_way }, record({ order_sn: text }))
