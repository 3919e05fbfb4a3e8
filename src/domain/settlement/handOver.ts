import { usePage } from '../../engine/page'
import { redirectTo } from '../../engine/stack'
import type { Clean } from '../../platform/clean'
import { dataOf, type ApiResult } from '../../platform/request'
import { toast } from '../../ui/feedback'
import type { PayInfo } from '../pay/records'
import type { submittedOrder } from './settlement'

/** Lets the cashier take the checkout's place once the order is made. True when it is. */
export function useHandOver() {
  const { isOnTop } = usePage()
  return async (
    submission: Promise<ApiResult<Clean<typeof submittedOrder>>>,
    road: Omit<PayInfo, 'orderId' | 'orderType'>,
  ): Promise<boolean> => {
    const order = await dataOf(submission)
    if (!order) return false
    const payInfo = { orderId: order.order_id, orderType: order.type, ...road }
    if (isOnTop.value) redirectTo('packagePageA/pages/index/order/order_pay', { payInfo })
    else toast('订单已提交，请到我的订单中支付')
    return true
  }
}
