import { onShown, usePage, useTimers } from '../../engine/page'
import { redirectTo } from '../../engine/stack'
import { harmless, neverTwice, resultOf } from '../../platform/change'
import { toast } from '../../ui/feedback'
import { mayPayAnother } from '../pay/news'
import type { PayInfo } from '../pay/records'
import { findUnpaid, wantedGoods, type Submission } from './api'
import type { Settlement } from './settlement'
import { useXsCartStore } from './xsCart'

/** Lets the cashier take the checkout's place once the order is made. True when it is. */
export function usePayAtCashier() {
  const { isOnTop } = usePage()
  const store = useXsCartStore()
  /** For an order that was made while another page lay above. */
  let waiting: (() => void) | undefined
  const { leaveAfter } = useTimers()
  onShown(() => waiting && leaveAfter(0, waiting))

  const submitOnce = neverTwice(
    (_goods: string[], submit: () => Submission) => submit(),
    (goods) => findUnpaid(goods),
  )

  return async (
    price: Settlement,
    submit: () => Submission,
    road: Omit<PayInfo, 'orderId' | 'orderType'>,
  ): Promise<boolean> => {
    if (!(await mayPayAnother('order', 'trade'))) return false
    const summary = store.xsOrderData
    const order = await resultOf(submitOnce(wantedGoods(price), submit), harmless)
    if (!order) return false
    function toCashier() {
      // A checkout above may have put its own there meanwhile.
      store.xsOrderData = summary
      const { order_id: orderId, type: orderType } = order!
      if (!orderId) return redirectTo('onlinePages/pages/order/order-list', { type: 1 })
      redirectTo('packagePageA/pages/index/order/order_pay', { payInfo: { orderId, orderType, ...road } })
    }
    if (isOnTop.value) toCashier()
    else {
      waiting = toCashier
      toast('订单已提交，请到我的订单中支付')
    }
    return true
  }
}
