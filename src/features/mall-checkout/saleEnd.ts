import { computed, watch } from 'vue'
import type { Settlement } from '../../domain/settlement/settlement'
import { useCountdown } from '../../ui/useCountdown'

/** Tells when a flash sale among the order's goods has ended: its price wouldn't be charged any more. */
export function onSaleEnd(price: () => Settlement | undefined, ended: () => unknown): void {
  // Taken once for each price: a countdown that moved on to a later sale would never reach 0.
  const firstEnd = computed(() => {
    const ends = price()
      ?.shop.flatMap((shop) => shop.goods)
      .map((goods) => (goods.is_seckill ? goods.seckill_end_times : 0))
    return ends?.filter((end) => end * 1000 > Date.now()).sort((a, b) => a - b)[0]
  })
  watch(useCountdown(firstEnd), (seconds) => !seconds && ended())
}
