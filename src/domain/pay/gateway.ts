import { config } from '../../base/config'

/** Whether a payment's `gateway_url` really leads to Alipay. */
export function isAlipayGateway(address: string): boolean {
  const domain = config.alipayDomain.toLowerCase()
  if (!domain || !URL.canParse(address)) return false
  const { protocol, hostname } = new URL(address)
  return protocol === 'https:' && (hostname === domain || hostname.endsWith(`.${domain}`))
}
