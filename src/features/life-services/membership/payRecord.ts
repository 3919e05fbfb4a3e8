import { cbc } from '@noble/ciphers/aes.js'
import { bytesToUtf8, hexToBytes, utf8ToBytes } from '@noble/ciphers/utils.js'
import { wechatFields } from '../../../domain/pay/payApps'
import type { PaymentKey } from '../../../domain/pay/payKey'
import { record, text } from '../../../platform/clean'

/** What the partner asks WeChat to take, and its result page; nothing where key and record don't belong together. */
export function decryptPayRecord(hex: string, { key = '', iv = '' }: Partial<PaymentKey>) {
  try {
    // The browser's own AES knows no keys of 24 bytes.
    const plain: unknown = JSON.parse(bytesToUtf8(cbc(utf8ToBytes(key), utf8ToBytes(iv)).decrypt(hexToBytes(hex))))
    const fields = wechatFields(plain)
    return fields.paySign ? { fields, redirectUrl: record({ redirectUrl: text })(plain).redirectUrl } : undefined
  } catch {
    return undefined
  }
}
