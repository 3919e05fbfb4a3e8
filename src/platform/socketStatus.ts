import { defineStore } from 'pinia'
import { ref } from 'vue'

export const useAppStore = defineStore('APP', () => {
  /** True while the socket to the merchants' tills is open. */
  const socketStatus = ref(false)
  const setSocketStatus = (open: boolean) => void (socketStatus.value = open)
  return { socketStatus, setSocketStatus }
})
