import { defineStore } from 'pinia'
import { shallowRef } from 'vue'

/** A local merchant, as `shop/getShopInfo` answers it. */
export type ShopInfo = Record<string, unknown>

export const useCartStore = defineStore('cart', () => {
  /** The merchant whose goods are being looked at. */
  const shopInfoData = shallowRef<ShopInfo>()
  const saveShopInfoData = (shop: ShopInfo) => void (shopInfoData.value = shop)
  return { shopInfoData, saveShopInfoData }
})
