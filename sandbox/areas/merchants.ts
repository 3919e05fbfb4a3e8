import { film } from '../draw/film'
import { poster } from '../draw/pictures'
import { defineArea, fail, ok, pageOf, picture, type Call, type Person, type World } from '../kit'
import { cardsOf, type Card } from '../records/cards'
import { shopCoupons } from '../records/coupons'
import { isFollowed } from '../records/favourites'
import { isBare, minimumOf, sellsGoods } from '../records/menus'
import { yuanText } from '../records/money'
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

/** A shop's member card (0) or welfare card (1), with what this person has on it. */
function cardOffer(world: World, shop: Shop, person: Person | undefined, type: Card['type']): object {
  if (!shop.recharge_list.length || (type === 1 && !shop.is_welfare)) return {}
  const held = person && cardsOf(world, person.id).find((card) => card.shop === shop.id && card.type === type)
  return {
    card_no: held?.no ?? '',
    shop_id: shop.id,
    balance: held ? yuanText(held.balance) : 0,
    status: held?.status ?? 0,
    ActivityRechargeTable: shop.recharge_list,
    card_use_explain: `<p>1. 本卡可在${shop.name}消费时抵扣，不设有效期。</p><p>2. 未使用的本金随时可退，赠送金额不予退还。</p><p>3. 充值资金由银行存管。</p>`,
    ...(type === 1 && { shop_num: held?.shops.length ?? 1, card_txt: '企业福利之选，可与店内优惠同享' }),
  }
}

const shopInfo = ({ world, data, person }: Call, shop: Shop): ShopInfo => ({
  ...shopRow(world, shop, data),
  img_list: shop.offers.map((offer) => picture(world, offer.thing, offer.id)),
  video_url: shop.is_recuperation || shop.id % 4 === 1 ? film(world) : '',
  distribution_price: String(minimumOf(shop)),
  is_product: sellsGoods(shop) ? 1 : 0,
  is_coupon: shopCoupons(world, shop.id).length ? 1 : 0,
  is_auth: 1,
  shop_follow_status: isFollowed(world, person, shop.id),
  announcementData: isBare(shop)
    ? {}
    : { id: shop.id, title: '节假日照常营业，高峰时段请提前下单，感谢您的理解与支持' },
  card_info: cardOffer(world, shop, person, 0),
  welfareCard: cardOffer(world, shop, person, 1),
})

export default defineArea({
  title: '商家',

  api: {
    'shop/getShopList'({ world, data }) {
      const found = findShops(world, data)
      return ok({ list: pageOf(found, data), count: found.length })
    },
    'shop/getShopInfo'(call) {
      const shop = shopOf(call.world, call.data.shop_id)
      return shop ? ok(shopInfo(call, shop)) : fail('商家不存在或已下线')
    },
    'shop/getShopCarousel'({ world, data }) {
      const shop = shopOf(world, data.shop_id)
      const offers = shop && sellsGoods(shop) && shop.id % 4 === 1 ? shop.offers : []
      return ok(
        offers.map(({ id, name, price, thing }) => ({
          file_url: poster(world, {
            size: [702, 180],
            tone: 'red',
            title: name,
            subtitle: `限时 ${price} 元`,
            things: [thing],
          }),
          pages: `/packagePageA/pages/index/card/card_detail?id=${id}`,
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
      return ok(serves ? { is_kefu: 1, kefu_url: url + shop_id, url, h5_key: shop_id } : { is_kefu: 0, kefu_url: '' })
    },
  },
})
