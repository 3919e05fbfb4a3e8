import type { Id } from '../../base/types'
import { device } from '../../device'
import { read } from '../../platform/calls'
import { amount, flag, id, list, maybe, num, orZero, record, text, type Clean } from '../../platform/clean'
import { standpoint } from '../../platform/location'
import { openMap } from '../../platform/otherApps'
import { myRequest } from '../../platform/request'
import { shopCard } from '../card/shopCard'
import { services } from './merchants'

export const openingHours = record({ run_start_time: text, run_end_time: text })

export const shopInfo = record({
  id,
  name: text,
  logo: text,
  mobile: text,
  address: text,
  intro: text,
  /** The name of its category. */
  cid_c_name: text,
  img_list: list(text),
  video_url: text,
  latitude: num,
  longitude: num,
  /** In metres from the position sent. */
  distance: maybe(num),
  /** 1 open now, 0 closed. */
  is_run: maybe(num),
  other: openingHours,
  shop_method: services,
  /** The least goods amount of an order. */
  distribution_price: orZero(amount),
  /** Sells through a menu and a cart. */
  is_product: flag,
  is_coupon: flag,
  /** An online shop that sells catering vouchers. */
  is_coupon_shop: flag,
  /** Its licence can be viewed. */
  is_auth: flag,
  shop_follow_status: flag,
  announcementData: record({ id, title: text }),
  card_info: shopCard,
  welfareCard: shopCard,
})
export type ShopInfo = Clean<typeof shopInfo>

export const getShopInfo = (
  shop_id: Id,
  { at, loading = false }: { at?: { lng: string | number; lat: string | number }; loading?: boolean } = {},
) =>
  myRequest({
    url: 'shop/getShopInfo',
    data: { shop_id, ...(at && { lng: at.lng, lat: at.lat }) },
    as: shopInfo,
    loading,
    forGuests: true,
  })

/** A picture with the page that it opens. */
const shopAdvert = record({ file_url: text, pages: text })
export type ShopAdvert = Clean<typeof shopAdvert>

export const getShopCarousel = (shop_id: Id) => read('shop/getShopCarousel', { shop_id }, list(shopAdvert))

/** Shows the way in the phone's own map. */
export const openShopMap = ({ longitude, latitude, address }: ShopInfo) =>
  openMap({ lng: longitude, lat: latitude, name: address, address })

/** What the album page shows. */
export interface SjImages {
  image_list: string[]
  video_url: string
}

export const getShopAd = (shop_id: Id) =>
  read(
    'shop/adWindow',
    { shop_id, device_id: device.system().deviceId, city: standpoint().adcode },
    record({ content: text, link_type: num, link: text, pages: text, system: text }),
  )
