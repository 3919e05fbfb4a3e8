import { film } from '../draw/film'
import { poster } from '../draw/pictures'
import { defineArea, fail, ok, picture, type Call } from '../kit'
import { chatAddress } from '../records/chats'
import { cardOffer } from '../records/cardOffers'
import { shopCoupons } from '../records/coupons'
import { isFollowed } from '../records/favourites'
import { isBare, minimumOf, offersOf, sellsGoods } from '../records/menus'
import { goodsOfShop, onlineShopOf, shopSummary, type OnlineShop } from '../records/onlineShops'
import { shopNotice, shopOf, shopRow, type Shop, type ShopRow } from '../records/shops'
import { introOf } from '../records/travel'

/** The merchant as its own pages know it, the answer of `shop/getShopInfo`. */
interface ShopInfo extends ShopRow {
  intro: string
  cid_c_name: string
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

const shopInfo = ({ world, data, person }: Call, shop: Shop): ShopInfo => ({
  ...shopRow(world, shop, data),
  intro: shop.is_recuperation ? introOf(shop) : '',
  cid_c_name: shop.type_name,
  img_list: shop.offers.map((offer) => picture(world, offer.thing, offer.id)),
  video_url: shop.is_recuperation || shop.id % 4 === 1 ? film(world) : '',
  distribution_price: String(minimumOf(shop)),
  is_product: sellsGoods(shop) ? 1 : 0,
  is_coupon: shopCoupons(world, shop.id).length ? 1 : 0,
  is_auth: 1,
  shop_follow_status: isFollowed(world, person, shop.id),
  announcementData: isBare(shop) ? {} : { id: shop.id, title: shopNotice },
  card_info: cardOffer(world, shop, person, 0),
  welfareCard: cardOffer(world, shop, person, 1),
})

const onlineShopInfo = ({ world, person }: Call, shop: OnlineShop) => ({
  ...shopSummary(world, shop.id),
  is_coupon_shop: shop.is_coupon_shop,
  shop_follow_status: isFollowed(world, person, shop.id),
  card_info: cardOffer(world, shop, person, 0),
  welfareCard: cardOffer(world, shop, person, 1),
})

export default defineArea({
  title: '商家',

  api: {
    'shop/getShopInfo'(call) {
      const online = onlineShopOf(call.world, call.data.shop_id)
      if (online) return ok(onlineShopInfo(call, online))
      const shop = shopOf(call.world, call.data.shop_id)
      return shop ? ok(shopInfo(call, shop)) : fail('商家不存在或已下线')
    },
    'shop/getShopCarousel'({ world, data }) {
      const shop = shopOf(world, data.shop_id)
      const promoted = goodsOfShop(world, data.shop_id).filter((item) => item.promotion)
      const online = promoted.slice(0, 3).map((item) => ({ ...item, price: item.promotion! }))
      const offers = !shop ? online : shop.id % 4 === 1 ? offersOf(shop) : []
      return ok(
        offers.map(({ id, name, price, thing }) => ({
          file_url: poster(world, {
            size: [702, 180],
            tone: 'red',
            title: name,
            subtitle: `限时 ${price} 元`,
            things: thing.split('+'),
          }),
          pages: `/${shop ? 'packagePageA/pages/index/card/card_detail' : 'onlinePages/pages/velmoraShop/detail'}?id=${id}`,
        })),
      )
    },
    /** One merchant and one online shop greet with an ad. */
    'shop/adWindow'({ world, data }) {
      const pages = {
        103: 'packagePageA/pages/index/card/card_detail?id=10301',
        9007: 'onlinePages/pages/velmoraShop/detail?id=5061',
      }[Number(data.shop_id)]
      const content = poster(world, {
        size: [600, 800, 32],
        tone: 'red',
        title: '本周主推',
        subtitle: '人气好物 限时直降',
        action: '去看看',
        things: ['wrapped-gift'],
      })
      return ok(pages ? { content, link_type: 1, system: 'ThisSystem', pages } : {})
    },
    /** Shop 0 is the platform itself. */
    'shop/getShopCustomerService'({ world, data: { shop_id } }) {
      const serves = Number(shop_id) === 0 || Number(shop_id) % 2 === 1
      const url = `${world.base}web/service?shop=`
      const mobile = (shopOf(world, shop_id) ?? onlineShopOf(world, shop_id))?.mobile
      return ok(
        serves
          ? {
              is_kefu: 1,
              kefu_url: chatAddress(world, shop_id),
              url,
              h5_key: shop_id,
              shop: { h5_key: shop_id },
              mobile,
            }
          : { is_kefu: 0, kefu_url: '', mobile },
      )
    },
  },
})
