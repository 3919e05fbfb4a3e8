import type { Id } from '../../base/types'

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
