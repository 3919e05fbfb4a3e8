import { computed, watch } from 'vue'
import { useLoad } from '../../platform/useLoad'
import { chatOf, getCustomerService } from './service'

/** The address of a shop's chat, asked for once the shop is known; empty where it has none. */
export function useChat(shopId: () => string | undefined) {
  const service = useLoad(() => getCustomerService(shopId()!, { loading: false }), {
    later: true,
    optional: true,
    aside: true,
  })
  watch(shopId, (id) => id && service.restart(), { immediate: true })
  return computed(() => chatOf(service.data))
}
