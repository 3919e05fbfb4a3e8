/*
 * Describes Vipshop to the app: its links, home feed, topics, search, goods detail and orders. One
 * schema cleans the goods of all four reads, and small mappers turn them into cards or a detail.
 * Order times are divided by 1000, so 1700000000000 becomes 1700000000. An order refers to its
 * first goods; one without goods gets an empty id, for which `detail.load` asks nothing.
 */
import { amount, id, list, num, orZero, record, text, type Clean } from '../../../platform/clean'
import { at, earning, fetchAs, fetchGoods, one, ordersOf, promote, topicOf, untilEmpty, untilShort } from '../answers'
import type { Platform } from '../platform'
import type { References } from '../queries'
import { appNamed, restOf, webPageOf } from '../ways'

/**
 * Lists and detail share this schema, so a field changed here affects each of them. `topicCard`
 * and `load` read `storeInfo.storeName` without a check and rely on the cleaning for it.
 */
const item = record({
  goodsId: id,
  goodsName: text,
  goodsDesc: text,
  categoryName: text,
  goodsMainPicture: text,
  goodsCarouselPictures: list(text),
  goodsDetailPictures: list(text),
  vipPrice: amount,
  marketPrice: orZero(amount),
  storeInfo: record({ storeName: text }),
  ...earning,
})
const items = at('data', list(item))

const card = (goods: Clean<typeof item>) => ({
  image: goods.goodsMainPicture,
  title: goods.goodsName,
  markPrice: goods.vipPrice,
  linePrice: goods.marketPrice,
  expectCredit: goods.expectCredit,
  reference: { id: goods.goodsId },
})

/**
 * Extends `card`, so a topic's goods keep the same prices and reference as those of the feed and
 * search.
 */
const topicCard = (goods: Clean<typeof item>) => ({
  ...card(goods),
  shopName: goods.storeInfo.storeName,
  notes: [goods.goodsDesc, goods.categoryName],
})

export default {
  code: 'vip',
  name: '唯品会',
  color: '#d8167c',
  kind: 6,
  way: (link) => ({
    address: `vipshop://${restOf(link)}`,
    app: appNamed('com.achievo.vipshop'),
    otherwise: webPageOf('vip'),
  }),

  home: {
    feed: ({ page }) =>
      fetchAs('vip/lists', { page, pageSize: 10, sourceType: 0, channelType: 0 }, items, (found) =>
        untilShort(found.map(card)),
      ),
    column: (column) => topicOf('otherPages/pages/vip/speical', column, column.link.parma),
  },

  topic: {
    api: 'vip',
    // The topic's own fields are spread first, so that `page_no` and `page_size` win over any of
    // the same name and paging can't be overridden.
    list:
      ({ url, parma }) =>
      ({ page }) =>
        fetchAs(url, { ...record({})(parma), page_no: page, page_size: 10 }, items, (found) =>
          untilShort(found.map(topicCard)),
        ),
    noEmptyNotice: true,
  },

  search: {
    orders: {
      overall: { fieldName: 'COMMISSION', order: '' },
      sales: { fieldName: 'DISCOUNT', order: '' },
      priceUp: { fieldName: 'PRICE', order: 0 },
      priceDown: { fieldName: 'PRICE', order: 1 },
      pointsUp: { fieldName: 'COMM_RATIO', order: 0 },
      pointsDown: { fieldName: 'COMM_RATIO', order: 1 },
    },
    // The chosen order brings two fields: `priceDown` on page 2 sends `fieldName` "PRICE" and
    // `order` 1 beside `page` 2. The result ends by `untilEmpty`, unlike the feed and topics,
    // which use `untilShort`.
    find: ({ page }, keyword, order) =>
      fetchAs('vip/search', { keyword, ...order, page, pageSize: '10' }, items, (found) => untilEmpty(found.map(card))),
    footer: 'nowhere',
  },

  detail: {
    path: 'otherPages/pages/vip/detail',
    // The query's `id` is renamed to the field that both endpoints take. There is no default goods
    // here, so a missing id yields undefined before any request.
    load({ id: goodsIdList }) {
      if (!goodsIdList) return undefined
      // The answer holds a list even for one id, hence the path to its first entry.
      return fetchGoods('vip/detail', { goodsIdList }, one('data.0', item), (goods) => ({
        title: goods.goodsName,
        pictures: goods.goodsCarouselPictures,
        listPrice: goods.marketPrice,
        price: goods.vipPrice,
        shop: { name: goods.storeInfo.storeName },
        description: { pictures: goods.goodsDetailPictures },
        expectCredit: goods.expectCredit,
        step_desc: goods.step_desc,
        convert: () => promote('vip/promotion', { goodsIdList }, 'data.result.urlInfoList.0.deeplinkUrl'),
      }))
    },
    strikesListPrice: true,
    activityNeedsPoints: true,
  },

  orders: ordersOf(
    record({
      orderTime: num,
      totalCost: amount,
      goods: list(record({ goodsThumb: text, goodsName: text, goodsId: id })),
    }),
    ({ orderTime, totalCost, goods }) => ({
      payTime: orderTime / 1000,
      goods: goods.map(({ goodsThumb, goodsName }) => ({ image: goodsThumb, title: goodsName })),
      price: totalCost,
      goodsId: goods[0]?.goodsId ?? '',
    }),
    ({ goodsId }) => ({ id: goodsId }),
  ),
} satisfies Platform<References['vip']>
