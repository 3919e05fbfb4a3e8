import { onShown, usePage, useTimers } from '../../engine/page'
import { redirectTo } from '../../engine/stack'
import type { Clean } from '../../platform/clean'
import { notTheApi, type ApiResult } from '../../platform/request'
import { unanswered } from '../../platform/unanswered'
import { toast } from '../../ui/feedback'
import type { PayInfo } from '../pay/records'
import type { submittedOrder } from './settlement'
import { useXsCartStore } from './xsCart'

/** Lets the cashier take the checkout's place once the order is made. True when it is. */
export function useHandOver() {
  const { isOnTop } = usePage()
  const store = useXsCartStore()
  /** For an order that was made while another page lay above. */
  let waiting: (() => void) | undefined
  const { leaveAfter } = useTimers()
  onShown(() => waiting && leaveAfter(0, waiting))

  return async (
    submission: Promise<ApiResult<Clean<typeof submittedOrder>>>,
    road: Omit<PayInfo, 'orderId' | 'orderType'>,
  ): Promise<boolean> => {
    const summary = store.xsOrderData
    const answer = await submission.catch(unanswered)
    if (answer?.code !== 1) {
      // Without the server's word the order may exist, and another tap would make a second one.
      toast(answer && answer.code !== notTheApi ? answer.msg : '网络异常，请先到我的订单中确认是否已下单')
      return false
    }
    const payInfo = { orderId: answer.data.order_id, orderType: answer.data.type, ...road }
    function toCashier() {
      // A checkout above may have put its own there meanwhile.
      store.xsOrderData = summary
      redirectTo('packagePageA/pages/index/order/order_pay', { payInfo })
    }
    if (isOnTop.value) toCashier()
    else {
      waiting = toCashier
      toast('订单已提交，请到我的订单中支付')
    }
    return true
  }
}
