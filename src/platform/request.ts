import { config } from '../base/config'
import { device } from '../device'
import { engine } from '../engine/stack'
import { toast, underLoadingSign } from '../ui/feedback'
import { wanted } from '../ui/wanted'
import { actOnCode } from './answerCodes'
import { isNone, text, type Shape } from './clean'
import { session } from './session'

/** What the platform API answers; `code` 1 is success, any other is a failure whose text for the user is `msg`. */
export interface ApiResult<T = unknown> {
  code: number
  msg: string
  data: T
  /** The server sent `{}`, `[]` or null in the place of data. */
  none?: true
}

export interface RequestOptions<T = unknown> {
  /** Appended to the API's base, without a leading "/". */
  url: string
  method?: 'GET' | 'POST'
  data?: Record<string, unknown>
  header?: Record<string, string>
  dataType?: 'json' | 'text'
  /** Leaves the stored sign-in token out. */
  token?: boolean
  /** What the answer's data is made into; see `clean.ts`. */
  as?: Shape<T>
  /** False where the page shows the wait itself, as `Loaded` and `ListFooter` do. */
  loading?: boolean
  /** False keeps a missing sign-in from opening the sign-in page. */
  redirect?: boolean
  /** Guests may ask it, too: where the sign-in has expired, it is asked again without one. */
  forGuests?: boolean
  /** The user isn't told when no answer comes: for what they haven't asked for. */
  quiet?: boolean
}

/** No answer came. The user has been told; the step that waited ends quietly. */
export class NoAnswer extends Error {
  override name = 'NoAnswer'
}

/** `await request.catch(withoutAnswer)` gives nothing where none came, for a step that goes on all the same. */
export function withoutAnswer(error: unknown): undefined {
  if (!(error instanceof NoAnswer)) throw error
}

/** While `quietly` is set, requests begin `quiet`. */
export const asking = { quietly: false }

/** The code given to whatever answered in the API's place; it says nothing about the request. */
export const notTheApi = -502

/** Whoever is signed in may get what was asked. */
export const signedOut = [401, 403]

/** Codes that say nothing about what was asked. */
export const aboutTheApp = [notTheApi, ...signedOut, 4002, 5000]

export const networkTrouble = '您的网络异常！'

/** 4 on Android, 3 otherwise; sent with every request and socket message. */
export const clientCode = () => (device.system().platform === 'android' ? 4 : 3)

/** The client code that pages hand to web pages and partners, which know no other phones. */
export const clientVal = () => (device.system().platform === 'other' ? '' : clientCode())

/**
 * The only road from a page to the platform API. Every answer reaches the caller, whatever its code; it fails with
 * `NoAnswer` only when none came.
 */
export async function myRequest<T = unknown>(options: RequestOptions<T>): Promise<ApiResult<T>> {
  const { loading = true, redirect = true, quiet = asking.quietly } = options
  const askedBy = engine.top
  const sent = send(options)
  const { token, outcome } = await (loading ? underLoadingSign(sent) : sent)
  if (!outcome.ok) return endWithoutAnswer(options.url, { quiet })
  if (options.dataType === 'text') return outcome.value.text as never
  const answer = actOnCode(readAnswer(outcome.value.text), { token, askedBy, redirect })
  const hasExpired = token && !session.token && signedOut.includes(answer.code)
  if (options.forGuests && hasExpired) {
    const asGuest = await myRequest({ ...options, quiet, token: true, redirect: false })
    if (!signedOut.includes(asGuest.code)) return asGuest
  }
  if (answer.code === 1 && isNone(answer.data)) answer.none = true
  return (options.as ? { ...answer, data: options.as(answer.data) } : answer) as ApiResult<T>
}

/** Tells the user, unless `quiet`, and ends the step that waits. */
export function endWithoutAnswer(url: string, { quiet = false } = {}): never {
  if (!quiet) toast(networkTrouble, { icon: 'error' })
  throw new NoAnswer(url)
}

async function send({ url, method = 'GET', data = {}, header, token }: RequestOptions) {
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
  const outcome = await device.http({
    ...(method === 'GET'
      ? { url: `${address}?${encodeForm(body)}` }
      : { url: address, body: isJson ? JSON.stringify(body) : encodeForm(body) }),
    method,
    headers,
    timeout: 60_000,
  })
  return { token: headers.token, outcome }
}

/** For code that a step needs: where it doesn't come, the step ends like one without an answer. */
export const loadCode = <Module>(code: Promise<Module>): Promise<Module> =>
  wanted(code, 'step').catch(() => endWithoutAnswer('code'))

/** Records and lists travel as JSON text, absent values as empty ones. */
export function encodeForm(body: Record<string, unknown>): string {
  const fields = new URLSearchParams()
  for (const [key, value] of Object.entries(body)) {
    fields.append(key, typeof value === 'object' && value ? JSON.stringify(value) : String(value ?? ''))
  }
  return fields.toString()
}

/** Whatever answers in the API's place, such as a gateway's error page, is a failure with a message too. */
export function readAnswer(body: string): ApiResult {
  try {
    const answer = JSON.parse(body) as Record<string, unknown>
    const [code, msg] = [Number(text(answer.code) || NaN), text(answer.msg)]
    if (!Number.isNaN(code)) return { data: undefined, ...answer, code, msg }
    // Gateways and partners have codes of their own, in words.
    if ('code' in answer) return { data: undefined, ...answer, code: notTheApi, msg: msg || networkTrouble }
  } catch {
    // Not the API's own answer.
  }
  return { code: notTheApi, msg: networkTrouble, data: undefined }
}

/** Why an answer shows nothing; the network isn't to blame. */
export function refusalOf({ code, msg }: ApiResult) {
  const needsSignIn = signedOut.includes(code)
  return { needsSignIn, refusal: needsSignIn ? '请先登录' : (code !== 1 && msg) || '加载失败，请稍后重试' }
}

/**
 * Whether a sign-in brings another answer: this one was refused for want of it, or of the mobile number that is bound by one,
 * or given to a guest since it had expired.
 */
export const awaitsSignIn = (askedWith: string, answer?: ApiResult): boolean =>
  askedWith !== session.token || [...signedOut, 4002].includes(answer?.code as number)

/** The data of a good answer, never null; shows the message of any other. */
export async function dataOf<T>(answer: Promise<ApiResult<T>>): Promise<T | undefined> {
  const { code, msg, data } = await answer
  if (code === 1) return data ?? ({} as T)
  toast(msg)
  return undefined
}

/** Whether a step went well; shows the message where it didn't. */
export const succeeds = async (answer: Promise<ApiResult>): Promise<boolean> => (await dataOf(answer)) !== undefined
