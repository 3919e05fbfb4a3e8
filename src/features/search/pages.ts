import type { PageTable } from '../../engine/declared'

declare module '../../engine/declared' {
  interface Pages {
    /** Opened from the map, it tells the word and shows no results. */
    'packagePageA/pages/index/search/search_index': {
      query: { data?: { from?: 'map' | 'search'; keywords?: string } }
      tells: { searched: string }
    }
    'packagePageA/pages/index/search/search_res_page': {
      query: { searchData: { from: 'search' | 'clipboard'; searchInputVal: string } }
      tells: { edit: string }
    }
  }
}

export default {
  'packagePageA/pages/index/search/search_index': () => import('./SearchPage.vue'),
  'packagePageA/pages/index/search/search_res_page': () => import('./ResultsPage.vue'),
} satisfies PageTable
