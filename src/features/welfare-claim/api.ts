import { unionShop } from '../../domain/card/unionShops'
import { readByPost } from '../../platform/calls'
import { amount, list, num, record, text, type Clean } from '../../platform/clean'

const waitingCard = record({ key: text, card_amount: amount, shop_num: num, ShopTable: record({ name: text }) })
export type WaitingCard = Clean<typeof waitingCard>

export const getWelfareList = () => readByPost('card/checkCardCashInactivateData', {}, list(waitingCard))

export const getClaimedCard = (card_number: string) =>
  readByPost(
    'card/getTheDetails',
    { card_number },
    record({ shop_name: text, mobile: text, amount: text, cardList: list(unionShop) }),
  )
