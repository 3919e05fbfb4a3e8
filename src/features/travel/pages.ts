import type { Id } from '../../base/types'
import type { ShopPageData } from '../../domain/shop/merchants'
import type { PageTable } from '../../engine/declared'

/** `q` is a scanned address. */
type ShopQuery = { data?: ShopPageData; shopId?: Id; from?: string; q?: string }

declare module '../../engine/declared' {
  interface Pages {
    'page_other/pages/travel/index': {}
    'page_other/pages/travel/index_old': { query: { data?: { id: Id; from: 'classfiy' } } }
    'page_other/pages/travel/search': {}
    'page_other/pages/travel/search_res': { query: { data: { shop_id: Id; keywords: string; shop_cate_id?: Id } } }
    'page_other/pages/travel/shop_home': { query: ShopQuery }
    'page_other/pages/travel/shop_home2': { query: ShopQuery }
    /** A hotel, the user's orders or the order `id`; with `type` the result of paying `orderId`. `shopId` has no effect. */
    'pages/my/hotelWebview': {
      query: {
        hotelId?: Id
        orderList?: Id
        id?: Id
        type?: string
        orderId?: Id
        status?: string | boolean
        shopId?: Id
      }
    }
    'packagePageC/pages/hotel/openLocation': {
      query: { data: { latitude: Id; longitude: Id; address: string; hotelAddressTip: string } }
    }
    'page_other/pages/hotel/index': { query: { location: { latitude: Id; longitude: Id; addressName: string } } }
    'packagePageC/pages/meal/mealWebview': { query: { from?: string; brand_id?: Id } }
  }
}

export default {
  'page_other/pages/travel/index': () => import('./ShopsPage.vue'),
  'page_other/pages/travel/index_old': () => import('./TripsPage.vue'),
  'page_other/pages/travel/search': () => import('./BlankSearchPage.vue'),
  'page_other/pages/travel/search_res': () => import('./ShopSearchPage.vue'),
  'page_other/pages/travel/shop_home': () => import('./ShopHomePage.vue'),
  'page_other/pages/travel/shop_home2': () => import('./TaggedShopPage.vue'),
  'pages/my/hotelWebview': () => import('./HotelSitePage.vue'),
  'packagePageC/pages/hotel/openLocation': () => import('./HotelPlacePage.vue'),
  'page_other/pages/hotel/index': () => import('./PlacePage.vue'),
  'packagePageC/pages/meal/mealWebview': () => import('./MealSitePage.vue'),
} satisfies PageTable
