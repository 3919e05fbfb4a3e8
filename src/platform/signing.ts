import { md5, sha1 } from '@noble/hashes/legacy.js'
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js'
import { JSEncrypt } from 'jsencrypt'
import { config } from '../base/config'

/*
 * What the servers expect of signed and encrypted fields. Loaded when first needed: no page's first content waits for it.
 */

export const md5Hex = (text: string) => bytesToHex(md5(utf8ToBytes(text)))

/** SHA1withRSA in Base64; the key is the Base64 text of a PKCS#8 private key. */
export function rsaSign(text: string, key: string): string {
  const rsa = new JSEncrypt()
  rsa.setPrivateKey(key)
  const signature = rsa.sign(text, (content: string) => bytesToHex(sha1(utf8ToBytes(content))), 'sha1')
  if (!signature) throw new Error('The private key in the settings cannot sign')
  return signature
}

/** PKCS#1 v1.5 in Base64; the key is the Base64 text of a DER public key. */
export function rsaEncrypt(text: string, key: string): string {
  const rsa = new JSEncrypt()
  rsa.setPublicKey(key)
  const encrypted = rsa.encrypt(text)
  if (!encrypted) throw new Error('The public key in the settings cannot encrypt')
  return encrypted
}

/** Signs a request's fields: their compact JSON, ordered by name. */
export function signFields(fields: Record<string, unknown>): string {
  const ordered = Object.fromEntries(Object.entries(fields).sort(([a], [b]) => (a < b ? -1 : 1)))
  return rsaSign(md5Hex(JSON.stringify(ordered)), config.privateKey)
}
