/*
 * Combines what a shop offers on a card with what the person already holds; it only reads and
 * never issues a card.
 */
import type { Person, World } from '../kit'
import { cardsOf, type Card } from './cards'
import { yuanText } from './money'
import type { Shop } from './shops'

type Issuer = Pick<Shop, 'id' | 'name' | 'recharge_list' | 'is_welfare'>

/** A shop's member card (0) or welfare card (1), with what this person has on it. */
export function cardOffer(world: World, shop: Issuer, person: Person | undefined, type: Card['type']): object {
  // Without recharge offers, or for a welfare card the shop doesn't have, the answer is an empty
  // object.
  if (!shop.recharge_list.length || (type === 1 && !shop.is_welfare)) return {}
  // A card deleted at zero balance isn't in `cardsOf`, so it counts as not held.
  const held = person && cardsOf(world, person.id).find((card) => card.shop === shop.id && card.type === type)
  return {
    card_no: held?.no ?? '',
    shop_id: shop.id,
    balance: held ? yuanText(held.balance) : 0,
    status: held?.status ?? 0,
    ActivityRechargeTable: shop.recharge_list,
    card_use_explain: `<p>1. 本卡可在${shop.name}消费时抵扣，不设有效期。</p><p>2. 未使用的本金随时可退，赠送金额不予退还。</p><p>3. 充值资金由银行存管。</p>`,
    ...(type === 1 && { shop_num: held?.shops.length ?? 1, card_txt: '企业福利之选，可与店内优惠同享' }),
  }
}
