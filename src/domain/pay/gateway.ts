import { config } from '../../base/config'
import { urlOf } from '../../base/url'

/** Whether a payment's `gateway_url` really leads to Alipay. */
export function isAlipayGateway(address: string): boolean {
  const domain = config.alipayDomain.toLowerCase()
  const url = urlOf(address)
  if (!domain || url?.protocol !== 'https:') return false
  return url.hostname === domain || url.hostname.endsWith(`.${domain}`)
}
