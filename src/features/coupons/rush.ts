import { computed, ref } from 'vue'
import { openCoupon } from '../../domain/coupon/coupons'
import { keepFresh, usePage } from '../../engine/page'
import { useLoad } from '../../platform/useLoad'
import { toast } from '../../ui/feedback'
import { nowInSeconds } from '../../ui/format'
import { useCountdown } from '../../ui/useCountdown'
import { getPtCoupon, type RushCoupon } from './api'
import { toReach } from './places'

/** The rush of a city, asked for again at every show and whenever a slot ends or begins. */
export function useRush(city: string) {
  const rush = useLoad(() => getPtCoupon(city), { optional: true, aside: true, onData: plan })
  keepFresh(() => rush.loading || rush.again(), rush.again)

  const slots = computed(() => rush.data?.time_list.filter((slot) => slot.status !== 2) ?? [])
  const running = computed(() => slots.value.findLast((slot) => slot.status === 1))
  const next = computed(() => slots.value.findLast((slot) => slot.status === 0))
  const couponsOf = (is_shop: number) => computed(() => rush.data?.lists.filter((one) => one.is_shop === is_shop) ?? [])
  const kqCouponList = couponsOf(1)
  const wkqCouponList = couponsOf(0)

  const reloadAt = ref<number>()
  function plan() {
    const changes = [
      kqCouponList.value.length && running.value?.end_time_int,
      wkqCouponList.value.length && next.value?.start_time_int,
    ].flatMap((time) => time || [])
    const first = Math.min(...changes)
    const now = nowInSeconds()
    // The phone's clock may be ahead of the server's, which then still tells of the old slot.
    reloadAt.value = changes.length ? (first > now ? first : now + 5) : undefined
  }
  const { isOnTop } = usePage()
  useCountdown(reloadAt, () => isOnTop.value && rush.again())

  return { rush, slots, running, next, kqCouponList, wkqCouponList }
}

export function toCouponDetail(coupon: RushCoupon): void {
  if (coupon.is_receive_status === 'rob') return toast('优惠券已抢光，下次早一点来哦！')
  openCoupon({ ...coupon, shop_id: 0 }, coupon.is_get !== 0, { from: 'platform' })
}

/** To where a received coupon can be spent; its own page tells where that isn't plain. */
export function goUse(coupon: RushCoupon): void {
  if (coupon.is_receive_status !== 'use' || coupon.shop_id || !toReach(coupon)) toCouponDetail(coupon)
}
