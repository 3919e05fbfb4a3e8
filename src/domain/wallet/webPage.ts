import type { Id } from '../../base/types'
import type { Query } from '../../engine/address'
import { host, isFramed, type Host } from '../../engine/host'
import { alipayHost, wechatHost } from '../../engine/miniHosts'
import { goBackOrHome, redirectTo, type StackPath } from '../../engine/stack'
import { changeBy } from '../../platform/change'
import { flag, num, record, text } from '../../platform/clean'
import { myRequest, type RequestOptions } from '../../platform/request'

/** What a wallet page of the web build finds in its address. It has no sign-in of its own. */
export interface LianlianPageData {
  token?: string
  version?: string
  /** 3 and 4 the app, 1 the WeChat mini program, 7 an Alipay mini program. */
  client?: Id
  from?: string
  /** The JSON text of a refund. */
  data?: string
  /** After success the page returns to the one below it, inside the web build. */
  pageBack?: boolean
}

const pageData = record({ token: text, version: text, client: num, from: text, data: text, pageBack: flag })

function hostOf(client: number): Host | undefined {
  if (client === 1) return wechatHost
  if (client === 7) return alipayHost
  return (client === 3 || client === 4) && isFramed() ? host : undefined
}

export type WalletPage = ReturnType<typeof walletPage>

/** A wallet page's record, its way to the platform and its ways out. */
export function walletPage(data: unknown) {
  const { token, version, client, ...rest } = pageData(data)
  const around = hostOf(client)

  /** Speaks for the record's user, never for whoever is signed in on this device. */
  const sender = (fields: Record<string, unknown> = {}) => ({
    data: { ...fields, ...(client && { client }) },
    header: { ...(token && { token }), ...(version && { version }) },
    token: true,
    redirect: false,
  })

  const post = <T>(
    url: string,
    fields?: Record<string, unknown>,
    options?: Pick<RequestOptions<T>, 'as' | 'loading'>,
  ) => myRequest<T>({ url, method: 'POST', ...sender(fields), ...options })

  return {
    ...rest,
    token,
    client,
    /** The app or mini program that shows this page; none where the web build stands by itself. */
    host: around,
    /** For the next wallet page. */
    signIn: { token: token || undefined, client: client || undefined, version: version || undefined },
    sender,
    post,
    change: (url: string, fields?: Record<string, unknown>) => changeBy(post(url, fields)),
    back: around?.back ?? goBackOrHome,
    replace: (path: StackPath, query: Query) => (around?.replace ?? (redirectTo as Host['replace']))(path, query),
  }
}
