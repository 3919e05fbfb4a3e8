import { getCurrentScope, watch } from 'vue'
import { useCartStore } from '../../domain/shop/cart'
import type { ShopInfo } from '../../domain/shop/shop'
import { keepFresh, usePage } from '../../engine/page'

/**
 * Runs `refresh` each time this page is shown with its shop known: a page above may have ordered what the cart held, and
 * another phone may have filled it.
 */
export function useActiveShop(
  shop: () => ShopInfo | undefined,
  refresh: (cart: ReturnType<typeof useCartStore>) => unknown,
): void {
  const { isOnTop } = usePage()
  const scope = getCurrentScope()!
  let isVisiting = false

  function show() {
    const active = shop()
    if (!active) return
    const cart = useCartStore(active.id)
    if (!isVisiting) scope.run(cart.visit)
    isVisiting = true
    void refresh(cart)
  }
  keepFresh(show)
  watch(shop, (now, before) => {
    if (!now) return
    useCartStore(now.id).saveShopInfoData(now)
    if (now.id !== before?.id && isOnTop.value) show()
  })
}
