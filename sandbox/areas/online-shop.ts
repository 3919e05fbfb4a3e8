/*
 * Answers an online shop's pages: details, coupons, goods categories, the announcement and the
 * licence data. Handlers that concern one shop find it by the shop_id in the call and fail with a
 * message when there is none, except the coupon list, which passes the id straight on. The
 * announcement and licence calls accept local merchants too, so they try two lookups, and which
 * one hits decides the wording.
 */
import { poster } from '../draw/pictures'
import { defineArea, fail, ok, pageOf, picture, type Call } from '../kit'
import { cardOffer } from '../records/cardOffers'
import { couponRow, shopCoupons } from '../records/coupons'
import { isFollowed } from '../records/favourites'
import { mallCategories } from '../records/goods'
import { cateringCategories, goodsOfShop, onlineShopOf, shopSummary, type OnlineShop } from '../records/onlineShops'
import { shopNotice, shopOf } from '../records/shops'

const shippingNotice = '每日16点前下单当天发货，节假日发货安排请看这里'

function shopDetails({ world, person }: Call, shop: OnlineShop) {
  // A category is shown if the shop sells goods in it, and then in the mall's order rather than
  // that of the goods.
  const sold = new Set(goodsOfShop(world, shop.id).map((item) => item.category))
  const classes = mallCategories(world).filter(({ id }) => shop.hasCategories && sold.has(id))
  // With no categories, class_list is an empty object instead of an empty array, and a shop
  // without an intro gets an empty announcementData. A score of 4.6 gives star 5 and score "4.6".
  return {
    ...shopSummary(world, shop.id),
    shop_follow_status: isFollowed(world, person, shop.id),
    class_list: classes.length ? classes.map(({ id, name }) => ({ id, name })) : {},
    announcementData: shop.intro ? { id: shop.id, title: shippingNotice } : {},
    card_info: cardOffer(world, shop, person, 0),
    welfareCard: cardOffer(world, shop, person, 1),
    star: Math.round(shop.score),
    score: shop.score.toFixed(1),
    intro: shop.intro,
    customer_service: { phone: shop.mobile, business_time: shop.intro ? '每天 09:00-21:00' : '' },
    is_auth: 1,
  }
}

export default defineArea({
  title: '线上店铺',

  api: {
    'vorlix/shop/shopDetails'(call) {
      const shop = onlineShopOf(call.world, call.data.shop_id)
      if (!shop) return fail('店铺不存在')
      return shop.frozen ? fail('该店铺已被冻结') : ok(shopDetails(call, shop))
    },
    'vorlix/shop/shopCoupon'({ world, data, person }) {
      // Vouchers are bought, and this list can only hand out.
      const found = shopCoupons(world, data.shop_id).filter((coupon) => !coupon.data_type)
      // The count covers the whole filtered list, not the page.
      return ok({ lists: pageOf(found, data).map((coupon) => couponRow(world, coupon, person)), count: found.length })
    },
    '/shop_goods_category/getshopGoodsCategory': ({ world }) =>
      ok(cateringCategories.map(({ id, name, thing }) => ({ id, name, image: picture(world, `entry:${thing}`, id) }))),

    /** Of local merchants too. A shop has one announcement, with the shop's own id. */
    'setting/getShopAnnouncementData'({ world, data }) {
      const online = onlineShopOf(world, data.shop_id)
      const shop = online ?? shopOf(world, data.shop_id)
      // The announcement's id must equal the shop's, so shop 7 asked with id 8 is refused.
      if (!shop || shop.id !== Number(data.id)) return fail('公告不存在或已下线')
      const words = online
        ? '每日16点前付款的订单当天发出，之后的次日发出。法定节假日照常接单，物流可能延迟1至2天。'
        : '法定节假日本店照常营业。11:30至13:00、17:30至19:30客人较多，建议提前下单。'
      const things = online ? ['package', 'delivery-truck'] : ['convenience-store']
      const image = poster(world, {
        size: [690, 300],
        tone: 'cream',
        title: '节假日不打烊',
        subtitle: shop.name,
        things,
      })
      return ok({
        title: online ? shippingNotice : shopNotice,
        release_time: `${new Date(Date.now() - 3 * 86_400_000).toLocaleDateString('sv')} 09:30:00`,
        public_announcement: `<p>亲爱的顾客：</p><p>${words}</p><p style="margin:12px 0"><img src="${image}"></p><p>感谢您的理解与支持！</p>`,
      })
    },
    'shop/shopAuthInfo'({ world, data }) {
      // The local lookup comes first here, and its result also picks the company suffix, business
      // scope and capital below.
      const local = shopOf(world, data.shop_id)
      const shop = local ?? onlineShopOf(world, data.shop_id)
      if (!shop) return fail('店铺不存在')
      // Cuts the name at a middle dot, or else drops an ending such as 自营旗舰店, so the company isn't
      // called a shop.
      const name = `杭州${shop.name.replace(/·.*|(自营|旗舰|保税)+店$/, '')}${local ? '服务' : '商贸'}有限公司`
      // Id 101 is padded to 0000101; an id of more than seven digits is kept whole.
      const reg_num = `91330100MA${String(shop.id).padStart(7, '0')}X`
      const person = ['周明远', '林晓禾', '沈一舟'][shop.id % 3]!
      // valid_period is a string for odd ids and a number for even ones, so a reader has to take
      // both.
      return ok({
        name,
        reg_num,
        person,
        type: '有限责任公司（自然人投资或控股）',
        address: local?.address ?? '浙江省杭州市滨江区江南大道588号',
        business: local
          ? `${local.type_name}；预包装食品销售`
          : '食品销售；日用百货、服装鞋帽、电子产品销售；互联网销售（除销售需要许可的商品）',
        capital: `${local ? 50 : 500}万元人民币`,
        establish_date: '20180315',
        valid_period: shop.id % 2 ? '29991231' : 20380314,
        business_license_img: picture(world, `licence:${name}:${reg_num}:${person}`),
      })
    },
  },
})
