import { amount, id, list, num, record, text } from '../../platform/clean'
import { myRequest } from '../../platform/request'
import type { PageFields } from '../../platform/usePagedList'

/** What others look for, the most wanted first. */
export const getHotSearch = () => myRequest({ url: 'search/hotSearch', loading: false, as: list(text) })

const suggestion = record({
  id,
  name: text,
  image: text,
  stock: num,
  min_price: amount,
  market_price: text,
  gift_integral: text,
  goods_label: num,
})

export const guessLikeGoods = (page: PageFields) =>
  myRequest({
    url: 'vorlix/Search/guessLikeGoods',
    data: page,
    loading: false,
    as: record({ lists: list(suggestion), count: num }),
  })
