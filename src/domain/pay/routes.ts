import type { PagePath } from '../../base/pageList'
import { engine, navigateBack, navigateTo, redirectTo } from '../../engine/stack'
import { useVouched, vouch } from '../../engine/vouched'
import { unsettled } from '../../platform/unsettled'
import { toast } from '../../ui/feedback'
import { openShop } from '../shop/shopList'
import { readPayment, type PayHandoffData, type VoucherPayInfo } from './records'

/*
 * Where a payment leads. The paying pages start paying, or believe that something is paid, only when they were opened
 * from here.
 */

/** A page's record, without the amount and the order to pay at once where anybody may have written them. */
export const useBelieved = (data: PayHandoffData = {}): PayHandoffData =>
  useVouched() ? data : { ...data, amount: undefined, firstPay: undefined }

/**
 * Member cards are charged without any channel's sheet, so an order of unknown amount is paid from the page that asks the
 * server for it. False where the amount is known, or the channel will show it.
 */
export function leavesToAskAmount(data: PayHandoffData): boolean {
  const { amount, kind, id, from } = readPayment(data)
  if (amount !== undefined) return false
  if (kind === 'orderFood') openPaid(data)
  else if (['order', 'trade', 'telephoneBill'].includes(kind))
    redirectTo('packagePageA/pages/index/order/order_pay', { payInfo: { orderId: id, orderType: kind, from } })
  else return false
  return true
}

/** The cashier of vouchers, in the place of the page on screen. */
export const toVoucherCashier = (payInfo: VoucherPayInfo) =>
  redirectTo('packagePageA/pages/index/order/order_voucher_pay', { payInfo })

/** The return check, in the place of the page on screen. */
export const toPayCheck = (data: PayHandoffData) =>
  vouch(() => redirectTo('packagePageA/pages/index/order/app-pay-check', { data }))

/** Pays on a page above this one, without the mini program: the road of meal orders. */
export const payInApp = (data: PayHandoffData, listeners?: { paid?: (order: PaidOrder) => unknown }) =>
  vouch(() => navigateTo('packagePageA/pages/index/order/app-wx-pay', { data }, listeners))

/** The result of a scan-to-pay order, above the page on screen. Only for what the pay service has called paid. */
export const openScannedPaid = (txn_seqno: string, shopName?: string) =>
  vouch(() => navigateTo('otherPages/pages/aggregate-pay/aggregate-pay-complete', { data: { txn_seqno, shopName } }))

/** What a hotel order's opener is told. */
export interface PaidOrder {
  type: 'order'
  orderId: string
  status: true
}

/** Only for what the server has called paid. The user reads the outcome there. */
export function toPaySuccess(data: PayHandoffData): void {
  unsettled.clear(readPayment(data))
  vouch(() => redirectTo('packagePageA/pages/index/pay_order/pay_success', { data }))
}

/** Opens what was paid, in the place of the page on screen. */
export function orderRoute(data: PayHandoffData): void {
  const payment = readPayment(data)
  unsettled.clear(payment)
  // Where these lead, nothing speaks of the payment.
  if (payment.kind === 'recharge' || payment.kind === 'electricityBill') toast('支付成功')
  openPaid(data)
}

/** The page of an order or of what it has bought; `go` puts it in the place of the page on screen, or above that. */
export function openPaid(data: PayHandoffData, go: typeof redirectTo = redirectTo): void {
  const { kind, id, key, shop } = readPayment(data)
  /** That page shows the news itself. */
  const beganOn = (path: PagePath) => go === redirectTo && engine.stack.at(-2)?.path === path
  switch (kind) {
    case 'voucher':
      return go('packagePageA/pages/my/voucher/voucher-detail', { voucherId: id, orderId: key })
    case 'recharge': {
      // An advert on a shop's page can lead to the card of another. Each kind of such a page has its shop's id elsewhere.
      const { data: entry, ...fields } = engine.stack.at(-2)?.query ?? {}
      const below = { ...fields, ...Object(entry) }
      const isSameShop = [below.id, below.shopId, below.shop_id].some((one) => String(one) === shop.id)
      return openShop(shop, (path, ...opening) => (isSameShop && beganOn(path) ? navigateBack() : go(path, ...opening)))
    }
    case 'electricityBill':
    case 'telephoneBill':
      if (beganOn('otherPages/pages/order/index')) return navigateBack()
      return go('otherPages/pages/order/index', { code: kind === 'telephoneBill' ? 'chengyang' : 'electric' })
    case 'orderFood':
      if (beganOn('otherPages/pages/order/orderDetail')) return navigateBack()
      return go('otherPages/pages/order/orderDetail', { order_id: id })
    case 'hotel':
      return go('pages/my/hotelWebview', { id })
    case 'trade':
      return go('onlinePages/pages/order/order-list', { type: 0 })
    case 'aggregatePay':
      // They hold it also where nobody knows its number, and lead to the code that the merchant may have to scan.
      return go('otherPages/pages/scanPayDetail/index')
    default:
      return go('onlinePages/pages/order/order-detail', { id })
  }
}

/** These have no result page. */
const straightOn = ['electricityBill', 'recharge', 'orderFood']

/** What follows when a payment is found paid. */
export const afterPayment = (data: PayHandoffData) =>
  (straightOn.includes(readPayment(data).kind) ? orderRoute : toPaySuccess)(data)
