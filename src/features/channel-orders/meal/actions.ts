import { ref, shallowRef } from 'vue'
import { passwordLimit, type PayWay } from '../../../domain/pay/records'
import { payInApp } from '../../../domain/pay/routes'
import { done } from '../../../platform/change'
import { ask, toast } from '../../../ui/feedback'
import { toFen } from '../../../ui/format'
import { cancelMeal, deleteMeal } from '../api'
import type { MealOrder } from './mealOrder'

export const expiredText = '订单已超时,请重新下单'

const changes = { 取消: cancelMeal, 删除: deleteMeal }

/** Asks first; true once the server has done it. `reread` shows what became of it where nobody knows. */
export async function changeMeal(
  change: keyof typeof changes,
  { id }: MealOrder,
  reread: () => Promise<void>,
): Promise<boolean> {
  if (!(await ask({ title: '提示', content: `是否${change}订单` }))) return false
  if (!(await done(changes[change](id), { ifUnknown: reread }))) return false
  toast(`${change}成功`)
  return true
}

/** Drives a `PayWaySheet`. `onLeave` hears that the user goes off to pay. */
export function useMealPayment(onLeave: () => unknown) {
  const payPopup = ref(false)
  const payData = shallowRef<MealOrder>()

  function isExpired(order: MealOrder): boolean {
    const expired = order.cancle_time * 1000 <= Date.now()
    if (expired) toast(expiredText)
    return expired
  }

  function askPayWay(order: MealOrder) {
    payData.value = order
    payPopup.value = !isExpired(order)
  }

  function pay(payWay: PayWay) {
    const order = payData.value!
    if (!payPopup.value) return
    payPopup.value = false
    if (isExpired(order)) return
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
