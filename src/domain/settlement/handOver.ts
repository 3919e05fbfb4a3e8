import { onShown, usePage, useTimers } from '../../engine/page'
import { redirectTo } from '../../engine/stack'
import type { Clean } from '../../platform/clean'
import { notTheApi, type ApiResult } from '../../platform/request'
import { unanswered } from '../../platform/unanswered'
import { toast } from '../../ui/feedback'
import type { PayInfo } from '../pay/records'
import type { submittedOrder } from './settlement'

const toCashier = (payInfo: PayInfo) => redirectTo('packagePageA/pages/index/order/order_pay', { payInfo })

/** Lets the cashier take the checkout's place once the order is made. True when it is. */
export function useHandOver() {
  const { isOnTop } = usePage()
  /** Made while another page lay above. */
  let waiting: PayInfo | undefined
  const { leaveAfter } = useTimers()
  onShown(() => waiting && leaveAfter(0, () => toCashier(waiting!)))

  return async (
    submission: Promise<ApiResult<Clean<typeof submittedOrder>>>,
    road: Omit<PayInfo, 'orderId' | 'orderType'>,
  ): Promise<boolean> => {
    const answer = await submission.catch(unanswered)
    if (answer?.code !== 1) {
      // Without the server's word the order may exist, and another tap would make a second one.
      toast(answer && answer.code !== notTheApi ? answer.msg : '网络异常，请先到我的订单中确认是否已下单')
      return false
    }
    const payInfo = { orderId: answer.data.order_id, orderType: answer.data.type, ...road }
    if (isOnTop.value) toCashier(payInfo)
    else {
      // By then the last settlement may be that of another checkout.
      waiting = { ...payInfo, cartStatus: false }
      toast('订单已提交，请到我的订单中支付')
    }
    return true
  }
}
