import { watch } from 'vue'
import { useCartStore } from '../../domain/shop/cart'
import type { ShopInfo } from '../../domain/shop/shop'
import { usePage } from '../../engine/page'

/**
 * The cart store serves the page on top. Whenever this page comes there with its shop known, the store is given that
 * shop, and `restore` adds the rest: pages above may have visited another shop, or ordered what the cart held.
 */
export function useActiveShop(shop: () => ShopInfo | undefined, restore: (shop: ShopInfo) => unknown): void {
  const cart = useCartStore()
  const { isOnTop } = usePage()
  watch(
    () => isOnTop.value && shop()?.id,
    () => {
      const active = isOnTop.value && shop()
      if (!active) return
      cart.saveShopInfoData(active)
      void restore(active)
    },
  )
}
