import { config } from '../base/config'
import { device } from '../device'
import { formatTime, nowInSeconds } from '../ui/format'
import type { Shape } from './clean'
import { endWithoutAnswer, loadCode, readAnswer, type ApiResult } from './request'
import { session } from './session'

/*
 * The road to the pay service of scan-to-pay. Nothing of the platform API's applies: bodies are signed JSON, success is
 * 200, and no code concerns the whole app.
 */

interface PayServiceCall<T> {
  /** Such as "pay/api/pay/app-pay". */
  path: string
  /** Sent with its keys in this order. */
  body: Record<string, unknown>
  /** Sends the sign-in along, an empty one where there is none. */
  withToken?: boolean
  /** The user isn't told when no answer comes: for polls. */
  quiet?: boolean
  as?: Shape<T>
}

/** The `Signature-Phone` of a body. */
async function getSign(body: Record<string, unknown>): Promise<string> {
  const text = JSON.stringify(body)
  const { md5Hex, rsaEncrypt } = await loadCode(import('./signing'))
  return rsaEncrypt(md5Hex(text), config.RSA_public_key)
}

/** The phone's own time in 14 digits. */
export const createTimestamp = (): string => formatTime(nowInSeconds(), 'YMDhms')

/** Every answer reaches the caller; without one the user is told, and the step ends with `NoAnswer`. */
export async function postToPayService<T = unknown>(call: PayServiceCall<T>): Promise<ApiResult<T>> {
  const json = 'application/json;charset=utf-8'
  // Written at the same moment as what is signed, whatever the caller does to its record meanwhile.
  const body = JSON.stringify(call.body)
  const headers = {
    'content-type': json,
    ...(call.withToken && { token: session.token }),
    contentType: json,
    version: config.version,
    'Signature-Phone': await getSign(call.body),
  }
  const url = config.JAVA_BASE_URL + call.path
  const outcome = await device.http({ url, method: 'POST', headers, body, timeout: 60_000 })
  if (!outcome.ok) return endWithoutAnswer(call.path, call)
  const answer = readAnswer(outcome.value.text)
  return (call.as ? { ...answer, data: call.as(answer.data) } : answer) as ApiResult<T>
}

/** A call as `useLoad` and `dataOf` read it, for which success is 1, and 401 and 403 a missing sign-in. */
export async function asApiResult<T>(call: Promise<ApiResult<T>>): Promise<ApiResult<T>> {
  const answer = await call
  return { ...answer, code: { 200: 1, 1: 0, 401: 0, 403: 0 }[answer.code] ?? answer.code }
}
