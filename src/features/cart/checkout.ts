import type { Id } from '../../base/types'
import { getCoupon } from '../../domain/coupon/coupons'
import type { CartGoods, CartList, CartShop } from '../../domain/settlement/onlineCart'
import type { OnlineCart } from '../../domain/settlement/xsCart'
import { usePage } from '../../engine/page'
import { navigateTo } from '../../engine/stack'
import { dataOf } from '../../platform/request'
import { toast } from '../../ui/feedback'
import { asYuan, toFen, yuan } from '../../ui/format'
import { useBusy } from '../../ui/useBusy'

export const tickedRows = (shops: CartShop[]): CartGoods[] =>
  shops.flatMap((shop) => shop.goods.filter((row) => row.selected))

export const takesCoupon = (shop: CartShop): boolean => !shop.use_coupon_id && !!shop.coupon_id

/** What a bar and its breakdown show, of a whole cart or of one shop. */
export interface Totals {
  goods: string
  coupon: string
  /** The coupon and points together; 0 for none. */
  discount: string | 0
  total: string
  credit: string
}

function totals(goods: string, coupon: string, points: string, total: string, credit: string): Totals {
  const off = toFen(coupon) + toFen(points)
  return {
    goods,
    coupon: asYuan(coupon),
    discount: off && yuan(off),
    total: Number(total) ? total : '0.00',
    credit,
  }
}

export const cartTotals = (cart: CartList) =>
  totals(cart.all_goods_amount, cart.discount_amount, cart.credit_discount_amount, cart.total_amount, cart.give_credit)

export const shopTotals = (shop: CartShop) =>
  totals(
    shop.goods_amount,
    shop.discount_amount,
    shop.shopcredit_discount_amount,
    shop.shop_total_amount,
    shop.shop_give_credit,
  )

/** The received copy's id; nothing where the coupon was refused. */
const receive = async (shop: CartShop) => (await dataOf(getCoupon(shop.coupon_id)))?.id

/** What the bars' buttons do with the ticked rows, one step at a time. */
export function useTicked(cart: OnlineCart) {
  const { isOnTop } = usePage()
  const { busy, once } = useBusy()

  /** `step` gets those of the shops that have a ticked row. */
  const withTicked = (
    step: (shops: CartShop[]) => Promise<unknown>,
    find: () => Promise<CartShop[] | undefined> = cart.settledShops,
  ) =>
    once(async () => {
      const shops = (await find())?.filter((shop) => tickedRows([shop]).length)
      if (!shops) return
      if (shops.length) await step(shops)
      else toast('还没有选择宝贝哦！')
    })

  function openCheckout(shops: CartShop[], couponId: Id | Id[]) {
    if (!isOnTop.value) return
    const cartIds = tickedRows(shops).map((row) => row.id)
    navigateTo('onlinePages/pages/xh_order/xs_order_sure', { data: { type: 'shopCart', goods: '', couponId, cartIds } })
  }

  /** All shops at once; a refused coupon is left out. */
  const sureOrderBtn = () =>
    withTicked(async (shops) => {
      const received = await Promise.all(shops.filter(takesCoupon).map(receive))
      const coupons = [...shops.map((shop) => shop.use_coupon_id), ...received]
      openCheckout(shops, coupons.filter(Boolean) as Id[])
    }, cart.knownShops)

  /** Bonded goods go shop by shop, and not without the coupon that the button has promised. */
  function shopKnot(shopId: Id) {
    const find = async () => (await cart.knownShops())?.filter((shop) => shop.shop_id === shopId)
    return withTicked(async (shops) => {
      const shop = shops[0]!
      const couponId = takesCoupon(shop) ? await receive(shop) : (!shop.coupon_id && shop.use_coupon_id) || ''
      if (couponId !== undefined) openCheckout(shops, couponId)
    }, find)
  }

  return { busy, withTicked, sureOrderBtn, shopKnot }
}
