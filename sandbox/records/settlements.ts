import gcoord from 'gcoord'
import { picture, type World } from '../kit'
import type { AddressRecord } from './addresses'
import { metres, placeOf } from './cities'
import { heldRow, type HeldCoupon } from './coupons'
import { flashSale, goodsImage, goodsRow, isOnFlashSale } from './goods'
import { sum, yuanText } from './money'
import { isVoucherGoods, shopSummary } from './onlineShops'
import type { CouponChoice, Line, Pricing, ShopPricing, SmartAccount } from './pricing'
import { shopOf } from './shops'

/* A pricing as the server sends it to the checkouts. */

export function couponLists(world: World, { usable, unusable, best }: CouponChoice) {
  const row = (held: HeldCoupon) => ({
    ...heldRow(world, held),
    shop_name: shopSummary(world, held.coupon.shop_id).name,
    selected: Number(held === best),
  })
  return { sult: usable.map(row), unsult: unusable.map(row) }
}

const smartRow = ({ id, title, balance, refusal, advanceFunded }: SmartAccount) => ({
  id,
  title,
  smart_card_balance: yuanText(balance),
  is_use: refusal ? 0 : 1,
  not_use_smart_msg: refusal ?? '',
  is_cushion_capital: Number(advanceFunded),
})

export function orderGoodsRow(world: World, { item, num }: Line) {
  const { goods } = item
  const sale = flashSale(world)
  const flash = isOnFlashSale(world, goods)
  return {
    name: goods.name,
    image: goodsImage(world, goods),
    spec_value: goods.specType === 1 ? '' : item.spec_value_str,
    price: item.price.toFixed(2),
    market_price: item.market.toFixed(2),
    num,
    max_buy: item.maxBuy,
    give_credit: goods.points * num,
    shop_cate_name: isVoucherGoods(world, goods) ? '餐饮卡券' : '',
    is_seckill: Number(flash),
    seckill_end_times: flash ? String(sale.end_time_int) : '',
    is_activity: Number(!!goods.promotion && !flash),
    activity_icon: goodsRow(world, goods).ActivityInfoData.activity_icon ?? '',
    style_color: '#e4393c',
  }
}

/** Where goods are picked up, for a local merchant. */
function placeFields(world: World, id: number, { longitude, latitude }: Record<string, string>) {
  const shop = shopOf(world, id)
  if (!shop) return {}
  const city = placeOf(shop.city)!.name
  function distance() {
    if (!longitude || !latitude) return ''
    // The checkout tells its phone's own coordinates, and shops have those of maps.
    const [lng, lat] = gcoord.transform([Number(longitude), Number(latitude)], gcoord.WGS84, gcoord.GCJ02)
    return metres({ lng, lat }, { lng: shop!.longitude, lat: shop!.latitude })
  }
  const [, district = '', address] = /^(.{2}[区县])?(.*)$/.exec(shop.address.replace(city, ''))!
  return {
    city,
    district,
    address,
    distance: distance(),
  }
}

function shopGroup(world: World, part: ShopPricing, asked: Record<string, string>) {
  const { name, logo, mobile, shoptype } = shopSummary(world, part.shop)
  return {
    shop_id: part.shop,
    shop_name: name,
    logo,
    mobile,
    shoptype,
    ...placeFields(world, part.shop, asked),
    goods: part.lines.map((line) => orderGoodsRow(world, line)),
    total_num: sum(part.lines, (line) => line.num),
    shop_market_price: yuanText(part.market),
    all_packaging_fee: yuanText(part.packaging),
    shipping_price: yuanText(part.shipping),
    card_list: part.cards.map((card) => ({
      id: card.no,
      shop_id: part.shop,
      card_type: card.type,
      shop_name: card.name.replace(/会员卡$/, ''),
      shop_logo: card.type ? picture(world, 'wrapped-gift', card.id) : shopSummary(world, card.shop).logo,
      balance: yuanText(card.balance),
      is_checked: 1,
      selected: Number(card === part.cards[0]),
    })),
    card_deduction_amount: yuanText(part.card),
    shopcredit_discount_amount: yuanText(part.points),
    give_credit: part.givesPoints,
  }
}

export function settlementOf(world: World, priced: Pricing, asked: Record<string, string>, address?: AddressRecord) {
  const { shops, usedAccount, platformCoupons, smartAccounts } = priced
  const coupons = shops.flatMap(({ shop, coupons: { used } }) => (used ? { shop_id: shop, coupon_id: used.id } : []))
  const cards = shops.flatMap(({ shop, usedCard }) => (usedCard ? { shop_id: shop, card_no: usedCard.no } : []))
  const couponIds = shops.flatMap(({ coupons }) => [...coupons.usable, ...coupons.unusable]).map(({ id }) => id)
  return {
    shop: shops.map((part) => shopGroup(world, part, asked)),
    address: address ? { ...address, person: undefined, is_default: String(address.is_default) } : '',
    goods_amount: yuanText(priced.goods),
    shipping_price: priced.shipping ? yuanText(priced.shipping) : 0,
    member_discount_amount: yuanText(priced.vip),
    discount_amount: yuanText(priced.coupon),
    platform_coupon_price: yuanText(priced.platform),
    credit_discount_amount: yuanText(priced.points),
    smart_card_deduction_amount: yuanText(priced.smartCard),
    allcrad_discount_amount: yuanText(priced.card),
    total_amount: yuanText(priced.cash),
    give_credit: priced.givesPoints,
    usecredit: priced.points,
    max_credit: priced.usablePoints,
    all_shop_credit: String(priced.usablePoints),
    // A list for local merchants, one text for the mall.
    couponlist: shopOf(world, shops[0]!.shop) ? couponIds : couponIds.join(),
    platform_coupon: couponLists(world, platformCoupons),
    smart_card_lists: smartAccounts.map(smartRow),
    smart_card_bablance: yuanText(smartAccounts[0]?.balance ?? 0),
    postparms: {
      coupon_id: coupons.length ? coupons : '',
      postcard: cards.length ? cards : '',
      platform_coupon_id: platformCoupons.used?.id ?? 0,
      smart_card: usedAccount && smartRow(usedAccount),
      credit: priced.points,
    },
  }
}
