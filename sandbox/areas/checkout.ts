/*
 * Prices an order before it is placed and then places it. Each order endpoint goes through
 * aboutOrder, which reads the lines from the cart or the request, checks stock and address, turns
 * the request's choices into wishes and prices everything afresh, so amounts sent by the app are
 * never relied on. Settlement, coupon and fee lists only report that result, while submitting
 * checks it once more with refusalOf, clears the cart rows and makes one order per shop. Identity
 * papers are saved separately and shown again at settlement.
 */
import { idCardReg } from '../../src/ui/patterns'
import { defineArea, fail, ok, records, type Answer, type Call, type Endpoint } from '../kit'
import { addressOf, type AddressRecord } from '../records/addresses'
import { smartCardOf } from '../records/cards'
import { cartRows, removeRows, shortage } from '../records/carts'
import { isLocal } from '../records/goods'
import { itemOf } from '../records/items'
import { minimumOf } from '../records/menus'
import { fen, sum, yuanText } from '../records/money'
import { isVoucherGoods, shopSummary } from '../records/onlineShops'
import { lineOf, sellerOf, submitOrders, type NewOrder } from '../records/orders'
import { personWith } from '../records/people'
import { price, type Line, type Pricing, type ShopPricing, type Wishes } from '../records/pricing'
import { couponLists, orderGoodsRow, settlementOf } from '../records/settlements'
import { shopOf } from '../records/shops'

/** What customs are told of a buyer. */
interface Papers {
  /**
   * These names are the ones sent to the app, since the settlement spreads the whole record into
   * its answer.
   */
  id_card_name: string
  id_card_num: string
  face_url: string
  back_url: string
}
const papers = records(() => new Map<number, Papers>())

/**
 * Missing or empty text gives the fallback, but malformed JSON throws. The type is merely
 * asserted, so callers still have to convert what they read.
 */
function json<T>(text: string | undefined, none: T): T {
  return text ? (JSON.parse(text) as T) : none
}

function linesOf({ world, person, data }: Call): Line[] {
  // A cart id takes precedence; goods named in the same request are then ignored.
  if (data.cart_id) return cartRows(world, person!, data.cart_id)
  return json<{ item_id: number; num: number }[]>(data.goods, []).flatMap(({ item_id, num }) => {
    const item = itemOf(world, item_id)
    // Unknown items and numbers below 1 drop out silently, and fractions are cut: 2.7 becomes 2.
    // If nothing is left, aboutOrder refuses the request.
    return item && Number(num) >= 1 ? { item, num: Math.floor(num) } : []
  })
}

function wishesOf({ data }: Call, to?: AddressRecord): Wishes {
  // Without a credit value, or with "1", as many points as possible are wished for; "0" means
  // none, and "250" at most 250. Delivery is set only for distribution type "0", even when no
  // address is known yet.
  const common = {
    delivery: data.distribution_type === '0' ? { to } : undefined,
    vip: data.is_vip_use === '1',
    // The local checkouts say only yes or no.
    points: !data.credit || data.credit === '1' ? Infinity : Number(data.credit),
  }
  // On the first request the buyer has chosen nothing, so the pricing is asked for the best of
  // each kind. Later requests take the choices as sent, and an empty choice then means none.
  if (data.first === '1')
    return { ...common, coupons: 'best', platformCoupon: 'best', smartCard: 'best', cards: 'best' }
  const cards = json<{ shop_id: number; card_no: string }[]>(data.card, [])
  // Coupons may come as objects or as bare ids, and both end up as numbers. A missing platform
  // coupon becomes NaN, which equals no id. If a shop is named twice among the cards, the last one
  // counts.
  return {
    ...common,
    coupons: json<{ coupon_id?: number }[]>(data.coupon_id, []).map((one) => Number(one.coupon_id ?? one)),
    platformCoupon: Number(data.platform_coupon_id),
    smartCard: Number(json(data.smart_card, { id: 0 }).id),
    cards: Object.fromEntries(cards.map(({ shop_id, card_no }) => [shop_id, card_no])),
  }
}

/** An endpoint that is about an order's lines, priced as the request wishes. */
function aboutOrder(answer: (call: Call, priced: Pricing, address?: AddressRecord) => Answer): Endpoint {
  return (call) => {
    const { world, person, data } = call
    const lines = linesOf(call)
    if (!lines.length) return fail('商品已失效，请重新选择')
    // Only the first shortage is reported, and it stops the request before any pricing.
    const short = lines.map(({ item, num }) => shortage(item, num)).find(Boolean)
    if (short) return fail(short)

    let address = addressOf(world, person!, data.address_id)
    const merchant = shopOf(world, lines[0]!.item.goods.shop)
    // A merchant delivers within its own city. An address the buyer named by id is refused
    // outright, but one found without an id is quietly dropped, so the page can still be priced
    // and ask for another.
    if (merchant && address && address.city_id !== merchant.city) {
      if (data.address_id) return fail('该地址超出商家的配送范围')
      address = undefined
    }
    return answer(call, price(world, person!, lines, wishesOf(call, address)), address)
  }
}

/**
 * The two flags are independent and go out as 1 or 0. One such item anywhere in the order is
 * enough to set its flag for all the shops.
 */
function customs({ shops }: Pricing) {
  const goods = shops.flatMap(({ lines }) => lines.map(({ item }) => item.goods))
  return {
    is_use_card: Number(goods.some(({ bonded }) => bonded)),
    is_use_card_url: Number(goods.some(({ label }) => label === 2)),
  }
}

/**
 * Gives the first reason against placing the order, or undefined if there is none. These checks
 * run only on submitting, so an incomplete order can still be priced and shown.
 */
function refusalOf({ world, data }: Call, priced: Pricing, address?: AddressRecord): string | undefined {
  const merchant = shopOf(world, priced.shops[0]!.shop)
  // The minimum applies to cart orders alone, and a sum exactly equal to it passes.
  if (merchant && data.cart_id && priced.goods < fen(minimumOf(merchant))) return '未达到商家的起送金额'
  // An address found without an id does not count; the buyer must have named it in the request.
  if (data.distribution_type === '0' && !(data.address_id && address)) return '请选择收货地址'
  if (data.distribution_type === '1' && !(data.carrier && data.delivery_time)) return '请填写自提信息'
  const { is_use_card, is_use_card_url } = customs(priced)
  // The number is taken from the request itself, not from the saved papers, so the app has to send
  // it again.
  if (is_use_card && !idCardReg.test(json(data.id_card, { id_card_num: '' }).id_card_num)) return '请完善实名认证信息'
  if (is_use_card_url && !json(data.id_card_url, { id_card_front: '' }).id_card_front) return '请上传身份证照片'
  return undefined
}

function orderOf({ world, person, data }: Call, priced: Pricing, part: ShopPricing, to?: AddressRecord): NewOrder {
  // The first line stands for the whole part when the seller and the delivery are worked out, so
  // these assume that a part's goods are alike in that respect.
  const { goods } = part.lines[0]!.item
  const { name, logo, mobile } = shopSummary(world, part.shop)
  const sent = data.distribution_type === '0'
  const carrier = json(data.carrier, { carrier_name: '', carrier_mobile: person!.mobile })
  const remarks = json<{ shop_id: string; remark: string }[]>(data.remark, [])
  // The platform coupon is noted only on orders that bear a share of its discount. A coupon spread
  // over two shops thus appears on both orders, and a third shop without a share does not list it.
  const held = [part.coupons.used, part.platform ? priced.platformCoupons.used : undefined].filter((one) => !!one)
  // Delivery becomes 2 for local goods that are sent and 0 for others sent, 1 for picking up and 3
  // for the rest. Unless the order is sent to an address, the receiver is the person picking up,
  // with the buyer's own number if no carrier is given.
  return {
    person: person!.id,
    seller: { ...sellerOf(world, part.shop, goods.bonded), name, logo, mobile },
    delivery: sent ? (isLocal(goods) ? 2 : 0) : data.distribution_type === '1' ? 1 : 3,
    isKaquan: isVoucherGoods(world, goods),
    lines: part.lines.map((line) => ({
      ...lineOf(world, line.item.goods, line.num),
      item: line.item.id,
      spec: orderGoodsRow(world, line).spec_value,
      price: fen(line.item.price),
    })),
    ...(sent && to
      ? { consignee: to.contact, mobile: to.telephone, address: to.province + to.city + to.district + to.address }
      : { consignee: carrier.carrier_name, mobile: carrier.carrier_mobile }),
    pickUpTime: data.delivery_time,
    remark: remarks.find(({ shop_id }) => Number(shop_id) === part.shop)?.remark ?? '',
    packaging: part.packaging,
    shipping: part.shipping,
    memberDiscount: part.vip,
    couponDiscount: part.coupon,
    platformDiscount: part.platform,
    coupons: held.map(({ id }) => id),
    points: part.points,
    pointsAmount: part.points,
    smartCard: part.smartCard,
    cards: part.card ? [{ id: part.usedCard!.id, amount: part.card }] : [],
    cash: part.cash,
    givesPoints: part.givesPoints,
  }
}

/** The shops of an order with the pictures of their goods, as the lists of tax and freight have them. */
const feeList = ({ world }: Call, shops: ShopPricing[]) =>
  ok(
    shops.map(({ shop, shipping, lines }) => ({
      shop: { shop_name: shopSummary(world, shop).name, shipping_price: yuanText(shipping) },
      goods: lines.map((line) => orderGoodsRow(world, line)),
    })),
  )

export default defineArea({
  title: '确认订单',
  signedInApi: {
    'order/settlement': aboutOrder(({ world, person, data }, priced, address) => {
      const needs = customs(priced)
      // Saved papers are looked up only if the goods call for them. Otherwise this is undefined,
      // and spreading it below adds nothing.
      const known = needs.is_use_card ? papers(world).get(person!.id) : undefined
      return ok({ ...settlementOf(world, priced, data, address), ...needs, ...known })
    }),
    'order/orderCouponlist': aboutOrder(({ world, data }, { shops }) => {
      const selected = data.select_coupon_ids?.split(',').map(Number) ?? []
      // Each shop counts one coupon at most: a usable one among those selected, else its best,
      // else none. If "7" is selected and usable in the first shop while the second has only a
      // best one, both count, making use_count 2.
      const best = shops.flatMap(
        ({ coupons }) => coupons.usable.find(({ id }) => selected.includes(id)) ?? coupons.best ?? [],
      )
      return ok({
        use_count: best.length,
        dis_amount: yuanText(sum(best, ({ coupon }) => fen(coupon.money))),
        shop: shops.map(({ shop, coupons }) => {
          const { sult, unsult } = couponLists(world, coupons)
          return { shop: { shop_id: shop }, couponlist: sult, un_couponlist: unsult }
        }),
      })
    }),
    'order/taxlist': aboutOrder((call, { shops }) =>
      feeList(
        call,
        shops.filter(({ lines }) => lines.some(({ item }) => item.goods.bonded)),
      ),
    ),
    'order/getshippingfee': (call) =>
      aboutOrder((_, { shops }) => feeList(call, shops))({ ...call, data: { ...call.data, distribution_type: '0' } }),
    'order/submit_order': aboutOrder((call, priced, address) => {
      const { world, person, data } = call
      const refusal = refusalOf(call, priced, address)
      if (refusal) return fail(refusal)
      // The rows go only after the refusal check, so a refused order leaves the cart as it was.
      // The orders below are built from the lines already priced and do not read the cart again.
      removeRows(world, cartRows(world, person!, data.cart_id))
      const orders = priced.shops.map((part) => orderOf(call, priced, part, address))
      return ok(submitOrders(world, orders), '下单成功')
    }),
    'user/saveCertificationOther'({
      world,
      person,
      data: { id_name = '', id_num = '', face_url = '', back_url = '' },
    }) {
      // This checks form alone: at least two Han characters or middle dots, and a number that fits
      // the pattern. The u flag is required for the script class to work.
      if (!/^[\p{Script=Han}·]{2,}$/u.test(id_name) || !idCardReg.test(id_num)) return fail('姓名与身份证号不匹配')
      // Saving again replaces the earlier papers as a whole; an image left out is stored as empty.
      papers(world).set(person!.id, { id_card_name: id_name, id_card_num: id_num, face_url, back_url })
      return ok({}, '保存成功')
    },
  },
  actions: {
    bindSmartCard: {
      title: '食堂为用户开通并绑定一卡通',
      // The void discards the value of the assignment, so the action returns nothing instead of
      // the number 2.
      run: (world, { mobile }) => void (smartCardOf(world, personWith(world, mobile).id).status = 2),
    },
  },
})
