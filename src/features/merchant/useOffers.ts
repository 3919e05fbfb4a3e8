import { computed, reactive } from 'vue'
import { receiveCoupon, type CouponOffer } from '../../domain/coupon/coupons'
import { useCartStore } from '../../domain/shop/cart'
import type { ShopInfo } from '../../domain/shop/shop'
import { keepFresh, useTimers } from '../../engine/page'
import { session } from '../../platform/session'
import { useLoad } from '../../platform/useLoad'
import { useBusyRows } from '../../ui/useBusy'
import { getOffers } from './api'

/** The coupons and vouchers that a shop's page offers. */
export function useOffers(shop: ShopInfo) {
  const cart = useCartStore(shop.id)
  const timers = useTimers()
  const offers = useLoad(() => getOffers(shop), { aside: true })
  // A coupon may have been received, or a voucher bought, on its own page.
  keepFresh(() => (session.token || offers.failed) && offers.again())
  const { isBusy, once } = useBusyRows()

  async function receive(offer: CouponOffer): Promise<void> {
    const receiving = receiveCoupon(offer.id, { inServersWords: true })
    // The server's counts take a moment to follow.
    if (!(await receiving.finally(() => timers.after(1000, offers.again)))) return
    offers.data = offers.data?.map((one) => (one.id === offer.id ? { ...one, is_receive: false, is_get: 1 } : one))
    // The cart may be cheaper now.
    if (shop.is_product) await cart.selectCard()
  }

  return reactive({
    shopQuanList: computed(() => offers.data ?? []),
    isKnown: computed(() => offers.data !== undefined || offers.failed),
    failed: computed(() => offers.failed && !offers.data),
    refusal: computed(() => offers.refusal),
    needsSignIn: computed(() => offers.needsSignIn),
    again: offers.again,
    isReceiving: isBusy,
    receive: (offer: CouponOffer) => once(offer.id, () => receive(offer)),
  })
}
