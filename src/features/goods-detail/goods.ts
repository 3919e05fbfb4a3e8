import { computed, watch } from 'vue'
import { useSpecChoice } from '../../domain/goods/specs'
import { clocksDiffer } from '../../domain/settlement/saleEnd'
import { readScanned, scannedId } from '../../domain/web/scanned'
import { usePage, useTimers } from '../../engine/page'
import { quietly } from '../../platform/change'
import { scanMethod } from '../../platform/invitation'
import { aboutTheApp } from '../../platform/request'
import { retryAlong } from '../../platform/retryAlong'
import { useLoad } from '../../platform/useLoad'
import { usePagedList } from '../../platform/usePagedList'
import { toast } from '../../ui/feedback'
import { useCountdown } from '../../ui/useCountdown'
import { getGoods, getGoodsCoupons, getPointsAt, type GoodsDetail } from './api'

/** The goods that the page was opened for, with its coupons, the user's choice and its running activity. */
export function useGoods(travel: boolean) {
  const { query, setTitle, leave } = usePage<'onlinePages/pages/velmoraShop/detail'>()
  const id = scannedId(scanMethod(query).id) || (query.q ? scannedId(readScanned(query.q).id) : (query.id ?? ''))
  const { after, leaveAfter } = useTimers()
  const choice = useSpecChoice()
  let [isFirst, isRefused] = [true, false]

  async function loadData() {
    const answer = await getGoods(id, travel)
    isRefused = answer.code !== 1 && !aboutTheApp.includes(answer.code)
    if (isFirst && isRefused) {
      toast(answer.msg)
      leaveAfter(1500, () => load.failed && leave())
    }
    return answer
  }
  const load = useLoad(loadData, {
    onData({ name, goods_spec, goods_item }) {
      setTitle(name)
      if (isFirst) choice.start({ spec: goods_spec, item: goods_item })
      else choice.renew(goods_item)
      isFirst = false
    },
  })
  const coupons = usePagedList((page) => getGoodsCoupons(id, page), { aside: true })
  retryAlong(load, coupons)

  const activity = computed(() => load.data?.activity)
  const saleEnd = computed(() => (activity.value?.type === 1 ? activity.value.end_time : undefined))
  const secondsLeft = useCountdown(saleEnd, async () => {
    await load.again()
    // The items still carry the sale's prices, which nobody would be charged any more.
    if (isRefused) load.data = undefined
    // The answer was lost, or by the server's clock it was too early.
    else if (saleEnd.value && !secondsLeft.value) after(clocksDiffer * 1000, () => quietly(load.again))
  })

  // A stay's points follow the price of the chosen item.
  const itemPoints = useLoad(() => getPointsAt(id, choice.temp!.price), { later: true, aside: true })
  watch(
    () => choice.temp,
    (item) => travel && item && itemPoints.again(),
  )

  return {
    id,
    load,
    coupons,
    choice,
    secondsLeft,
    promotion: computed(() => (!travel && activity.value?.type === 3 ? activity.value.info : undefined)),
    points: computed(() => itemPoints.data),
  }
}

/** How far the goods ship free, or nothing. On the mall's page, stays and vouchers say nothing of shipping. */
export function freeShipping(goods: GoodsDetail, travel?: boolean): string {
  if (goods.express_type !== 1 || (!travel && (goods.is_recuperate || goods.is_coupon_shop))) return ''
  return goods.entire_country ? '全国包邮' : '部分地区包邮'
}
