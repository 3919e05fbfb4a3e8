import { computed, ref, watch } from 'vue'
import { nowInSeconds } from '../../ui/format'
import { useCountdown } from '../../ui/useCountdown'

type Shop = { goods: { is_seckill: boolean; seckill_end_times: number }[] }

/** In seconds: how far the phone's clock may be from the server's. */
export const clocksDiffer = 5

const endsIn = (shops: Shop[]) =>
  shops.flatMap(({ goods }) => goods.flatMap((one) => (one.is_seckill && one.seckill_end_times) || []))

/** Whether a flash sale's price may not be charged any more, or soon won't be. */
export const mayHaveEnded = ({ shop }: { shop: Shop[] }): boolean =>
  endsIn(shop).some((end) => end < nowInSeconds() + clocksDiffer)

/**
 * Tells when a flash sale among the goods of an order or a cart has ended: its price wouldn't be charged any more. A moment
 * later it is told `again`, if the price still is the sale's: by the server's clock it may have been too early.
 */
export function onSaleEnd(shops: () => Shop[] | undefined, ended: (again: boolean) => unknown): void {
  /** Up to when ends were told. Where the phone's clock is far ahead, each price has the same end again. */
  const told = ref(0)
  const next = computed(() => {
    const times = endsIn(shops() ?? []).flatMap((end) => [end, end + clocksDiffer])
    return times.filter((time) => time > told.value).sort((a, b) => a - b)[0]
  })
  // A price can also arrive after its sale's end.
  watch([next, useCountdown(next)], ([time]) => {
    if (!time || Math.round(time * 1000) > Date.now()) return
    told.value = Math.max(time, nowInSeconds())
    ended(!endsIn(shops()!).includes(time))
  })
}
