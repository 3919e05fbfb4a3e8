import type { Id } from '../../base/types'
import type { PageTable } from '../../engine/declared'
import type {
  CardScopeQuery,
  CardShopSearchData,
  CouponScopeData,
  QualitySearchData,
  ShopListSearchData,
} from './queries'

declare module '../../engine/declared' {
  interface Pages {
    'packagePageA/pages/index/card/card_list': { query: { data?: { id?: Id; name?: string; shopType?: Id } } }
    'packagePageA/pages/index/map/map': {
      query: { data?: { from?: 'home' | 'cardList' | 'search'; keywords?: string; fromId?: Id } }
    }
    'packagePageA/pages/suit/suit_card/suit_outlets': { query: CardScopeQuery }
    'packagePageA/pages/suit/suit_card/serach': { query: { data: CardShopSearchData } }
    'packagePageA/pages/index/invest/outlets_invest_list/outlets_invest_list': {}
    'packagePageA/pages/index/invest/outlets_invest_list/list-search': { query: { data: ShopListSearchData } }
    'packagePageA/pages/suit/suit_coupon/suit_shop': { query: { data: CouponScopeData } }
    'packagePageA/pages/suit/suit_coupon/suit_goods': { query: { data: CouponScopeData } }
    'page_other/pages/qualityGoods/index': {}
    'page_other/pages/qualityGoods/search': { query: { data: QualitySearchData } }
    'page_other/pages/qualityGoods/store': {}
    'page_other/pages/qualityGoods/shop_home': { query: { url: string } }
    'packagePageC/pages/qualityGoods/index': {}
    'packagePageC/pages/qualityGoods/search': { query: { data: QualitySearchData } }
    'packagePageC/pages/qualityGoods/store': {}
    'packagePageC/pages/qualityGoods/shop_home': { query: { url: string } }
  }
}

const regions = () => import('./good-shops/RegionsPage.vue')
const storeSearch = () => import('./good-shops/StoreSearchPage.vue')
const brands = () => import('./good-shops/BrandsPage.vue')
const outsideShop = () => import('./good-shops/OutsideShopPage.vue')

export default {
  'packagePageA/pages/index/card/card_list': () => import('./MerchantListPage.vue'),
  'packagePageA/pages/index/map/map': () => import('./map/MapPage.vue'),
  'packagePageA/pages/suit/suit_card/suit_outlets': () => import('./cards/CardShopsPage.vue'),
  'packagePageA/pages/suit/suit_card/serach': () => import('./cards/CardShopSearchPage.vue'),
  'packagePageA/pages/index/invest/outlets_invest_list/outlets_invest_list': () => import('./cards/DirectoryPage.vue'),
  'packagePageA/pages/index/invest/outlets_invest_list/list-search': () => import('./cards/DirectorySearchPage.vue'),
  'packagePageA/pages/suit/suit_coupon/suit_shop': () => import('./coupons/CouponShopsPage.vue'),
  'packagePageA/pages/suit/suit_coupon/suit_goods': () => import('./coupons/CouponGoodsPage.vue'),

  'page_other/pages/qualityGoods/index': [regions, { edition: 'page_other' }],
  'page_other/pages/qualityGoods/search': [storeSearch, { edition: 'page_other' }],
  'page_other/pages/qualityGoods/store': [brands, { edition: 'page_other' }],
  'page_other/pages/qualityGoods/shop_home': outsideShop,

  'packagePageC/pages/qualityGoods/index': [regions, { edition: 'packagePageC' }],
  'packagePageC/pages/qualityGoods/search': [storeSearch, { edition: 'packagePageC' }],
  'packagePageC/pages/qualityGoods/store': [brands, { edition: 'packagePageC' }],
  'packagePageC/pages/qualityGoods/shop_home': outsideShop,
} satisfies PageTable
