import type { Id } from '../../base/types'

/** The card whose shops are listed: a member (0) or welfare (1) card of a shop, or an all-in-one card. */
export interface CardScopeQuery {
  card_type?: Id
  shop_id?: Id
  page_type?: Id
  isEasyCard?: boolean | string
  EasyConfigId?: Id
}

/** The fields that a search among a card's shops sends with its word. */
export interface CardShopSearchData {
  card_type: Id
  shop_id: Id
  type: 'all'
  lat: Id
  lng: Id
  is_easy_card: 0 | 1
  page_type?: Id
  city_id?: Id
  district_id?: Id
}

/** The fields that a search in the member-card directory sends. */
export interface ShopListSearchData {
  field: string
  sort?: 'asc' | 'desc'
  api_scenes: 'rechargeCard'
  /** 1 local merchants, 2 online shops. */
  shop_type: 1 | 2
  keywords?: string
  shop_cate_id?: Id
  lng?: Id
  lat?: Id
  adcode?: Id
  shop_method?: string
}

/** The platform coupon whose shops or goods are listed. */
export interface CouponScopeData {
  couponId: Id
  /** "offline", "online" or "all". */
  shop_type: string
  /** Narrows a list to one side: "offline_shop" or "online_shop", "offline_goods" or "online_goods". */
  other?: { shop?: string; goods?: string }
  /** Its condition, such as "满100减20". */
  couponName?: string
  /** It can still be received. */
  couponStatus?: boolean
  offline_scenes?: Id
  online_scenes?: Id
}

/** 1 searches the regions' shops, 2 the time-honoured brands. */
export type QualitySearchData = { type: 1; cityCode: Id } | { type: 2; cate_id: Id }
