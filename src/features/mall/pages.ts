/*
 * Ties each mall route to a page component that is imported when its function is called, so none
 * of these pages is loaded along with the table. The same routes are declared in the engine's
 * `Pages` interface, with the query each takes and, for the search and list pages, what it tells
 * back. A new route needs an entry in both places, and `satisfies PageTable` checks the table
 * while keeping its exact type.
 */
import type { Id } from '../../base/types'
import type { ShopGoodsFilter } from '../../domain/goods/lists'
import type { PageTable } from '../../engine/declared'

interface MallListQuery {
  /**
   * Decides how `keywords` is read: 'class' with 32 asks for category 32, while 'keywords' with
   * "草莓" matches that text.
   */
  searchType: 'keywords' | 'class'
  /** What the server matches: the typed text, or the category's id. */
  keywords: Id
  /** What the search box shows. */
  word: string
  from: 'search' | 'category'
}

/**
 * The shop's id and the filter share one flat object, as in `{ id: 9001, shop_cate_id: 22 }`.
 */
type ShopSearchData = { id: Id } & ShopGoodsFilter

declare module '../../engine/declared' {
  interface Pages {
    'onlinePages/pages/velmoraShop/index': { query: { data?: { from: string; fromId: Id } } }
    'onlinePages/pages/classfiy/index': {}
    'onlinePages/pages/velmoraShop/search': { query: { from?: 'home' | 'list' }; tells: { searched: string } }
    'onlinePages/pages/velmoraShop/list': { query: { data: MallListQuery }; tells: { edit: string } }
    'onlinePages/pages/velmoraShop/brand-detail': { query: { id: Id } }
    'onlinePages/pages/velmoraShop/seckill': {}
    'onlinePages/pages/velmoraShop/hotSale': {}
    'onlinePages/pages/velmoraShop/integral': { query: { from?: 'home' } }
    'onlinePages/pages/collect/index': {}
    'onlinePages/pages/store/searchList': { query: { data: ShopSearchData } }
    'onlinePages/pages/store/hot_sale': { query: { shop_id: Id } }
  }
}

export default {
  'onlinePages/pages/velmoraShop/index': () => import('./MallPage.vue'),
  'onlinePages/pages/classfiy/index': () => import('./AllClassesPage.vue'),
  'onlinePages/pages/velmoraShop/search': () => import('./SearchPage.vue'),
  'onlinePages/pages/velmoraShop/list': () => import('./GoodsListPage.vue'),
  'onlinePages/pages/velmoraShop/brand-detail': () => import('./BrandPage.vue'),
  'onlinePages/pages/velmoraShop/seckill': () => import('./FlashSalePage.vue'),
  'onlinePages/pages/velmoraShop/hotSale': () => import('./HotSalePage.vue'),
  'onlinePages/pages/velmoraShop/integral': () => import('./PointsMallPage.vue'),
  'onlinePages/pages/collect/index': () => import('./FavouritesPage.vue'),
  'onlinePages/pages/store/searchList': () => import('./ShopResultsPage.vue'),
  'onlinePages/pages/store/hot_sale': () => import('./ShopHotSalePage.vue'),
} satisfies PageTable
