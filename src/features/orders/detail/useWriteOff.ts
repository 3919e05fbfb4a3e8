import { computed, reactive, ref, watch } from 'vue'
import { useTill } from '../../../domain/counter/till'
import type { Order, WriteOffCode } from '../../../domain/order/detail'
import { text } from '../../../platform/clean'

export const isUsable = (code: WriteOffCode): boolean => code.status === 0 && !code.refund_status

/**
 * An order's write-off codes, as they stand after what the till has told since the order was loaded. "Yjhx" is 一键核销:
 * the order's own code, which writes off all of them at once.
 */
export function useWriteOff(order: () => Order | undefined, onScanned: () => unknown) {
  /** They stay used, also where the order's record lags behind the till. */
  const scanned = reactive(new Set<string>())
  const yjhxShow = ref(false)
  const useYjhx = ref(false)

  const all = computed(() => order()?.officcode_list ?? [])
  const qrCodeList = computed(() =>
    all.value
      .filter((code) => code.officcode && code.officcode_qrcode)
      .map((code) => (scanned.has(code.offcode_id) ? { ...code, status: 1 } : code)),
  )

  const till = useTill({
    offcode_scan_code({ offcode_id }: { offcode_id?: unknown }) {
      scanned.add(text(offcode_id))
      onScanned()
    },
    offcode_scan_code_all({ order_id }: { order_id?: unknown }) {
      if (text(order_id) !== order()?.id) return
      useYjhx.value = true
      for (const code of all.value) scanned.add(code.offcode_id)
      onScanned()
    },
  })
  watch(
    [yjhxShow, useYjhx],
    ([shown, used]) => (used ? till.stop() : till.ask(shown ? 'offcode_scan_code_all' : 'offcode_scan_code')),
    { immediate: true },
  )

  return reactive({
    qrCodeList,
    usable: computed(() => qrCodeList.value.filter(isUsable).length),
    showYjhxBtn: computed(
      () =>
        all.value.length > 1 && !scanned.size && !all.value.some((code) => code.status === 1 || code.AfterSaleinfo_id),
    ),
    yjhxShow,
    useYjhx,
  })
}

export type WriteOff = ReturnType<typeof useWriteOff>
