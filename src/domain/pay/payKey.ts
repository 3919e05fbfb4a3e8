import { defineStore } from 'pinia'
import { ref } from 'vue'

export interface PaymentKey {
  key: string
  iv: string
}

/** The key that a partner's top-up page hands to the payment page. */
export const usePayKeyStore = defineStore('pay_key', () => {
  const keyData = ref<Partial<PaymentKey>>({})
  const savePayMentKay = (key: PaymentKey) => void (keyData.value = key)
  return { keyData, savePayMentKay }
})
