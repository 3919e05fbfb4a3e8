import { id, list, record, text, type Clean } from '../../../platform/clean'
import { myRequest } from '../../../platform/request'
import type { PageFields } from '../../../platform/usePagedList'
import { category } from '../categories'

const region = record({ city_id: id, region_name: text, region_logo: text })

export const getRegions = () => myRequest({ url: 'shop/region', method: 'POST', loading: false, as: list(region) })

export const getStoreTypes = () => myRequest({ url: 'shop/cates', method: 'POST', loading: false, as: list(category) })

/** A shop on an outside platform. */
const store = record({ shop_name: text, shop_logo: text, channel_icon: text, out_shop_url: text })
export type Store = Clean<typeof store>

export const getStores = (data: PageFields & Record<string, unknown>) =>
  myRequest({
    url: 'shop/shop',
    method: 'POST',
    data,
    loading: false,
    as: (answer) => record({ shop: list(store) })(answer).shop,
  })
