import { navigateTo } from '../../../engine/stack'
import { chosenPlace } from '../../../platform/location'
import type { QualitySearchData } from '../queries'
import type { Store } from './api'

/** The pages stand at two addresses, and lead on within their own. */
export type Edition = 'page_other' | 'packagePageC'

export const openSearch = (edition: Edition, data: QualitySearchData) =>
  navigateTo(`${edition}/pages/qualityGoods/search`, { data })

export const openStore = (edition: Edition, store: Store) =>
  navigateTo(`${edition}/pages/qualityGoods/shop_home`, { url: store.out_shop_url })

/** The second edition searches only the chosen area. */
export const areaFields = (edition: Edition) => (edition === 'packagePageC' ? { city_id: chosenPlace().areaCode } : {})

export const placeholders = { shops: '请输入店铺名称进行搜索', brands: '输入老字号品牌名称' }
