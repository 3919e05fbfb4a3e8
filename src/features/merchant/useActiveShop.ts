import { watch } from 'vue'
import { useCartStore } from '../../domain/shop/cart'
import type { ShopInfo } from '../../domain/shop/shop'
import { usePage } from '../../engine/page'

/** Runs `refresh` whenever this page comes on top with its shop known: pages above may have ordered what the cart held. */
export function useActiveShop(
  shop: () => ShopInfo | undefined,
  refresh: (cart: ReturnType<typeof useCartStore>) => unknown,
): void {
  const { isOnTop } = usePage()
  watch(
    () => isOnTop.value && shop()?.id,
    () => {
      const active = isOnTop.value && shop()
      if (!active) return
      const cart = useCartStore(active.id)
      cart.saveShopInfoData(active)
      void refresh(cart)
    },
  )
}
