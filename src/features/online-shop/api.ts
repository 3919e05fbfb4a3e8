import type { Id } from '../../base/types'
import { shopCard } from '../../domain/card/shopCard'
import { goodsFields } from '../../domain/goods/product'
import { shopHeadFields } from '../../domain/shop/marks'
import { read, readByPost } from '../../platform/calls'
import { flag, id, list, num, record, text, type Clean } from '../../platform/clean'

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

export const getShopDetails = (shop_id: Id) => read('vorlix/shop/shopDetails', { shop_id }, shopDetails)

export type BoardType = 'is_hot' | 'is_recommend' | 'is_new' | 'is_hot_sale'

const boardGoods = record({
  ...goodsFields,
  ActivityInfoData: record({ activity_icon: text, activity_price: text, style_color: text }),
  shop: record({ other_type: shopHeadFields.other_type }),
})
export type BoardGoods = Clean<typeof boardGoods>

/** Three are shown; the fourth tells that there are more. */
export const getBoard = (shop_id: Id, type: BoardType) =>
  read('vorlix/shop/shopGoodsSetList', { shop_id, page_no: 1, page_size: 4, type }, record({ lists: list(boardGoods) }))

/** The server knows this path with its leading slash. */
export const getCateringCategories = () =>
  read(
    '/shop_goods_category/getshopGoodsCategory',
    { type: 'catering_voucher' },
    list(record({ id, name: text, image: text })),
  )

export const getAnnouncement = (shop_id: Id, id: Id) =>
  readByPost(
    'setting/getShopAnnouncementData',
    { shop_id, id },
    record({ title: text, release_time: text, public_announcement: text }),
  )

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

export const getQualification = (shop_id: Id) => read('shop/shopAuthInfo', { shop_id }, qualification)
