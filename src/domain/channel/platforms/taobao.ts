/*
 * Describes Taobao to the app: how its links open, and how home, topics, search, goods detail and
 * orders are asked for and mapped to the shared shapes. Each answer passes a cleaning schema
 * before a mapper sees it. The id that a card or an order keeps as its reference is what
 * `detail.load` later takes from the query, so these must stay the same kind of id.
 */
import { config } from '../../../base/config'
import { amount, id, list, orZero, record, text, type Clean } from '../../../platform/clean'
import { aboutTheApp } from '../../../platform/request'
import {
  at,
  earning,
  fetchAs,
  fetchGoods,
  giftOf,
  giftOffer,
  one,
  ordersOf,
  preparedCard,
  preparedGoods,
  promote,
  sales,
  topicOf,
  unlessZero,
  untilShort,
} from '../answers'
import type { Platform } from '../platform'
import type { References } from '../queries'
import { appNamed, restOf, webPageOf } from '../ways'

const fields = {
  itemid: id,
  itemtitle: text,
  itempic: text,
  itemprice: amount,
  itemendprice: amount,
  itemsale: sales,
  ...earning,
}
const item = record(fields)
const detail = record({ ...fields, taobao_image: text, couponmoney: orZero(amount), sellernick: text, gift: giftOffer })
/**
 * Topic goods come under other names, `item_id` and `volume` instead of `itemid` and `itemsale`,
 * so `item` and `card` don't fit them and the topic list builds its reference itself.
 */
const topicGoods = at('data', preparedGoods({ item_id: id, volume: sales }))

const card = (goods: Clean<typeof item>) => ({
  image: goods.itempic,
  title: goods.itemtitle,
  markPrice: goods.itemendprice,
  linePrice: goods.itemprice,
  expectCredit: goods.expectCredit,
  reference: { id: goods.itemid },
})

export default {
  code: 'taobao',
  name: '淘宝',
  color: '#ff5000',
  kind: 3,
  way: (link) => ({
    address: appNamed(link, `taobao://${restOf(link)}`)!,
    app: appNamed('com.taobao.taobao'),
    otherwise: webPageOf('taobao'),
  }),

  home: {
    categories: { unknown: 'first' },
    // `min_id` carries the plain page number here, while in `search.find` it is a marker from the
    // previous answer.
    feed: ({ page }, cid) =>
      fetchAs('tb/lists', { nav: 1, cid, min_id: page, back: 10 }, at('data', list(item)), (found) =>
        untilShort(found.map((goods) => ({ ...card(goods), sellNum: goods.itemsale }))),
      ),
    column: (column) => topicOf('otherPages/pages/taobao/speical', column, column.link.parma.material_id),
  },

  topic: {
    api: 'tb',
    list:
      ({ url, parma }) =>
      async ({ page }) => {
        // An answer with code 1 or one from `aboutTheApp` goes on unchanged. Any other becomes a
        // successful empty page, so the list doesn't show it as a failure.
        const answer = await fetchAs(url, { material_id: parma, page_no: page, page_size: 10 }, topicGoods, (found) =>
          untilShort(
            found.map((goods) => ({ ...preparedCard(goods), sellNum: goods.volume, reference: { id: goods.item_id } })),
          ),
        )
        // A refusal is how Taobao says that a topic has no more.
        return [1, ...aboutTheApp].includes(answer.code) ? answer : { code: 1, msg: '', data: untilShort([]) }
      },
  },

  search: {
    orders: { overall: { sort: '0' }, sales: { sort: '3' }, priceUp: { sort: '5' }, priceDown: { sort: '4' } },
    find({ page, cursor }, keyword, order) {
      // Page 1 starts from fixed markers and ignores `cursor`, which may still hold those of an
      // earlier run. Later pages send back what the last answer gave: after `min_id` "7" and
      // `tb_p` "2", page 2 asks with just these.
      const from = page === 1 ? { min_id: 1, tb_p: 1 } : cursor
      const filters = { is_coupon: '', is_shopping: '', is_tmall: '', startprice: '' }
      return fetchAs(
        'tb/supersearch',
        { client: '1', keyword, back: '10', ...from, ...order, ...filters },
        record({ data: list(item), min_id: text, tb_p: text }),
        ({ data, min_id, tb_p }) => ({ ...untilShort(data.map(card)), cursor: { min_id, tb_p } }),
      )
    },
    footer: 'appWide',
    noGuesses: true,
  },

  detail: {
    path: 'otherPages/pages/taobao/detail',
    load(query) {
      // A query without an id falls back to the configured goods. With neither, nothing is
      // requested.
      const itemid = query.id || config.defaultGoods.taobao
      if (!itemid) return undefined
      // The pictures come as one comma-separated text, with the single `itempic` in place of an
      // empty one. Empty pieces are dropped, so "a,,b," gives a and b.
      return fetchGoods('tb/detail', { itemid }, one('data', detail), (goods) => ({
        title: goods.itemtitle,
        pictures: (goods.taobao_image || goods.itempic).split(',').filter(Boolean),
        picture: goods.itempic,
        listPrice: goods.itemprice,
        price: goods.itemendprice,
        coupon: unlessZero(goods.couponmoney),
        sales: goods.itemsale,
        shop: { name: goods.sellernick },
        expectCredit: goods.expectCredit,
        step_desc: goods.step_desc,
        gift: giftOf(goods.gift, 'tb/addCashgift', { itemid }),
        // Without a gift id the spread adds nothing, so the field is left out of the request.
        convert: (cash_gift_id) =>
          promote(
            'tb/promotion',
            { itemid, get_taoword: '1', title: goods.itemtitle, ...(cash_gift_id && { cash_gift_id }) },
            'coupon_click_url',
            'clickUrl',
          ),
      }))
    },
    waitsOn: 'page',
    leavesAfter: 1000,
  },

  orders: ordersOf(
    record({ tk_paid_time: text, item_img: text, title: text, alipay_total_price: amount, goods_sku: id }),
    (order) => ({
      payTime: order.tk_paid_time,
      goods: [{ image: order.item_img, title: order.title }],
      price: order.alipay_total_price,
      itemId: order.goods_sku,
    }),
    ({ itemId }) => ({ id: itemId }),
  ),
} satisfies Platform<References['taobao']>
