import { film } from '../draw/film'
import { defineArea, fail, ok, pageOf, picture, type World } from '../kit'
import { findShops, shopOf, shopRow, type Shop, type ShopRow } from '../records/shops'

/** The merchant as its own pages know it, the answer of `shop/getShopInfo`. */
export interface ShopInfo extends ShopRow {
  img_list: string[]
  video_url: string
  /** The least goods amount of an order, in yuan. */
  distribution_price: string
  is_product: 0 | 1
  is_coupon: 0 | 1
  is_auth: 0 | 1
  shop_follow_status: 0 | 1
  announcementData: { id: number; title: string } | object
  card_info: object
  welfareCard: object
}

const shopInfo = (world: World, shop: Shop, at: { lng?: string; lat?: string }): ShopInfo => ({
  ...shopRow(world, shop, at),
  img_list: shop.offers.map((offer) => picture(world, offer.thing, offer.id)),
  video_url: shop.is_recuperation ? film(world) : '',
  distribution_price: shop.category === 5 ? '20' : '0',
  is_product: shop.category === 5 ? 1 : 0,
  is_coupon: 1,
  is_auth: 1,
  shop_follow_status: 0,
  announcementData: {},
  card_info: {},
  welfareCard: {},
})

export default defineArea({
  title: '商家',

  api: {
    'shop/getShopList'({ world, data }) {
      const found = findShops(world, data)
      return ok({ list: pageOf(found, data), count: found.length })
    },
    'shop/getShopInfo'({ world, data }) {
      const shop = shopOf(world, data.shop_id)
      return shop ? ok(shopInfo(world, shop, data)) : fail('商家不存在或已下线')
    },
    /** Shop 0 is the platform itself. */
    'shop/getShopCustomerService'({ world, data: { shop_id } }) {
      const serves = Number(shop_id) === 0 || Number(shop_id) % 2 === 1
      return ok({ is_kefu: serves ? 1 : 0, kefu_url: serves ? `${world.base}web/service?shop=${shop_id}` : '' })
    },
  },
})
