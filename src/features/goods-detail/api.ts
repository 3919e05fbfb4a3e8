import type { Id } from '../../base/types'
import { device } from '../../device'
import { couponFields } from '../../domain/coupon/coupons'
import { goodsSku, goodsSpec } from '../../domain/goods/specs'
import { shopHeadFields } from '../../domain/shop/marks'
import { read } from '../../platform/calls'
import {
  amount,
  flag,
  id,
  list,
  maybe,
  num,
  orZero,
  pointsOrZero,
  record,
  text,
  type Clean,
} from '../../platform/clean'
import { myRequest, withoutAnswer } from '../../platform/request'
import type { PageFields } from '../../platform/usePagedList'

const pointsFields = {
  /** Points that pay for the whole goods. */
  credit_discount_total: pointsOrZero,
  /** The most points that a cash order earns. */
  gift_integral: pointsOrZero,
}
const pointsFigures = record(pointsFields)
export type Points = Clean<typeof pointsFigures>

const commentFields = { avatar: text, nickname: text, create_time: text, comment: text }

const goodsDetail = record({
  id,
  name: text,
  image: text,
  goods_image: list(record({ uri: text })),
  video: text,
  second_cate_name: text,
  goods_label: num,
  shop_id: id,
  shop: record({ ...shopHeadFields, mobile: text }),
  stock: num,
  is_show_stock: flag,
  min_price: maybe(amount),
  market_price: orZero(amount),
  /** During an activity and before it. */
  min_price_spike: amount,
  market_price_spike: orZero(amount),
  goods_spec: list(goodsSpec),
  goods_item: list(goodsSku),
  activity: record({
    /** 1 a flash sale until `end_time`, 3 a promotion with its `info`. */
    type: num,
    end_time: num,
    info: record({ activity_end_time: num, activity_icon: text, background_image: text, style_color: text }),
  }),
  /** A stay or trip of a travel shop. */
  is_recuperate: flag,
  /** A voucher, bought like a local merchant's offer. */
  is_coupon_shop: flag,
  is_collect: flag,
  ...pointsFields,
  /** 1 ships free. */
  express_type: num,
  entire_country: flag,
  not_free_shipping_list: list(text),
  service_promise: list(record({ image: text, explanation: text })),
  goods_extra_lists: list(record({ is_show: flag, text })),
  special_txt: text,
  comment: record({ one: maybe(record(commentFields)), all_data: list(record({ count: num })), percent: text }),
  content: text,
  use_explain: text,
  copywriting: text,
})
export type GoodsDetail = Clean<typeof goodsDetail>

const url = 'vorlix/goods/goodsDetails'

export function getGoods(goods_id: Id, travel?: boolean) {
  const { deviceModel: system_info, system: system_code } = device.system()
  const data = travel ? { goods_id } : { goods_id, system_info, system_code }
  return read(url, data, goodsDetail)
}

export const getPointsAt = (goods_id: Id, min_price: string) => read(url, { goods_id, min_price }, pointsFigures)

export const getHeart = (goods_id: Id) => read(url, { goods_id }, record({ is_collect: flag }))

const goodsCoupon = record({
  ...couponFields,
  /** A coupon that names no shop isn't the platform's for that. */
  shop_id: (shop) => maybe(num)(shop) ?? -1,
  /** The user can take another while these two are equal. */
  is_get_num: num,
  is_receive_num: num,
  /** The user holds it. */
  is_get: flag,
})
export type GoodsCoupon = Clean<typeof goodsCoupon>

export const getGoodsCoupons = (goods_id: Id, page: PageFields) =>
  read('vorlix/goods/goodsCouponList', { goods_id, ...page }, record({ lists: list(goodsCoupon), count: num }))

/** Of the coupons that the user holds, the one that saves most; "" where none does, or nobody can say. */
export async function getOptimalCoupon(item_id: Id, goods_num: number, held: GoodsCoupon[]): Promise<string> {
  if (!held.length) return ''
  const answer = await myRequest({
    url: 'vorlix/goods/goodsOptimalCoupon',
    data: { item_id, goods_num, coupon_list: held.map((coupon) => coupon.id).join() },
    as: record({ coupon_id: id }),
    quiet: true,
  }).catch(withoutAnswer)
  return answer?.code === 1 && answer.data.coupon_id !== '0' ? answer.data.coupon_id : ''
}

export const getCartNum = () => read('cart/num', {}, record({ num }))

const goodsComment = record({
  ...commentFields,
  id,
  /** Its stars. */
  goods_comment: num,
  spec_value_str: text,
  image: list(text),
  /** The author's own follow-up. */
  reply_content: text,
  reply_image: list(text),
  reply_time: num,
})

export const getComments = (goods_id: Id, page: PageFields) =>
  read('goods_comment/lists', { goods_id, ...page }, record({ lists: list(goodsComment), count: num, praise: text }))
