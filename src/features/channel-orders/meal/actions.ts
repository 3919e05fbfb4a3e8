import { ref, shallowRef } from 'vue'
import { passwordLimit, type PayWay } from '../../../domain/pay/records'
import { payInApp } from '../../../domain/pay/routes'
import { unlessLeft } from '../../../engine/stack'
import { done } from '../../../platform/change'
import { aboutTheApp, dataOf } from '../../../platform/request'
import { ask, toast, underLoadingSign } from '../../../ui/feedback'
import { nowInSeconds, toFen } from '../../../ui/format'
import { useBusy } from '../../../ui/useBusy'
import { cancelMeal, deleteMeal, getMealOrder } from '../api'
import type { MealOrder } from './mealOrder'

export const expiredText = '订单已超时,请重新下单'

/** By the phone's clock. The server writes 0 where it says so itself. */
export const isPast = ({ cancle_time }: MealOrder): boolean => cancle_time > 0 && cancle_time <= nowInSeconds()

const changes = { 取消: cancelMeal, 删除: deleteMeal }

/** Whether a cancelled meal is closed by now, and a deleted one gone. */
async function isChanged(change: keyof typeof changes, id: string): Promise<boolean> {
  const { code, data } = await getMealOrder(id)
  return change === '取消' ? code === 1 && data.order.order_status === -1 : code !== 1 && !aboutTheApp.includes(code)
}

/** Asks first; true once the server has done it. `inDoubt` shows what became of it where nobody knows. */
export async function changeMeal(
  change: keyof typeof changes,
  { id }: MealOrder,
  inDoubt: () => Promise<void>,
): Promise<boolean> {
  if (!(await ask({ title: '提示', content: `是否${change}订单` }))) return false
  const looks = { find: () => isChanged(change, id), inDoubt }
  if (!(await done(changes[change](id), looks))) return false
  toast(`${change}成功`)
  return true
}

/** Drives a `PayWaySheet`. `onLeave` hears that the user goes off to pay. */
export function useMealPayment(onLeave: () => unknown) {
  const payPopup = ref(false)
  const payData = shallowRef<MealOrder>()
  const { once } = useBusy()

  const askPayWay = (order: MealOrder) =>
    once(async () => {
      let now: MealOrder | undefined = order
      if (isPast(order)) now = (await unlessLeft(dataOf(underLoadingSign(getMealOrder(order.id)))))?.order
      if (!now) return
      // The phone's clock may be ahead: then the server still waits for the payment.
      if (!now.cancle_time || now.order_status !== 0) return toast(expiredText)
      payData.value = now
      payPopup.value = true
    })

  function pay(payWay: PayWay) {
    const order = payData.value!
    if (!payPopup.value) return
    payPopup.value = false
    onLeave()
    payInApp({
      payWay,
      from: 'orderFood',
      orderId: order.id,
      amount: order.order_amount,
      ...(toFen(order.card_amount) > passwordLimit && { lianlianPwdPay: 'lianlianPwd' }),
    })
  }

  return { payPopup, payData, askPayWay, pay }
}
