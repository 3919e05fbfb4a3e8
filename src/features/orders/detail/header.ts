import type { Order } from '../../../domain/order/detail'
import { Delivery, Status } from '../../../domain/order/order'
import { countDown } from '../../../ui/format'

type Header = [barTitle: string, topText: string]

function waitingHeader({ distribution_type, is_recuperate }: Order): Header {
  if (distribution_type === Delivery.pickUp) return ['订单待提货', '请前往指定门店取货']
  if (distribution_type !== Delivery.inStore) return ['订单待发货', '卖家将在48小时内发货']
  return is_recuperate ? ['订单待核销', '请进行电话预约核销'] : ['订单待使用', '请前往指定门店消费']
}

export function headerOf(order: Order | undefined, secondsToPay: number): Header {
  switch (order?.order_status) {
    case Status.unpaid:
      return ['等待买家付款', order.cancelTime_order ? `支付剩余 ${countDown(secondsToPay)} 自动关闭` : '']
    case Status.paid:
      return waitingHeader(order)
    case Status.sent:
      return ['订单已发货', '']
    case Status.done:
      if (order.distribution_type === Delivery.express) return ['订单已完成', '订单已成交 再来一单>']
      return ['订单已完成', order.is_recuperate ? '订单已成交' : '订单已完成 再来一单>']
    case Status.closed:
      return ['订单已关闭', '']
    case Status.partlySent:
      return ['订单部分发货', '']
    default:
      return ['订单', '']
  }
}
