import type { Id } from '../../base/types'
import { navigateTo } from '../../engine/stack'
import { read } from '../../platform/calls'
import { list, maybe, num, record, text, type Clean } from '../../platform/clean'
import type { PageFields } from '../../platform/usePagedList'
import type { SortOrder, SortOption } from '../search/sort'
import { merchantFields, offlineShop, shopLinkFields } from './merchants'

const merchantRow = record({
  ...merchantFields,
  latitude: num,
  longitude: num,
  /** 0 while it rests. */
  is_run: maybe(num),
  other: record({ run_start_time: text, run_end_time: text }),
  mobile: text,
  address: text,
  /** The shops that take the same card. */
  card_list: list(record(shopLinkFields)),
})
export type ListedShop = Clean<typeof merchantRow>

export interface ShopListFields {
  lng?: Id
  lat?: Id
  adcode?: Id
  field: string
  sort?: 'asc' | 'desc'
  keywords?: string
  shop_cate_id?: Id
  /** The wanted service codes, joined by commas. */
  shop_method?: string
  api_scenes?: 'map' | 'rechargeCard'
  distance_range?: ''
  /** 1 local merchants, 2 online shops. */
  shop_type?: Id
}

const shopPage = record({ list: list(merchantRow), count: num })

export const getShopList = (data: ShopListFields & PageFields) => read('shop/getShopList', data, shopPage)

export const merchantSorts: SortOption[] = [
  { title: '推荐', field: 'recommend' },
  { title: '距离', field: 'distance' },
  { title: '人气', field: 'user_num' },
  { title: '价格', field: 'price', turns: true },
]

export const openOnlineShop = ({ id }: { id: Id }, open = navigateTo) => open('onlinePages/pages/store/index', { id })

/** Opens a shop that may be of any kind. A travel shop opens as one, whatever its `shoptype`. */
export function openShop(
  shop: { id: Id; shoptype: number; is_recuperation: number | boolean },
  open = navigateTo,
): void {
  if (shop.shoptype === 1 || Number(shop.is_recuperation) === 1) offlineShop(shop, open)
  else openOnlineShop(shop, open)
}

/** A direction is sent with the price alone. */
export const orderFields = ({ field, sort }: SortOrder) => ({ field, ...(field === 'price' && { sort }) })
