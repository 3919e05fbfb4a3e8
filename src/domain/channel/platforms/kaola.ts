import { amount, id, list, num, orZero, record, text, type Clean } from '../../../platform/clean'
import { at, earning, fetchAs, fetchGoods, one, ordersOf, promote, topicOf, untilEmpty } from '../answers'
import type { Platform } from '../platform'
import type { References } from '../queries'
import { appNamed, restOf, webPageOf } from '../ways'

const item = record({
  goodsId: id,
  baseInfo: record({
    goodsTitle: text,
    goodsSubTitle: text,
    brandName: text,
    imageList: list(text),
    detailImgList: list(text),
  }),
  priceInfo: record({ currentPrice: amount, marketPrice: orZero(amount) }),
  linkInfo: record({ goodsDetailUrl: text }),
  categoryInfo: at('0.categoryName', text),
  ...earning,
})

const card = (goods: Clean<typeof item>) => ({
  image: goods.baseInfo.imageList[0] ?? '',
  title: goods.baseInfo.goodsTitle,
  markPrice: goods.priceInfo.currentPrice,
  linePrice: goods.priceInfo.marketPrice,
  expectCredit: goods.expectCredit,
  reference: { data: { id: goods.goodsId, linkList: goods.linkInfo.goodsDetailUrl } },
})

const topicCard = (goods: Clean<typeof item>) => ({
  ...card(goods),
  shopName: goods.baseInfo.brandName,
  notes: [goods.baseInfo.goodsSubTitle, goods.categoryInfo],
})

export default {
  code: 'kaola',
  name: '考拉',
  color: '#e43b3b',
  kind: 5,
  way: (link) => ({
    address: `kaola://${restOf(link)}`,
    app: appNamed('com.kaola'),
    otherwise: webPageOf('kaola'),
  }),

  home: {
    categories: { unknown: 'all' },
    /** First the ids of a page, then their goods. */
    async feed({ page }, categoryId) {
      const asked = { categoryId, pageIndex: page, pageSize: '20' }
      const ids = await fetchAs('kaola/recGoodsList', asked, at('data', list(id)), (all) => all.join(','))
      if (ids.code !== 1 || !ids.data) return { ...ids, data: untilEmpty([]) }
      return fetchAs('kaola/detail', { goodsIds: ids.data }, list(item), (found) => ({
        rows: found.map(card),
        last: false,
      }))
    },
    column: (column) => topicOf('otherPages/pages/kaola/speical', column, column.link.parma.poolName),
  },

  topic: {
    api: 'kaola',
    list:
      ({ url, parma }) =>
      ({ page }) =>
        fetchAs(url, { poolName: parma, page_no: page }, at('data.goodsIdList', list(item)), (found) =>
          untilEmpty(found.map(topicCard)),
        ),
    wide: true,
  },

  search: {
    orders: {
      overall: { type: '0', desc: '' },
      sales: { type: '2', desc: '' },
      priceUp: { type: '1', desc: false },
      priceDown: { type: '1', desc: true },
      pointsUp: { type: '10', desc: false },
      pointsDown: { type: '10', desc: true },
    },
    find: ({ page, shown }, keyWord, order) =>
      fetchAs(
        'kaola/search',
        { keyWord, ...order, pageNo: page, pageSize: '10' },
        at('data', record({ dataList: list(item), total: num })),
        ({ dataList, total }) => ({ ...untilEmpty(dataList.map(card)), looksLast: shown + dataList.length >= total }),
      ),
  },

  detail: {
    path: 'otherPages/pages/kaola/detail',
    load({ data }) {
      if (!data?.id) return undefined
      return fetchGoods('kaola/detail', { goodsIds: data.id }, one('0', item), (goods) => ({
        title: goods.baseInfo.goodsTitle,
        pictures: goods.baseInfo.imageList,
        listPrice: goods.priceInfo.marketPrice,
        price: goods.priceInfo.currentPrice,
        description: { pictures: goods.baseInfo.detailImgList },
        expectCredit: goods.expectCredit,
        step_desc: goods.step_desc,
        convert: () => promote('kaola/promotion', { linkList: goods.linkInfo.goodsDetailUrl }, 'shareLink'),
      }))
    },
    strikesListPrice: true,
  },

  orders: ordersOf(
    record({ payTime: text, payAmount: amount, goods: list(record({ goodsName: text, goodsId: id })) }),
    ({ payTime, payAmount, goods }) => ({
      payTime,
      goods: goods.map(({ goodsName }) => ({ title: goodsName })),
      price: payAmount,
      goodsId: goods[0]?.goodsId ?? '',
    }),
    ({ goodsId }) => ({ data: { id: goodsId } }),
  ),
} satisfies Platform<References['kaola']>
