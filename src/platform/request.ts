import { config } from '../app/config'
import { device } from '../device'
import { engine } from '../engine/stack'
import { hideLoading, showLoading, toast } from '../ui/feedback'
import { actOnCode } from './answerCodes'
import { session } from './session'

/** What the platform API answers; `code` 1 is success, any other is a failure whose text for the user is `msg`. */
export interface ApiResult<T = unknown> {
  code: number
  msg: string
  data: T
}

export interface RequestOptions {
  /** Appended to the API's base, without a leading "/". */
  url: string
  method?: 'GET' | 'POST'
  data?: Record<string, unknown>
  header?: Record<string, string>
  dataType?: 'json' | 'text'
  /** Leaves the stored sign-in token out. */
  token?: boolean
}

/** No answer came. The user has been told; the step that waited ends quietly. */
export class NoAnswer extends Error {
  override name = 'NoAnswer'
}

const networkTrouble = '您的网络异常！'

/** 4 on Android, 3 otherwise; sent with every request and socket message. */
export const clientCode = () => (device.system().platform === 'android' ? 4 : 3)

/** The client code that pages hand to web pages and partners, which know no other phones. */
export const clientVal = () => (device.system().platform === 'other' ? '' : clientCode())

/**
 * The only road from a page to the platform API. Every answer reaches the caller, whatever its code; it fails with
 * `NoAnswer` only when none came.
 */
export async function myRequest<T = unknown>(
  options: RequestOptions,
  loading = true,
  redirect = true,
): Promise<ApiResult<T>> {
  const askedBy = engine.top
  if (loading) showLoading()
  const { token, request } = await build(options)
  const outcome = await device.http(request)
  if (!outcome.ok) return endWithoutAnswer(options.url)
  if (loading) hideLoading()
  const { text } = outcome.value
  const answer = options.dataType === 'text' ? text : parseAnswer(text)
  return actOnCode(answer as ApiResult<T>, { token, askedBy, redirect })
}

/** Tells the user, and ends the step that waits. */
export function endWithoutAnswer(url: string): never {
  hideLoading()
  toast(networkTrouble, { icon: 'error' })
  throw new NoAnswer(url)
}

async function build({ url, method = 'GET', data = {}, header, token }: RequestOptions) {
  const headers: Record<string, string> = {
    'content-type': 'application/x-www-form-urlencoded',
    version: config.version,
    ...header,
  }
  if (!headers.token && !token && session.token) headers.token = session.token
  if (!data.client) data.client = clientCode()
  const body = { mnpType: 'mnp', ...data }
  headers.sign = url === 'sms/send' ? (await loadCode(import('./signing'))).signFields(body) : 'sign'

  const address = config.BASE_URL + url
  const isJson = headers['content-type']!.includes('json')
  return {
    token: headers.token,
    request: {
      ...(method === 'GET'
        ? { url: `${address}?${encodeForm(body)}` }
        : { url: address, body: isJson ? JSON.stringify(body) : encodeForm(body) }),
      method,
      headers,
      timeout: 60_000,
    },
  }
}

/** For code that is fetched on its first use: without a connection the step ends like one without an answer. */
export const loadCode = <Module>(code: Promise<Module>): Promise<Module> => code.catch(() => endWithoutAnswer('code'))

/** Records and lists travel as JSON text, absent values as empty ones. */
export function encodeForm(body: Record<string, unknown>): string {
  const fields = new URLSearchParams()
  for (const [key, value] of Object.entries(body)) {
    fields.append(key, typeof value === 'object' && value ? JSON.stringify(value) : String(value ?? ''))
  }
  return fields.toString()
}

/** A gateway's error page reaches the caller as it came, and fails its test for code 1. */
export function parseAnswer(text: string): unknown {
  try {
    return JSON.parse(text) ?? text
  } catch {
    return text
  }
}

/** The data of a good answer; shows the message of any other. */
export async function dataOf<T>(answer: Promise<ApiResult<T>>): Promise<T | undefined> {
  const { code, msg, data } = await answer
  if (code === 1) return data
  // Something on the way has answered in the API's place.
  if (code === undefined) toast(networkTrouble, { icon: 'error' })
  else toast(msg)
  return undefined
}
