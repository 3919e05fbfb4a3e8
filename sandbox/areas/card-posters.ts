/*
 * Gathers what a poster for topping up a shop's card shows: the shop, a QR code to the page in the
 * app, and either the recharge offers or, for `card_type` 1, the shops where the welfare card
 * counts.
 */
import { qrPicture } from '../draw/codes'
import { defineArea, fail, ok } from '../kit'
import { anyShopRow, jointShops, rechargeOffersOf } from '../records/jointShops'

export default defineArea({
  title: '充值海报',

  api: {
    'card/cardRechargeInfoPoster'({ world, data }) {
      // The first row stands for the poster's shop. An empty list leaves it undefined, which is
      // refused before its fields are read.
      const shops = jointShops(world, data.shop_id).map((id) => anyShopRow(world, id))
      const cardList = shops.map(({ logo, name, give_credit_growth }) => ({ logo, name, give_credit_growth }))
      const [shop, activityLists] = [shops[0], rechargeOffersOf(world, data.shop_id)]
      const welfare = data.card_type === '1'
      if (!shop) return fail('商家不存在')
      // Both kinds need at least one recharge offer; a welfare poster also needs a shop that takes
      // part.
      if (!activityLists.length || (welfare && !shop.is_welfare)) return fail('该商家暂未开通此卡')
      const page = welfare ? 'welfare/welfare_list' : 'invest/invest_list'
      return ok({
        ShopTable: { logo: shop.logo, name: shop.name },
        rechargeQRCode: qrPicture(world, `${world.base}app/#/packagePageA/pages/index/${page}?shopId=${shop.id}`),
        ...(welfare ? { give_credit_growth: shop.give_credit_growth, cardList } : { activityLists }),
      })
    },
  },
})
