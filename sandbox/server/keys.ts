import {
  constants,
  createHash,
  createPublicKey,
  generateKeyPairSync,
  privateDecrypt,
  verify,
  type KeyObject,
} from 'node:crypto'
import type { Call } from '../kit'

/*
 * The servers' halves of the app's keys, made anew at each start. The app's halves reach it through its settings.
 */

const pair = (bits: number) => generateKeyPairSync('rsa', { modulusLength: bits })
const der = (key: KeyObject, type: 'spki' | 'pkcs8') => key.export({ format: 'der', type } as never).toString('base64')

const sms = pair(1024)
const payService = pair(1024)
const password = pair(2048)

/** Node.js no longer strips PKCS#1 v1.5 padding by itself: 00 02, random bytes, 00, then the text. */
function decrypt(text: string, key: KeyObject): string {
  try {
    const padded = privateDecrypt({ key, padding: constants.RSA_NO_PADDING }, Buffer.from(text, 'base64'))
    return padded[0] === 0 && padded[1] === 2 ? padded.subarray(padded.indexOf(0, 2) + 1).toString() : ''
  } catch {
    return ''
  }
}

const md5 = (text: string) => createHash('md5').update(text).digest('hex')

export const keys = {
  settings: {
    privateKey: der(sms.privateKey, 'pkcs8'),
    RSA_public_key: der(payService.publicKey, 'spki'),
    passwordPublicKey: der(password.publicKey, 'spki'),
  },
  decryptPassword: (text: string) => decrypt(text, password.privateKey),
  paySignatureHolds: (body: string, signature = '') => decrypt(signature, payService.privateKey) === md5(body),
}

/** They reach the server past the app's usual road. */
const unsigned = ['share/shareCommon', 'file/formImage']

/** The request for an SMS code is signed over its fields as compact JSON, ordered by name; all others say "sign". */
export function signedRight({ name, data, headers }: Call): boolean {
  if (unsigned.includes(name) || name.startsWith('ordering/')) return true
  if (name !== 'sms/send') return headers.sign === 'sign'
  const fields = Object.entries(data).sort(([a], [b]) => (a < b ? -1 : 1))
  const json = JSON.stringify(
    Object.fromEntries(fields.map(([key, value]) => [key, key === 'client' ? Number(value) : value])),
  )
  const key = createPublicKey(sms.publicKey.export({ format: 'pem', type: 'spki' }))
  return verify('sha1', Buffer.from(md5(json)), key, Buffer.from(headers.sign ?? '', 'base64'))
}
