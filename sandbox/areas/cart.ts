/*
 * Shows and changes the cart of the online shops, kept in two halves for ordinary and bonded
 * goods. `cartList` groups the valid rows of one half by shop, `cartShop` prices the ticked ones
 * and picks a coupon, and the cart's totals are added up from those shops. Ticking a row or
 * changing its quantity returns no prices, so new totals come from the lists. The coupon endpoints
 * instead use `gathering` to measure the cart against one given coupon.
 */
import { defineArea, fail, ok, pageOf, type Call, type World } from '../kit'
import { cartRows, gathering, isAtBonded, onlineCartOf, setQuantity, turnTo, type CartRow } from '../records/carts'
import { couponOf, couponRow, heldBy, heldRow, shopCoupons, type Coupon } from '../records/coupons'
import { itemOf, takeStock } from '../records/items'
import { fen, sum, yuanText } from '../records/money'
import { shopSummary } from '../records/onlineShops'
import { price } from '../records/pricing'
import { orderGoodsRow } from '../records/settlements'

/** Newest first. A row is invalid while its item is sold out. */
const rowsOf = ({ world, person }: Call, bonded: boolean, valid = true) =>
  onlineCartOf(world, person!)
    .filter(({ item }) => item.goods.bonded === bonded && item.stock > 0 === valid)
    .reverse()

/** `share` is the part of its price that is left after the shop's coupon. */
const cartGoods = (world: World, row: CartRow, share = 1) => ({
  ...orderGoodsRow(world, row),
  id: row.id,
  goods_id: row.item.goods.id,
  shop_id: row.item.goods.shop,
  spec_value_str: row.item.spec_value_str,
  goods_num: row.num,
  selected: Number(row.selected),
  predict_price: yuanText(Math.round(fen(row.item.price) * share)),
  status: 1,
  audit_status: 1,
  goodsstock: row.item.stock,
})

/**
 * What remains are the shop's coupons whose row says this person can still receive them.
 */
const receivable = ({ world, person }: Call, shop: unknown) =>
  shopCoupons(world, shop).filter((coupon) => couponRow(world, coupon, person).is_receive)

/** A shop's ticked rows are priced with its best coupon, held or still to be received. */
function cartShop(call: Call, shop: number, rows: CartRow[]) {
  const { world, person } = call
  const ticked = rows.filter((row) => row.selected)
  const { goods, givesPoints, shops } = price(world, person!, ticked, { coupons: 'best' })
  // The rows are all of one shop, so its pricing is the first entry; there may be none, or one
  // without a coupon.
  const held = shops[0]?.coupons.used
  // A coupon not yet received wins only if the ticked goods reach its condition and it is worth
  // strictly more than the held one. With goods of 200 yuan and a held coupon of 10, one of 15
  // from 150 yuan is chosen, but another of 10 is not. The test on `goods` keeps coupons without a
  // condition away from an empty selection.
  const [better] = receivable(call, shop)
    .filter((one) => goods && fen(one.condition_money) <= goods && one.money > (held?.coupon.money ?? 0))
    .sort((a, b) => b.money - a.money)
  // Capped at the goods, so a coupon of 30 on goods of 20 takes off 20 and the total stays at zero
  // or above.
  const discount = Math.min(goods, fen((better ?? held?.coupon)?.money ?? 0))
  const { name, logo, type } = shopSummary(world, shop)
  // At most one coupon id is set: `coupon_id` for one to be received first, `use_coupon_id` for
  // one already held. The discount is spread evenly over the shop's rows: 15 off 200 leaves a
  // share of 0.925, and a 100 yuan item is shown at 92.50. Without ticked goods the share stays 1,
  // which avoids a division by zero.
  return {
    shop_id: shop,
    shop_name: name,
    logo,
    type,
    is_selected: Number(ticked.length === rows.length),
    coupon_id: better?.id ?? 0,
    use_coupon_id: better ? 0 : (held?.id ?? 0),
    hascouponcount: shopCoupons(world, shop).length,
    goods_amount: yuanText(goods),
    discount_amount: discount / 100,
    // Points are chosen in the checkout.
    shopcredit_discount_amount: 0,
    shop_total_amount: yuanText(goods - discount),
    shop_give_credit: givesPoints,
    goods: rows.map((row) => cartGoods(world, row, goods ? 1 - discount / goods : 1)),
  }
}

const cartList = (bonded: boolean) => (call: Call) => {
  turnTo(call.world, call.person!, bonded)
  const rows = rowsOf(call, bonded)
  // A Set keeps the order of first appearance and the rows are newest first, so the shop of the
  // newest row leads.
  const lists = [...new Set(rows.map(({ item }) => item.goods.shop))].map((shop) =>
    cartShop(
      call,
      shop,
      rows.filter(({ item }) => item.goods.shop === shop),
    ),
  )
  // The shops carry these amounts as yuan, partly as text and partly as numbers, so each is
  // brought back to fen before adding.
  const total = (key: 'goods_amount' | 'discount_amount' | 'shop_total_amount') =>
    sum(lists, (shop) => fen(Number(shop[key])))
  return ok({
    lists,
    all_goods_amount: yuanText(total('goods_amount')),
    discount_amount: total('discount_amount') / 100,
    credit_discount_amount: 0,
    total_amount: yuanText(total('shop_total_amount')),
    give_credit: sum(lists, (shop) => shop.shop_give_credit),
  })
}

/**
 * Rows keep their full price here, as `cartGoods` gets no share. Callers spread the result last,
 * so its fields replace those of the same name in the coupon's row.
 */
function againstCart({ world, person }: Call, coupon: Coupon) {
  const { rows, selectcount, goods_amount, dff_amount } = gathering(world, person, coupon)
  const goods = rows.map((row) => cartGoods(world, row))
  return { coupon_id: coupon.id, goods, select_count: selectcount, goods_amount, dff_amount }
}

export default defineArea({
  title: '商城购物车',
  signedInApi: {
    'cart/onlinelists': (call) =>
      ok({
        selectcart: isAtBonded(call.world, call.person!) ? 2 : 1,
        text: ['一般贸易', '保税商品'].map((name, at) => ({ name, count: rowsOf(call, at === 1).length })),
      }),
    'cart/onlinelists_trade': cartList(false),
    'cart/taxlists': cartList(true),
    'cart/invalidcart'(call) {
      const rows = rowsOf(call, call.data.type === '1', false)
      // An empty half is answered with an object, not with an empty list.
      return ok(rows.length ? rows.map((row) => cartGoods(call.world, row)) : {})
    },
    'cart/selected'({ world, person, data }) {
      // One request may name several rows, as when a whole shop is ticked. Any value but '1'
      // unticks them.
      for (const row of cartRows(world, person!, data.cart_id)) row.selected = data.selected === '1'
      return ok({})
    },
    'cart/change'({ world, person, data }) {
      const [row] = cartRows(world, person!, data.cart_id)
      // The quantity is set through the row's item, and a text coming back is the reason it was
      // refused.
      const refusal = row ? setQuantity(world, person!, row.item, Number(data.goods_num)) : '商品已不在购物车中'
      return refusal ? fail(refusal) : ok({}, '修改成功')
    },
    'cart/shop_coupon'(call) {
      const { world, person, data } = call
      // `unsult` lists coupons still to be received, `sult` the valid ones this person holds from
      // the same shop.
      return ok({
        unsult: receivable(call, data.shop_id).map((one) => ({
          ...couponRow(world, one, person),
          ...againstCart(call, one),
        })),
        sult: heldBy(world, person, 'valid')
          .filter(({ coupon }) => coupon.shop_id === Number(data.shop_id))
          .map((held) => ({ ...heldRow(world, held), ...againstCart(call, held.coupon) })),
      })
    },
    'cart/coupon_goods'({ world, person, data }) {
      const coupon = couponOf(world, data.coupon_id)
      if (!coupon) return fail('优惠券不存在')
      // The cart rows are dropped from the answer, and `found` is sent page by page, with its full
      // length as the count.
      const { found, rows: _, ...progress } = gathering(world, person, coupon)
      const goods = { list: pageOf(found, data), count: found.length }
      return ok({ ...progress, goods, coupon: couponRow(world, coupon, person) })
    },
  },
  actions: {
    sellOut: {
      title: '别人买光一个规格（购物车里的随之失效）',
      fields: { item: '500101' },
      run(world, fields) {
        const item = itemOf(world, fields.item)
        // Taking all that is left makes `rowsOf` treat the item's rows as invalid. They stay in
        // the cart but move to `cart/invalidcart`.
        if (item) takeStock(item, item.stock)
        return item ? '已售罄' : '没有这个规格'
      },
    },
  },
})
