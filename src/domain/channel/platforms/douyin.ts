import { config } from '../../../base/config'
import { device } from '../../../device'
import type { Query } from '../../../engine/address'
import { amount, id, list, maybe, num, orZero, pointsOrZero, record, text, type Clean } from '../../../platform/clean'
import { earning, fetchAs, fetchGoods, ordersOf, promote, sales, untilEmpty, untilShort } from '../answers'
import type { Platform, Turn } from '../platform'
import type { DouyinListQuery, DouyinSearchQuery, References } from '../queries'
import type { Way } from '../ways'

const common = { itemtitle: text, shop_name: text, sales: text, expectCredit: pointsOrZero }
const item = record({
  ...common,
  itemid: id,
  item_pic: text,
  price: amount,
  max_price: orZero(amount),
  end_price: amount,
})
const ranked = record({ ...common, product_id: id, itempic: text, itemendprice: amount, itemprice: amount })

const detail = record({
  product_title: text,
  douyin_images: list(text),
  price: amount,
  end_price: amount,
  coupon_price: orZero(amount),
  sales,
  ...earning,
})

const card = (goods: Clean<typeof item>) => ({
  image: goods.item_pic,
  title: goods.itemtitle,
  markPrice: goods.end_price,
  linePrice: goods.price,
  expectCredit: goods.expectCredit,
  reference: { itemid: goods.itemid },
})

/** The goods of its home and of its own search. */
export const getDouyinGoods = ({ page }: Turn, asked: Query) =>
  fetchAs('dy/lists', { min_id: page, back: 10, ...asked }, list(item), (found) =>
    untilShort(
      found.map((goods) => ({
        ...card(goods),
        markPrice: goods.price,
        linePrice: goods.max_price,
        shopName: goods.shop_name,
        sellNum: goods.sales,
      })),
    ),
  )

export const getDouyinList = ({ page }: Turn, url: string, asked: Query) =>
  fetchAs(url, { back: 10, min_id: page, ...asked }, list(ranked), (found) =>
    untilShort(
      found.map((goods) => ({
        image: goods.itempic,
        title: goods.itemtitle,
        markPrice: goods.itemendprice,
        linePrice: goods.itemprice,
        expectCredit: goods.expectCredit,
        shopName: goods.shop_name,
        sellNum: goods.sales,
        reference: { itemid: goods.product_id },
      })),
    ),
  )

/** Its live rooms open the same way. */
export const douyinWay = (address: string, otherwise: string): Way => ({
  address,
  app: 'com.ss.android.ugc.aweme',
  otherwise,
})

export default {
  code: 'douyin',
  name: '抖音',
  color: '#161a26',
  kind: 9,
  way: (link, fallback) => (device.system().platform === 'other' ? undefined : douyinWay(link, fallback)),

  home: {
    categories: { unknown: 'first', keepsCurrent: true },
    feed: (turn, cate_id) => getDouyinGoods(turn, { cate_id, keyword: '', sort: 0 }),
    column({ link, image2 }, { channel_icon }) {
      const name = link.url.split('/dy/').at(-1)!
      if (name === 'live') return 'live'
      const type = ['rankitem', 'dyactivity', 'onebuy'].indexOf(name) + 1
      const data: DouyinListQuery = { type, icon: channel_icon, img: image2 }
      return type ? { path: 'otherPages/pages/tiktok/rank', query: { data } } : undefined
    },
    live: {
      search({ channel_icon }, rooms) {
        const data: DouyinSearchQuery = { type: rooms ? 1 : 0, icon: channel_icon }
        return { path: 'otherPages/pages/tiktok/search', query: { data } }
      },
    },
    backToTop: 'page',
  },

  search: {
    orders: { overall: { sort: 0 }, sales: { sort: 1 }, priceUp: { sort: 4 }, priceDown: { sort: 3 } },
    firstOrder: 'sales',
    find: ({ page }, keyword, order) =>
      fetchAs('dy/lists', { min_id: page, keyword, back: 10, ...order }, list(item), (found) => ({
        ...untilEmpty(found.map(card)),
        looksLast: found.length < 10,
      })),
    noBackTop: true,
  },

  detail: {
    path: 'otherPages/pages/tiktok/detail',
    load(query) {
      const itemid = query.itemid || config.defaultGoods.douyin
      if (!itemid) return undefined
      return fetchGoods('dy/detail', { itemid }, maybe(detail), (goods) => ({
        title: goods.product_title,
        pictures: goods.douyin_images,
        listPrice: goods.price,
        price: goods.end_price,
        saved: goods.coupon_price,
        sales: goods.sales,
        expectCredit: goods.expectCredit,
        step_desc: goods.step_desc,
        convert: () => promote('dy/promotion', { itemid }, 'dy_zlink'),
      }))
    },
    waitsOn: 'sheet',
  },

  orders: ordersOf(
    record({ pay_time: num, item_img: text, item_title: text, pay_price: amount }),
    ({ pay_time, item_img, item_title, pay_price }) => ({
      payTime: pay_time,
      goods: [{ image: item_img, title: item_title }],
      price: pay_price,
    }),
  ),
} satisfies Platform<References['douyin']>
