import { computed, watch } from 'vue'
import { useCountdown } from '../../ui/useCountdown'

type Shop = { goods: { is_seckill: boolean; seckill_end_times: number }[] }

/** Tells when a flash sale among the goods of an order or a cart has ended: its price wouldn't be charged any more. */
export function onSaleEnd(shops: () => Shop[] | undefined, ended: () => unknown): void {
  // Taken once for each price: a countdown that moved on to a later sale would never reach 0.
  const firstEnd = computed(() => {
    const ends = shops()
      ?.flatMap((shop) => shop.goods)
      .map((goods) => (goods.is_seckill ? goods.seckill_end_times : 0))
    return ends?.filter((end) => end * 1000 > Date.now()).sort((a, b) => a - b)[0]
  })
  watch(useCountdown(firstEnd), (seconds) => !seconds && firstEnd.value && ended())
}
