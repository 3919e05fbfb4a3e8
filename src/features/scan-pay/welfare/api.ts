import { amount, record, text } from '../../../platform/clean'
import { myRequest } from '../../../platform/request'

/** 409: the card is used. `user_vip` is the account that would receive it. */
export const getCardPreview = (key: string) =>
  myRequest({
    url: 'card/cardCashInactivateTips',
    method: 'POST',
    data: { key },
    as: record({ shop_name: text, card_no: text, user_vip: text, amount }),
    loading: false,
    redirect: false,
  })
