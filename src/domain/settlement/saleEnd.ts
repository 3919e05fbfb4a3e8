import { computed, ref, watch } from 'vue'
import { useCountdown } from '../../ui/useCountdown'

type Shop = { goods: { is_seckill: boolean; seckill_end_times: number }[] }

/** Tells when a flash sale among the goods of an order or a cart has ended: its price wouldn't be charged any more. */
export function onSaleEnd(shops: () => Shop[] | undefined, ended: () => unknown): void {
  /** Told once: the next price has the same end where the phone's clock is ahead of the server's. */
  const told = ref(0)
  const next = computed(() => {
    const sales = shops()?.flatMap((shop) => shop.goods.filter((goods) => goods.is_seckill))
    const ends = sales?.map((goods) => goods.seckill_end_times).filter((end) => end > told.value)
    return ends?.sort((a, b) => a - b)[0]
  })
  // A price can also arrive after its sale's end.
  watch([next, useCountdown(next)], ([end]) => {
    if (!end || Math.round(end * 1000) > Date.now()) return
    told.value = end
    ended()
  })
}
