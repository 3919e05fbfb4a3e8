import { amount, id, list, pointsOrZero, record, text, type Clean } from '../../../platform/clean'
import {
  at,
  earning,
  fetchAs,
  fetchGoods,
  giftOf,
  giftOffer,
  one,
  ordersOf,
  promote,
  sales,
  topicOf,
  unlessZero,
  untilEmpty,
} from '../answers'
import type { Platform } from '../platform'
import type { References } from '../queries'
import { restOf, webPageOf, type Way } from '../ways'

const item = record({
  skuId: id,
  skuName: text,
  brandName: text,
  materialUrl: text,
  imageInfo: record({ whiteImage: text, imageList: list(at('url', text)) }),
  priceInfo: record({ price: amount, lowestCouponPrice: amount }),
  resourceInfo: record({ eliteName: text }),
  shopInfo: record({ shopName: text }),
  inOrderCount30Days: sales,
  expectCredit: pointsOrZero,
})
const items = at('data', list(item))

const detail = record({
  goodsName: text,
  imgUrl: text,
  unitPrice: amount,
  inOrderCount: sales,
  materialUrl: text,
  baseBigFieldInfo: record({ wdis: text }),
  gift: giftOffer,
  ...earning,
})

const card = (goods: Clean<typeof item>) => ({
  image: goods.imageInfo.imageList[0] ?? '',
  title: goods.skuName,
  markPrice: goods.priceInfo.price,
  linePrice: goods.priceInfo.price,
  expectCredit: goods.expectCredit,
  reference: { data: { skuIds: goods.skuId, materialId: goods.materialUrl } },
})

const topicCard = (goods: Clean<typeof item>) => ({
  ...card(goods),
  ...(goods.imageInfo.whiteImage && { image: goods.imageInfo.whiteImage }),
  markPrice: unlessZero(goods.priceInfo.lowestCouponPrice) ?? goods.priceInfo.price,
  shopName: goods.shopInfo.shopName,
  sellNum: goods.inOrderCount30Days,
  notes: [goods.brandName, goods.resourceInfo.eliteName],
})

function way(link: string): Way {
  const params = JSON.stringify({ category: 'jump', des: 'getCoupon', url: restOf(link) })
  const address = link.startsWith('http') ? `openApp.jdMobile://virtual?params=${encodeURI(params)}` : ''
  return { address, otherwise: webPageOf('jd') }
}

export default {
  code: 'jd',
  name: '京东',
  color: '#e1251b',
  kind: 2,
  way,

  home: {
    categories: { unknown: 'all' },
    feed: ({ page }, cid1) =>
      fetchAs('jd/lists', { pageIndex: page, cid1 }, items, (found) =>
        untilEmpty(found.map((goods) => ({ ...card(goods), sellNum: goods.inOrderCount30Days }))),
      ),
    column: (column) => topicOf('otherPages/pages/jd/speical', column, column.link.parma.eliteId),
    backToTop: 'feed',
  },

  topic: {
    api: 'jd',
    list:
      ({ url, parma }) =>
      ({ page }) =>
        fetchAs(url, { pageIndex: page, eliteId: parma, sortName: '', sort: '' }, items, (found) =>
          untilEmpty(found.map(topicCard)),
        ),
  },

  search: {
    orders: {
      overall: { sortName: 'commission', sort: '' },
      sales: { sortName: 'inOrderCount30Days', sort: '' },
      priceUp: { sortName: 'price', sort: 'asc' },
      priceDown: { sortName: 'price', sort: 'desc' },
      pointsUp: { sortName: 'commissionShare', sort: 'asc' },
      pointsDown: { sortName: 'commissionShare', sort: 'desc' },
    },
    find: ({ page }, keyword, order) =>
      fetchAs('jd/lists', { pageIndex: page, keyword, ...order, isCoupon: '', deliveryType: '' }, items, (found) => ({
        ...untilEmpty(found.map(card)),
        looksLast: found.length < 20,
      })),
  },

  detail: {
    path: 'otherPages/pages/jd/detail',
    load({ data }) {
      const skuIds = data?.skuIds
      if (!skuIds) return undefined
      return fetchGoods('jd/detail', { skuIds, bigfield: 1 }, one('0', detail), (goods) => ({
        title: goods.goodsName,
        pictures: [goods.imgUrl],
        picture: goods.imgUrl,
        listPrice: goods.unitPrice,
        price: goods.unitPrice,
        sales: goods.inOrderCount,
        description: { html: goods.baseBigFieldInfo.wdis },
        expectCredit: goods.expectCredit,
        step_desc: goods.step_desc,
        gift: giftOf(goods.gift, 'jd/addCashgift', { skuMaterialId: skuIds }),
        convert: (cash_gift_id) =>
          promote(
            'jd/promotion',
            { materialId: restOf(goods.materialUrl), ...(cash_gift_id && { cash_gift_id, skuMaterialId: skuIds }) },
            'clickURL',
          ),
      }))
    },
    noCoupons: true,
  },

  orders: ordersOf(
    record({ orderTime: text, skuName: text, estimateCosPrice: amount, goods_sku: id }),
    (order) => ({
      payTime: order.orderTime,
      goods: [{ title: order.skuName }],
      price: order.estimateCosPrice,
      skuIds: order.goods_sku,
    }),
    ({ skuIds }) => ({ data: { skuIds } }),
  ),
} satisfies Platform<References['jd']>
