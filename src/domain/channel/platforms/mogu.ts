import type { Query } from '../../../engine/address'
import { amount, id, list, num, orZero, record, text, type Clean } from '../../../platform/clean'
import { toFen, yuan } from '../../../ui/format'
import {
  at,
  earning,
  fetchAs,
  fetchGoods,
  one,
  ordersOf,
  preparedCard,
  preparedGoods,
  promote,
  sales,
  topicOf,
  unlessZero,
  untilEmpty,
  untilShort,
} from '../answers'
import type { Batch, Card, Platform, Turn } from '../platform'
import type { References } from '../queries'
import { appNamed } from '../ways'

const item = record({
  itemId: id,
  itemUrl: text,
  title: text,
  shopTitle: text,
  pictUrl: text,
  pictUrlForH5: text,
  afterCouponPrice: amount,
  zkPrice: amount,
  couponAmount: orZero(amount),
  couponLeftCount: num,
  biz30day: sales,
  ...earning,
})
type Item = Clean<typeof item>
type Reference = References['mogu']

const topicGoods = at('data', preparedGoods({ item_id: id, itemUrl: text, biz30day: sales }))

const card = (goods: Item): Card<Reference> => ({
  image: goods.pictUrlForH5,
  title: goods.title,
  markPrice: goods.afterCouponPrice,
  linePrice: goods.zkPrice,
  expectCredit: goods.expectCredit,
  reference: { data: { url: goods.itemUrl, itemId: goods.itemId } },
})

const search = (
  { page, shown }: Turn,
  asked: Query,
  make: (items: Item[], complete: boolean) => Batch<Card<Reference>>,
) =>
  fetchAs(
    'mogu/search',
    { ...asked, pageNo: page, pageSize: '10', hasCoupon: '' },
    at('result.data', record({ items: list(item), total: num })),
    ({ items, total }) => make(items, shown + items.length >= total),
  )

export default {
  code: 'mogu',
  name: '蘑菇街',
  shortName: '蘑菇',
  color: '#f5467c',
  kind: 7,
  way: (link) => ({ address: `mogujie://${link}`, app: appNamed('com.mogujie'), otherwise: link }),

  home: {
    feed: (turn) =>
      search(turn, { keyword: '', sortType: '' }, (items, complete) => ({
        rows: items.map((goods) => ({ ...card(goods), sellNum: goods.biz30day })),
        last: complete || !items.length,
      })),
    column: (column) => topicOf('otherPages/pages/mogu/speical', column, column.link.parma.material_id),
  },

  topic: {
    api: 'mogu',
    list:
      ({ url, parma }) =>
      ({ page }) =>
        fetchAs(url, { material_id: parma, page_no: page, page_size: 10 }, topicGoods, (found) =>
          untilShort(
            found.map((goods) => ({
              ...preparedCard(goods),
              sellNum: goods.biz30day,
              reference: { data: { url: goods.itemUrl, itemId: goods.item_id } },
            })),
          ),
        ),
    noEmptyNotice: true,
  },

  search: {
    orders: {
      overall: { sortType: '0' },
      sales: { sortType: '32' },
      priceUp: { sortType: '21' },
      priceDown: { sortType: '22' },
      pointsUp: { sortType: '11' },
      pointsDown: { sortType: '12' },
    },
    find: (turn, keyword, order) =>
      search(turn, { keyword, ...order }, (items, looksLast) => ({ ...untilEmpty(items.map(card)), looksLast })),
  },

  detail: {
    path: 'otherPages/pages/mogu/detail',
    load({ data }) {
      if (!data?.url) return undefined
      return fetchGoods('mogu/detail', { url: data.url }, one('result.data', item), (goods) => ({
        title: goods.title,
        pictures: [goods.pictUrl],
        listPrice: goods.zkPrice,
        price: goods.afterCouponPrice,
        coupon: goods.couponLeftCount ? unlessZero(goods.couponAmount) : undefined,
        sales: goods.biz30day,
        shop: { name: goods.shopTitle },
        expectCredit: goods.expectCredit,
        step_desc: goods.step_desc,
        convert: () => promote('mogu/promotion', { itemid: goods.itemId, promid: '' }, 'result.data.url'),
      }))
    },
    strikesListPrice: true,
  },

  orders: ordersOf(
    record({ add_time: num, goods: list(record({ mainImg: text, name: text, price: amount, productUrl: text })) }),
    ({ add_time, goods }) => ({
      payTime: add_time,
      goods: goods.map(({ mainImg, name }) => ({ image: mainImg, title: name })),
      price: yuan(goods.reduce((sum, { price }) => sum + toFen(price), 0)),
      url: goods[0]?.productUrl ?? '',
    }),
    ({ url }) => ({ data: { url } }),
  ),
} satisfies Platform<Reference>
