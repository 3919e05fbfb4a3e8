import type { Query } from '../../../engine/address'
import { amount, id, list, maybe, num, record, text, type Clean } from '../../../platform/clean'
import { shortYuan } from '../../../ui/format'
import {
  at,
  earning,
  endpointOf,
  fetchAs,
  fetchGoods,
  giftOf,
  giftOffer,
  ordersOf,
  preparedCard,
  preparedGoods,
  promote,
  sales,
  topicOf,
  untilEmpty,
  untilShort,
} from '../answers'
import type { Batch, Card, Platform, Turn } from '../platform'
import type { References } from '../queries'
import { appNamed, restOf, webPageOf } from '../ways'

/** Its amounts are fen. */
const fields = {
  goods_sign: id,
  search_id: id,
  goods_name: text,
  goods_desc: text,
  goods_image_url: text,
  goods_thumbnail_url: text,
  category_name: text,
  mall_name: text,
  min_group_price: num,
  coupon_discount: num,
  coupon_min_order_amount: num,
  coupon_remain_quantity: num,
  sales_tip: text,
  ...earning,
}
const item = record(fields)
type Item = Clean<typeof item>
type Reference = References['pdd']

const detail = record({ ...fields, goods_gallery_urls: list(text), mall_img_url: text, gift: giftOffer })
const prepared = preparedGoods({ goodsSign: id, searchId: id, itemDesc: text, itemendprice: text, sellNum: text })

const couponApplies = (goods: Item) =>
  goods.coupon_remain_quantity > 0 &&
  goods.coupon_discount !== 0 &&
  goods.coupon_min_order_amount < goods.min_group_price

const getPrice = (goods: Item) => shortYuan(goods.min_group_price - (couponApplies(goods) ? goods.coupon_discount : 0))

const card = (goods: Item): Card<Reference> => ({
  image: goods.goods_thumbnail_url,
  title: goods.goods_name,
  markPrice: getPrice(goods),
  linePrice: (goods.min_group_price / 100).toFixed(2),
  expectCredit: goods.expectCredit,
  sellNum: goods.sales_tip,
  reference: { data: { goodsSign: goods.goods_sign, searchId: goods.search_id } },
})

function goodsList(url: string, { page, cursor }: Turn, asked: Query, make: (found: Item[]) => Batch<Card<Reference>>) {
  const blank = { opt_id: '', keyword: '', activity_tags: '', sort_type: '' }
  return fetchAs(
    url,
    { ...blank, ...asked, page, page_size: '10', list_id: cursor.list_id ?? '' },
    record({ goods: list(item), list_id: text }),
    ({ goods, list_id }) => ({ ...make(goods), cursor: { list_id } }),
  )
}

/** These lists know no page number, so their first answer is all. */
const wholeList = (url: string, channel_type: unknown, shape: typeof prepared) =>
  fetchAs(url, { channel_type }, shape, (found) => ({
    last: true,
    rows: found.map(({ goodsSign, searchId, ...goods }) => ({
      ...preparedCard(goods),
      markPrice: goods.itemendprice,
      sellNum: goods.sellNum,
      notes: [goods.itemDesc, goods.level_one_category_name],
      reference: { data: { goodsSign, searchId } },
    })),
  }))

export default {
  code: 'pdd',
  name: '拼多多',
  color: '#e02e24',
  kind: 1,
  way: (link) => ({
    address: `pinduoduo://${restOf(link)}`,
    app: appNamed('com.xunmeng.pinduoduo', 'pinduoduo://'),
    otherwise: webPageOf('pdd'),
  }),

  home: {
    categories: { unknown: 'all' },
    feed: (turn, opt_id) =>
      goodsList('pdd/lists', turn, { opt_id }, (found) =>
        untilShort(
          found.map((goods) => ({
            ...card(goods),
            image: goods.goods_image_url,
            linePrice: shortYuan(goods.min_group_price),
          })),
        ),
      ),
    column(column) {
      const url = endpointOf(column)
      if (url === 'pdd/generate' || url === 'pdd/shopGenerate') return undefined
      return topicOf(
        'otherPages/pages/pdd/speical',
        column,
        column.link.parma.activity_tags,
        url === 'pdd/lists' ? '3' : '',
      )
    },
    backToTop: 'feed',
    tinted: true,
  },

  topic: {
    api: 'pdd',
    list({ url, parma, urlType }) {
      if (urlType === '1') return () => wholeList(url, parma, prepared)
      if (urlType === '2') return () => wholeList(url, parma, at('data', prepared))
      if (urlType !== '3') return undefined
      return (turn) =>
        goodsList(url, turn, { opt_id: parma, with_coupon: '' }, (found) =>
          untilShort(
            found.map((goods) => ({
              ...card(goods),
              shopName: goods.mall_name,
              notes: [goods.goods_desc, goods.category_name],
            })),
          ),
        )
    },
  },

  search: {
    orders: {
      overall: { sort_type: '0' },
      sales: { sort_type: '5' },
      priceUp: { sort_type: '3' },
      priceDown: { sort_type: '4' },
      pointsUp: { sort_type: 1 },
      pointsDown: { sort_type: 2 },
    },
    find: (turn, keyword, order) =>
      goodsList('pdd/lists', turn, { keyword, ...order, with_coupon: '' }, (found) => untilEmpty(found.map(card))),
  },

  detail: {
    path: 'otherPages/pages/pdd/detail',
    load({ data }) {
      if (!data?.goodsSign) return undefined
      const keys = { goods_sign: data.goodsSign, search_id: data.searchId ?? '' }
      return fetchGoods('pdd/detail', keys, maybe(detail), (goods) => ({
        title: goods.goods_name,
        pictures: goods.goods_gallery_urls,
        picture: goods.goods_image_url,
        listPrice: shortYuan(goods.min_group_price),
        price: getPrice(goods),
        coupon: goods.coupon_remain_quantity && goods.coupon_discount ? shortYuan(goods.coupon_discount) : undefined,
        // A coupon for bigger orders is shown, and saves nothing.
        saved: couponApplies(goods) ? shortYuan(goods.coupon_discount) : '0',
        sales: sales(goods.sales_tip),
        shop: { name: goods.mall_name, logo: goods.mall_img_url },
        expectCredit: goods.expectCredit,
        step_desc: goods.step_desc,
        gift: giftOf(goods.gift, 'pdd/addCashgift', { goods_sign: keys.goods_sign }),
        convert: (cash_gift_id) =>
          promote(
            'pdd/promotion',
            { ...keys, ...(cash_gift_id && { cash_gift_id }) },
            'goods_promotion_url_generate_response.goods_promotion_url_list.0.mobile_url',
          ),
      }))
    },
  },

  orders: ordersOf(
    record({ order_pay_time: num, goods_thumbnail_url: text, goods_name: text, order_amount: amount, goods_sku: id }),
    (order) => ({
      payTime: order.order_pay_time,
      goods: [{ image: order.goods_thumbnail_url, title: order.goods_name }],
      price: order.order_amount,
      goodsSign: order.goods_sku,
    }),
    ({ goodsSign }) => ({ data: { goodsSign } }),
  ),
} satisfies Platform<Reference>
