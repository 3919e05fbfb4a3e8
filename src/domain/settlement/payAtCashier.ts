import { defineStore } from 'pinia'
import { shallowRef } from 'vue'
import { onShown, usePage, useTimers } from '../../engine/page'
import { redirectTo, unlessLeft } from '../../engine/stack'
import { harmless, neverTwice, resultOf } from '../../platform/change'
import { ask, toast, underLoadingSign } from '../../ui/feedback'
import { mayPayAnother } from '../pay/news'
import type { PayInfo } from '../pay/records'
import { findUnpaid, wantedGoods, type Made, type Submission } from './api'
import type { Settlement } from './settlement'
import { useXsCartStore } from './xsCart'

/** The order that was sent last, until the cashier opens for it. Its checkout may have been left before. */
const useSentOrder = defineStore('sent_order', () => ({
  sent: shallowRef<{ by: unknown; goods: string; ended: Promise<unknown> }>(),
}))

const orderedBefore = {
  title: '提示',
  content: '相同商品的订单已提交，还未支付',
  cancelText: '去支付',
  confirmText: '再下一单',
}

/** Lets the cashier take the checkout's place once the order is made. True when it is. */
export function usePayAtCashier() {
  const { isOnTop } = usePage()
  const store = useXsCartStore()
  const last = useSentOrder()
  /** For an order that was made while another page lay above. */
  let waiting: (() => void) | undefined
  const { leaveAfter } = useTimers()
  onShown(() => waiting && leaveAfter(0, waiting))

  const submitOnce = neverTwice(
    (_goods: string[], submit: () => Submission) => submit(),
    (goods) => findUnpaid(goods),
  )

  /** The unpaid order of a checkout that was left, where the buyer wants no second one of the same goods. */
  async function orderOfAnother(wanted: string[]): Promise<Made | undefined> {
    const { sent } = last
    if (!sent || sent.by === submitOnce || sent.goods !== wanted.join()) return undefined
    const unpaid = await unlessLeft(underLoadingSign(sent.ended.then(() => findUnpaid(wanted))))
    if (!unpaid) return undefined
    // The other checkout has just said so in passing.
    toast('')
    return (await ask(orderedBefore)) ? undefined : unpaid
  }

  function submitAnew(wanted: string[], submit: () => Submission): Promise<Made | undefined> {
    const ended = resultOf(submitOnce(wanted, submit), harmless)
    last.sent = { by: submitOnce, goods: wanted.join(), ended }
    return ended
  }

  return async (
    price: Settlement,
    submit: () => Submission,
    road: Omit<PayInfo, 'orderId' | 'orderType'>,
  ): Promise<boolean> => {
    if (!(await mayPayAnother('order', 'trade'))) return false
    const wanted = wantedGoods(price)
    const before = await orderOfAnother(wanted)
    if (!isOnTop.value) return false
    const summary = store.xsOrderData
    const order = before ?? (await submitAnew(wanted, submit))
    if (!order) return false
    function toCashier() {
      last.sent = undefined
      // A checkout above may have put its own there meanwhile.
      store.xsOrderData = summary
      const { order_id: orderId, type: orderType } = order!
      if (!orderId) return redirectTo('onlinePages/pages/order/order-list', { type: 1 })
      const payInfo = { orderId, orderType, ...road, ...(before && { cartStatus: false }) }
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
