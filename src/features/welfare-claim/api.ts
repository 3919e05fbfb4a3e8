import { unionShop } from '../../domain/card/unionShops'
import { amount, list, num, record, text, type Clean } from '../../platform/clean'
import { myRequest } from '../../platform/request'

const waitingCard = record({ key: text, card_amount: amount, shop_num: num, ShopTable: record({ name: text }) })
export type WaitingCard = Clean<typeof waitingCard>

export const getWelfareList = () =>
  myRequest({ url: 'card/checkCardCashInactivateData', method: 'POST', as: list(waitingCard), loading: false })

export const getClaimedCard = (card_number: string) =>
  myRequest({
    url: 'card/getTheDetails',
    method: 'POST',
    data: { card_number },
    as: record({ shop_name: text, mobile: text, amount: text, cardList: list(unionShop) }),
    loading: false,
  })
