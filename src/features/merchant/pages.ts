/*
 * Declares the merchant pages to the engine and maps each route to a component that is imported on
 * demand. The declaration gives callers the typed query, and the table gives the engine the page,
 * so a route has to be in both.
 */
import type { Id } from '../../base/types'
import type { ShopData } from '../../domain/shop/menu'
import type { ShopPageData } from '../../domain/shop/merchants'
import type { SjImages } from '../../domain/shop/shop'
import type { PageTable } from '../../engine/declared'

declare module '../../engine/declared' {
  interface Pages {
    /** `q` is a scanned address, `scene` the text of a mini program's code. */
    'packagePageA/pages/index/card/card_list_sj': {
      /**
       * All fields are optional because the shop can be named in several ways, or not at all, in
       * which case the page says that there is none.
       */
      query: { data?: ShopPageData; shopId?: Id; from?: string; q?: string; scene?: string }
    }
    'packagePageA/pages/index/card/card_detail': { query: { shopData?: ShopData; id?: Id; q?: string } }
    'packagePageA/pages/index/card/card_previewimage': { query: { sjImages: SjImages } }
    'packagePageA/pages/index/card/card_detail_up': {}
    'packagePageA/pages/index/card/coupon-apply-store': { query: { id?: Id } }
  }
}

export default {
  'packagePageA/pages/index/card/card_list_sj': () => import('./ShopPage.vue'),
  'packagePageA/pages/index/card/card_detail': () => import('./OfferPage.vue'),
  'packagePageA/pages/index/card/card_previewimage': () => import('./AlbumPage.vue'),
  'packagePageA/pages/index/card/card_detail_up': () => import('./SampleOfferPage.vue'),
  'packagePageA/pages/index/card/coupon-apply-store': () => import('./SampleShopsPage.vue'),
} satisfies PageTable
