import type { Query } from '../../../engine/address'
import { amount, id, list, orZero, record, text, type Clean, type Shape } from '../../../platform/clean'
import {
  at,
  earning,
  fetchAs,
  fetchGoods,
  one,
  ordersOf,
  promote,
  rounded,
  sales,
  topicOf,
  unlessZero,
  untilEmpty,
} from '../answers'
import type { Card, Platform } from '../platform'
import type { References } from '../queries'
import { appNamed } from '../ways'

const item = record({
  commodityInfo: record({
    commodityCode: id,
    supplierCode: id,
    commodityName: text,
    supplierName: text,
    sellingPoint: text,
    pictureUrl: list(at('picUrl', text)),
    commodityPrice: amount,
    snPrice: amount,
    monthSales: sales,
    ...earning,
  }),
  categoryInfo: record({ thirdSaleCategoryName: text }),
  couponInfo: record({ couponValue: orZero(amount) }),
  arrivalPrice: amount,
})
type Item = Clean<typeof item>
type Reference = References['suning']

/** A search's last element is no goods, and may be empty: it goes before empty ones are dropped. */
const found: Shape<Item[]> = at('data', (value) => list(item)(Array.isArray(value) && value.slice(0, -1)))

const card = ({ commodityInfo: goods }: Item): Card<Reference> => ({
  image: goods.pictureUrl[0] ?? '',
  title: goods.commodityName,
  markPrice: goods.commodityPrice,
  linePrice: goods.snPrice,
  expectCredit: goods.expectCredit,
  reference: {
    data: {
      commodityStr: `${goods.commodityCode}-${goods.supplierCode}`,
      mertCode: goods.supplierCode,
      commCode: goods.commodityCode,
    },
  },
})

const feedCard = (goods: Item) => ({
  ...card(goods),
  markPrice: rounded(goods.commodityInfo.commodityPrice),
  linePrice: rounded(goods.commodityInfo.snPrice),
  sellNum: goods.commodityInfo.monthSales,
})

const topicCard = (goods: Item) => ({
  ...card(goods),
  shopName: goods.commodityInfo.supplierName,
  sellNum: goods.commodityInfo.monthSales,
  notes: [goods.commodityInfo.sellingPoint, goods.categoryInfo.thirdSaleCategoryName],
})

const search = (pageIndex: number, asked: Query, cards: (all: Item[]) => Card<Reference>[]) =>
  fetchAs('suning/search', { ...asked, size: '10', pageIndex }, found, (all) => ({
    rows: cards(all),
    last: !all.length,
  }))

export default {
  code: 'suning',
  name: '苏宁',
  color: '#f7a400',
  kind: 4,
  way: (link) => ({ address: `suning://${link}`, app: appNamed('com.suning.mobile.ebuy'), otherwise: link }),

  home: {
    // Suning lists nothing without a word.
    feed: ({ page }) => search(page, { keyword: '婴儿', sortType: '' }, (all) => all.map(feedCard)),
    column: (column) => topicOf('otherPages/pages/suning/speical', column, column.link.parma.eliteId),
  },

  topic: {
    api: 'suning',
    list:
      ({ url, parma }) =>
      ({ page }) =>
        fetchAs(url, { eliteId: parma, pageIndex: page, page_size: 10 }, at('data', list(item)), (all) =>
          untilEmpty(all.map(topicCard)),
        ),
  },

  search: {
    orders: {
      overall: { sortType: '1' },
      sales: { sortType: '2' },
      priceUp: { sortType: '3' },
      priceDown: { sortType: '4' },
      pointsUp: { sortType: '5' },
      pointsDown: { sortType: '6' },
    },
    find: ({ page }, keyword, order) =>
      search(page, { keyword, ...order }, (all) =>
        all
          .filter((goods) => Number(goods.arrivalPrice))
          .map((goods) => ({ ...card(goods), markPrice: goods.arrivalPrice })),
      ),
  },

  detail: {
    path: 'otherPages/pages/suning/detail',
    load({ data }) {
      if (!data?.commodityStr) return undefined
      const { commodityStr, commCode, mertCode } = data
      return fetchGoods(
        'suning/detail',
        { commodityStr, couponMark: 1 },
        one('data', item),
        ({ commodityInfo: goods, couponInfo }) => ({
          title: goods.commodityName,
          pictures: goods.pictureUrl,
          listPrice: goods.snPrice,
          price: goods.commodityPrice,
          coupon: unlessZero(couponInfo.couponValue),
          sales: goods.monthSales,
          expectCredit: goods.expectCredit,
          step_desc: goods.step_desc,
          convert: () => promote('suning/promotion', { commCode, urlType: '2', mertCode }, 'data.wapExtendUrl'),
        }),
      )
    },
    strikesListPrice: true,
  },

  orders: ordersOf(
    record({
      orderSubmitTime: text,
      pictureUrl: text,
      productName: text,
      payAmount: amount,
      goodsNum: id,
      sellerCode: id,
    }),
    (order) => ({
      payTime: order.orderSubmitTime,
      goods: [{ image: order.pictureUrl, title: order.productName }],
      price: order.payAmount,
      commCode: order.goodsNum,
      mertCode: order.sellerCode,
      commodityStr: `${order.goodsNum}-${order.sellerCode}`,
    }),
    ({ commodityStr, mertCode, commCode }) => ({ data: { commodityStr, mertCode, commCode } }),
  ),
} satisfies Platform<Reference>
