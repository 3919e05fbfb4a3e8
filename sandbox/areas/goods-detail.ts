import { film } from '../draw/film'
import { defineArea, fail, ok, pageOf, picture, type Call, type World } from '../kit'
import { appliesAt, couponOf, couponRow, coupons } from '../records/coupons'
import { descriptionOf, galleryOf } from '../records/descriptions'
import { isCollected } from '../records/favourites'
import {
  flashSale,
  goodsImage,
  goodsOf,
  isForPoints,
  isLocal,
  isOnFlashSale,
  priceNow,
  struckPrice,
  type Goods,
} from '../records/goods'
import { itemOf, itemsOf, skuRow, specOf } from '../records/items'
import { day, now } from '../records/money'
import { isRecuperationGoods, isVoucherGoods, shopSummary } from '../records/onlineShops'
import { freeFreightFrom } from '../records/pricing'
import { praiseOf, reviewsOf, type Review } from '../records/reviews'
import { shopOf } from '../records/shops'

const timeText = (seconds: number) => new Date(seconds * 1000).toLocaleString('sv')

function commentRow(world: World, item: Goods, review: Review) {
  const items = itemsOf(world, item)
  return {
    id: review.id,
    avatar: review.avatar,
    nickname: review.nickname,
    create_time: timeText(review.time),
    goods_comment: review.stars,
    spec_value_str: review.spec || (items.length > 1 ? items[review.id % items.length]!.spec_value_str : ''),
    comment: review.comment,
    image: review.image.length ? review.image : undefined,
    reply_content: review.followUp?.comment ?? '',
    reply_image: review.followUp?.image,
    reply_time: review.followUp?.time ?? 0,
  }
}

function activityOf(world: World, item: Goods) {
  if (!item.promotion) return { type: 0 }
  if (isOnFlashSale(world, item)) return { type: 1, end_time: flashSale(world).end_time_int }
  return {
    type: 3,
    info: {
      activity_end_time: now() + (2 + (item.id % 5)) * day,
      activity_icon: picture(world, 'tag:限时特惠:#9c1f45:#9c1f45'),
      background_image: picture(world, 'backdrop:rose:120'),
      style_color: '#d6336c',
    },
  }
}

function goodsDetails({ world, data, person }: Call, item: Goods) {
  const reviews = reviewsOf(world, item)
  const shop = shopSummary(world, item.shop)
  const price = priceNow(item)
  // Points are told for the price that is asked about.
  const share = (Number(data.min_price) || price) / price
  const isStay = isRecuperationGoods(world, item)
  const isVoucher = isVoucherGoods(world, item)
  const everywhere = item.id % 4 !== 0
  return {
    ...descriptionOf(world, item),
    id: item.id,
    name: item.name,
    image: goodsImage(world, item),
    goods_image: galleryOf(world, item).map((uri) => ({ uri })),
    video: /teapot|teacup/.test(item.thing) ? film(world) : '',
    second_cate_name: shopOf(world, item.shop)?.type_name ?? '',
    goods_label: item.label,
    shop_id: item.shop,
    shop: { ...shop, other_type: shop.other_type.join() },
    stock: item.stock,
    is_show_stock: 1,
    min_price: item.price.toFixed(2),
    market_price: struckPrice(item).toFixed(2),
    min_price_spike: price.toFixed(2),
    market_price_spike: item.price.toFixed(2),
    goods_spec: specOf(world, item),
    goods_item: itemsOf(world, item).map((one) => skuRow(world, one)),
    activity: activityOf(world, item),
    is_recuperate: isStay ? 1 : 0,
    is_coupon_shop: isVoucher ? 1 : 0,
    is_collect: isCollected(world, person, item.id),
    credit_discount_total: isForPoints(item) ? Math.round(price * share * 100) : 0,
    gift_integral: item.points ? String(Math.round(item.points * share)) : '0.00',
    express_type: isStay || isVoucher || price * 100 < freeFreightFrom ? 2 : 1,
    entire_country: everywhere ? 1 : 0,
    not_free_shipping_list: everywhere ? [] : ['新疆维吾尔自治区', '西藏自治区', '青海省'],
    goods_extra_lists: isStay
      ? ['入住需提前预约', '随时退', '含往返接送'].map((text, at) => ({ text, is_show: at < 2 ? 1 : 0 }))
      : {},
    special_txt: isVoucher ? '周一至周日可用 · 免预约 · 随时退' : '',
    comment: {
      one: reviews[0] ? commentRow(world, item, reviews[0]) : {},
      all_data: [{ count: reviews.length }],
      percent: `${praiseOf(reviews)}%`,
    },
  }
}

export default defineArea({
  title: '商品详情',

  api: {
    'vorlix/goods/goodsDetails'(call) {
      const item = goodsOf(call.world, call.data.goods_id)
      const isSold = item && (!isLocal(item) || isRecuperationGoods(call.world, item))
      return isSold ? ok(goodsDetails(call, item)) : fail('商品不存在或已下架')
    },
    'vorlix/goods/goodsCouponList'({ world, data, person }) {
      const item = goodsOf(world, data.goods_id)
      const found = coupons(world)
        .filter((coupon) => item && coupon.how_to_use === 1 && appliesAt(world, coupon, item.shop))
        .sort((a, b) => b.shop_id - a.shop_id)
      return ok({ lists: pageOf(found, data).map((coupon) => couponRow(world, coupon, person)), count: found.length })
    },
    /** Of the shop's own coupons: the checkout finds the platform's by itself. */
    'vorlix/goods/goodsOptimalCoupon'({ world, data, person }) {
      const item = itemOf(world, data.item_id)
      if (!item) return fail('商品不存在或已下架')
      const [best] = (data.coupon_list ?? '')
        .split(',')
        .flatMap((id) => couponOf(world, id) ?? [])
        .filter((coupon) => {
          const { is_get_num, is_receive_num } = couponRow(world, coupon, person)
          return is_get_num > is_receive_num && coupon.shop_id === item.goods.shop
        })
        .filter((coupon) => coupon.condition_money <= item.price * Number(data.goods_num))
        .sort((a, b) => b.money - a.money)
      return ok(best ? { coupon_id: best.id } : {})
    },
    'goods_comment/lists'({ world, data }) {
      const item = goodsOf(world, data.goods_id)
      if (!item) return fail('商品不存在或已下架')
      const reviews = reviewsOf(world, item)
      const lists = pageOf(reviews, data).map((review) => commentRow(world, item, review))
      return ok({ lists, count: reviews.length, praise: String(praiseOf(reviews)) })
    },
  },
})
