import { readByPost } from '../../../platform/calls'
import { id, list, record, text, type Clean } from '../../../platform/clean'
import type { PageFields } from '../../../platform/usePagedList'
import { category } from '../categories'

const region = record({ city_id: id, region_name: text, region_logo: text })

export const getRegions = () => readByPost('shop/region', {}, list(region))

export const getStoreTypes = () => readByPost('shop/cates', {}, list(category))

/** A shop on an outside platform. */
const store = record({ shop_name: text, shop_logo: text, channel_icon: text, out_shop_url: text })
export type Store = Clean<typeof store>

export const getStores = (data: PageFields & Record<string, unknown>) =>
  readByPost('shop/shop', data, (answer) => record({ shop: list(store) })(answer).shop)
