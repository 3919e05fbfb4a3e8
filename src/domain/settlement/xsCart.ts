import { defineStore } from 'pinia'
import { shallowReactive, shallowRef } from 'vue'
import type { Id } from '../../base/types'
import { changeBy, done, type Change } from '../../platform/change'
import { untilNewest } from '../../platform/newest'
import { session } from '../../platform/session'
import { useLoad } from '../../platform/useLoad'
import { toast, underLoadingSign } from '../../ui/feedback'
import { getCoupon } from '../coupon/coupons'
import { deleteRows } from '../shop/cartRequests'
import {
  changeQuantity,
  collectGoods,
  getCartCoupons,
  getInvalidGoods,
  getOnlineCart,
  selectRows,
  type CartGoods,
  type CartType,
} from './onlineCart'
import type { Settlement } from './settlement'

/** What an order was made from, without the buyer's identity papers. */
export type OrderSummary = Omit<Settlement, 'id_card_name' | 'id_card_num' | 'face_url' | 'back_url'> & { order_id: Id }

const idsOf = (rows: CartGoods[]) => rows.map((row) => row.id).join()
const later = { later: true, optional: true }

/** One cart as the server last sent it. Nothing is edited here: each change is a request, and then the cart is read again. */
function useOnlineCart(cartType: CartType) {
  /** Shows of a cart page, and those that the cart on screen was read since: in between it may have changed elsewhere. */
  let [shows, asked, known] = [0, 0, 0]
  const list = useLoad(
    () => {
      asked = shows
      return getOnlineCart(cartType)
    },
    { ...later, onData: () => (known = asked) },
  )
  const sxGoodData = useLoad(() => getInvalidGoods(cartType), { ...later, aside: true })
  let couponShop: Id = ''
  const xsShopCouponData = useLoad(() => getCartCoupons(couponShop), later)

  /** Ends when the cart on screen is the newest one asked for. */
  const reload = untilNewest(list.again)
  const rowsNow = () => list.data?.lists.flatMap((shop) => shop.goods) ?? []

  /** Whether the cart on screen has been read since its page was shown, which is waited for. */
  async function isKnown(): Promise<boolean> {
    if (known < shows) await underLoadingSign(reload())
    return known === shows
  }

  /** The server is sent the whole quantity: counted from an old one, it would replace what is in the cart by now. */
  async function stepBy(row: CartGoods, pieces: number): Promise<Change> {
    const now = (await isKnown()) && rowsNow().find(({ id }) => id === row.id)
    return now ? changeQuantity(row.id, Math.max(1, now.goods_num + pieces)) : { is: 'unknown' }
  }

  /** The changes under way, with their rows. */
  const changes = shallowReactive(new Map<Promise<unknown>, CartGoods[]>())
  /** What such a row shows is about to be replaced, so no further change may be counted from it. */
  const isHeld = ({ id }: CartGoods) => [...changes.values()].flat().some((row) => row.id === id)

  async function change(rows: CartGoods[], request: () => Promise<Change>, reloads = [reload]): Promise<unknown> {
    const step = done(request(), { reread: () => Promise.all(reloads.map((one) => one())) })
    changes.set(step, rows)
    return step.finally(() => changes.delete(step))
  }
  const withCoupons = [reload, xsShopCouponData.again]

  return {
    cartType,
    list,
    sxGoodData,
    xsShopCouponData,
    isHeld,
    init: () => Promise.all([reload(), sxGoodData.again()]),
    shown: () => void shows++,
    /** The shops once every change under way has arrived: what a deletion goes by. */
    async settledShops() {
      await Promise.allSettled(changes.keys())
      return list.data?.lists ?? []
    },
    /** For a checkout, which also waits for the reading that a show begins; nothing where that has failed. */
    async knownShops() {
      await Promise.allSettled(changes.keys())
      return (await isKnown()) ? list.data?.lists : undefined
    },
    /** Reads the cart anew if these rows of it have become an order; until then it shows nothing. */
    ordered: (ids: string[]) => void (rowsNow().some(({ id }) => ids.includes(id)) && list.restart()),
    xs_selectStatus: (rows: CartGoods[], selected: boolean, { inCoupons = false } = {}) =>
      change(rows, () => selectRows(idsOf(rows), selected), inCoupons ? withCoupons : undefined),
    xs_chengeCartNum: (row: CartGoods, goodNum: number) => change([row], () => stepBy(row, goodNum - row.goods_num)),
    xs_removeSxGood: (rows: CartGoods[], { invalid = false } = {}) =>
      change(rows, () => deleteRows(idsOf(rows)), invalid ? [sxGoodData.again] : undefined),
    xs_ReceiveCoupon: (couponId: Id) => change([], () => changeBy(getCoupon(couponId)), withCoupons),
    xs_selectShopCoupon(shopId: Id) {
      couponShop = shopId
      return xsShopCouponData.restart()
    },
    /** The rows stay in the cart. */
    async xs_goodCollect(rows: CartGoods[]) {
      const kept = await collectGoods(rows.map((row) => row.goods_id).join())
      if (kept.is !== 'unknown') toast(kept.msg)
    },
    clear: () => [list, sxGoodData, xsShopCouponData].forEach((load) => load.clear()),
  }
}
export type OnlineCart = ReturnType<typeof useOnlineCart>

/** Lives in memory only. */
export const useXsCartStore = defineStore('xs_cart', () => {
  const xs_TradeData = useOnlineCart('trade')
  const xs_BondedData = useOnlineCart('bonded')
  /** The settlement of the order that was made last, from which the cashier draws its summary. */
  const xsOrderData = shallowRef<OrderSummary>()

  function xs_saveOrderData(priced: Settlement, order_id: Id) {
    const { id_card_name: _name, id_card_num: _number, face_url: _face, back_url: _back, ...summary } = priced
    xsOrderData.value = { ...summary, order_id }
  }

  let owner = session.token
  function clear() {
    owner = session.token
    xs_TradeData.clear()
    xs_BondedData.clear()
    xsOrderData.value = undefined
  }
  const carts = [xs_TradeData, xs_BondedData]
  /** Forgets what belongs to an earlier sign-in. */
  const followSession = () => void (owner !== session.token && clear())

  return {
    xs_TradeData,
    xs_BondedData,
    xsOrderData,
    xs_saveOrderData,
    clear,
    followSession,
    /** A page comes on screen with them. */
    shown: () => carts.forEach((cart) => cart.shown()),
    /** Rows with these ids have become an order. */
    ordered: (cartIds: string) => carts.forEach((cart) => cart.ordered(cartIds.split(','))),
  }
})
