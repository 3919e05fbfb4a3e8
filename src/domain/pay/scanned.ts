import { isNone, type Shape } from '../../platform/clean'
import { asApiResult, postToPayService } from '../../platform/payService'
import { clientCode } from '../../platform/request'

/** The pay service says yes in many ways. */
export const trueLike: Shape<boolean> = (value) => !isNone(value) && !['0', 'false'].includes(String(value))

/** Whether a scan-to-pay order is paid; false also where the service can't tell. */
export function getIsPaid(orderSn: string, quiet?: boolean) {
  const body = { orderSn, client: clientCode() }
  return asApiResult(postToPayService({ path: 'pay/api/pay/query-order', body, withToken: true, quiet, as: trueLike }))
}
