import type { Id } from '../../base/types'
import { shopCard } from '../../domain/card/shopCard'
import { goodsFields } from '../../domain/goods/product'
import { shopHeadFields } from '../../domain/shop/marks'
import { flag, id, list, num, record, text, type Clean } from '../../platform/clean'
import { myRequest } from '../../platform/request'

const shopDetails = record({
  ...shopHeadFields,
  shop_follow_status: flag,
  class_list: list(record({ id, name: text })),
  announcementData: record({ id, title: text }),
  card_info: shopCard,
  welfareCard: shopCard,
  star: num,
  score: text,
  intro: text,
  customer_service: record({ phone: text, business_time: text }),
  /** It has a business qualification to show. */
  is_auth: flag,
})
export type ShopDetails = Clean<typeof shopDetails>

export const getShopDetails = (shop_id: Id) =>
  myRequest({ url: 'vorlix/shop/shopDetails', data: { shop_id }, as: shopDetails, loading: false })

export type BoardType = 'is_hot' | 'is_recommend' | 'is_new' | 'is_hot_sale'

const boardGoods = record({
  ...goodsFields,
  ActivityInfoData: record({ activity_icon: text, activity_price: text, style_color: text }),
  shop: record({ other_type: shopHeadFields.other_type }),
})
export type BoardGoods = Clean<typeof boardGoods>

/** Three are shown; the fourth tells that there are more. */
export const getBoard = (shop_id: Id, type: BoardType) =>
  myRequest({
    url: 'vorlix/shop/shopGoodsSetList',
    data: { shop_id, page_no: 1, page_size: 4, type },
    as: record({ lists: list(boardGoods) }),
    loading: false,
  })

/** The server knows this path with its leading slash. */
export const getCateringCategories = () =>
  myRequest({
    url: '/shop_goods_category/getshopGoodsCategory',
    data: { type: 'catering_voucher' },
    as: list(record({ id, name: text, image: text })),
    loading: false,
  })

export const getAnnouncement = (shop_id: Id, id: Id) =>
  myRequest({
    url: 'setting/getShopAnnouncementData',
    method: 'POST',
    data: { shop_id, id },
    as: record({ title: text, release_time: text, public_announcement: text }),
    loading: false,
  })

const qualification = record({
  name: text,
  address: text,
  business: text,
  /** Dates are eight digits. */
  establish_date: text,
  valid_period: text,
  business_license_img: text,
  reg_num: text,
  type: text,
  person: text,
  capital: text,
})
export type Qualification = Clean<typeof qualification>

export const getQualification = (shop_id: Id) =>
  myRequest({ url: 'shop/shopAuthInfo', data: { shop_id }, as: qualification, loading: false })
