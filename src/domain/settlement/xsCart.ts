import { defineStore } from 'pinia'
import { shallowRef } from 'vue'
import type { Settlement } from './settlement'

/** A settlement without the buyer's identity papers. */
export type OrderSummary = Omit<Settlement, 'id_card_name' | 'id_card_num' | 'face_url' | 'back_url'>

/** Lives in memory only. */
export const useXsCartStore = defineStore('xs_cart', () => {
  /** The last settlement of an online or travel order, from which the cashier draws its summary. */
  const xsOrderData = shallowRef<OrderSummary>()

  function xs_saveOrderData(priced: Settlement) {
    const { id_card_name: _name, id_card_num: _number, face_url: _face, back_url: _back, ...summary } = priced
    xsOrderData.value = summary
  }

  return { xsOrderData, xs_saveOrderData }
})
