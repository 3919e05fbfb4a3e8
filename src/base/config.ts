import type { PageWindow } from './pageList'
import { urlOf } from './url'

export interface Phone {
  platform: 'android' | 'ios'
  /** Apps that aren't installed: "wechat", "alipay", "other". */
  missing: string[]
  /** Permissions that the user refuses. */
  refused: string[]
  /** In GCJ-02; the browser's own when left out. */
  position?: { lng: number; lat: number }
  /** The text of a code that is held before the camera. */
  facing?: string
  offline: boolean
}

/**
 * The settings of the deployment. They reach the app when it starts, in `lumiqSettings` (see settings.example.js), so
 * that one build serves every platform. Readers take the value at the moment they need it.
 */
export interface Config {
  /** "dev" opens the preview versions of the mini programs. */
  env: string
  /** Writes the kinds of socket messages to the log. */
  logs: boolean
  /** The installed app's version, once the device has told it. */
  version: string
  MAP_KEY: string
  MAP_WEBAPI_KEY: string
  /** Base of the static pictures, ending in "/". */
  imgUrl: string
  UM_MINI_WX_KEY: string
  /** Platform API, ending in "/". */
  BASE_URL: string
  /** Pay service, ending in "/". */
  JAVA_BASE_URL: string
  /** The app's web build, ending in "/#/". */
  H5_BASE_URL: string
  /** Sites of the operator's on the app's own origin, each ending in "/". In a frame, nothing else there shares its storage. */
  ownSites: string[]
  /** Where the app runs, if not on the web build's origin: only these hear its pages in a frame. */
  appOrigins: string[]
  websocketUrl: string
  wxH5AppId: string
  aliAppId: string
  HOTEL_URL: string
  MEAL_URL: string
  /** The app runs as a web page inside WeChat. */
  isWxH5: boolean
  /** The pay service's public key: Base64 of its DER form. */
  RSA_public_key: string
  /** Signs the request for an SMS code: Base64 of its PKCS#8 form. */
  privateKey: string
  /** Encrypts the password of a sign-in: Base64 of its DER form. */
  passwordPublicKey: string
  /** The operator's WeChat mini program, and the web page shown where it can't open. */
  miniProgramId: string
  miniProgramWebUrl: string
  /** This deployment is that mini program, and runs inside WeChat. */
  isMiniProgram: boolean
  /** The ordering services for which the mini program takes orders: whole base addresses, ending in "/". */
  orderServiceUrls: string[]
  /** A payment's gateway address must lie in this domain. */
  alipayDomain: string
  /** The origin of WeChat Pay's result page, which shows one of our pages in a frame. */
  wxResultOrigin: string
  /** The WeChat mini program of the group leaders. */
  leaderProgramId: string
  /** The outside WeChat mini program where red envelopes are drawn. */
  redEnvelopeProgramId: string
  /** The address in a points card's code, ending in "/exchangecard". */
  pointsCardUrl: string
  /** The operator's chat sites, which learn who is signed in: https origins, without a path. */
  chatOrigins: string[]
  /** Where the app's Android packages may come from: https origins, without a path. */
  packageOrigins: string[]
  /** The web page that offers the app, for a phone without it. */
  appPageUrl: string
  /** The web pages of outside platforms, by their codes, for a phone without their app. */
  channelPages: Record<string, string | undefined>
  /** The goods that a platform's detail page shows when a link names none. */
  defaultGoods: { taobao?: string; douyin?: string }
  /** Where a mini program, Alipay or another app opens when this device has none of its own. */
  outsideAppsUrl: string
  /** AMap's web service, version 3, ending in "/"; it is asked with `MAP_WEBAPI_KEY`. */
  mapUrl: string
  /** The map's tiles, in GCJ-02, with "{z}", "{x}" and "{y}" in their address; and the credit that their maker asks for. */
  mapTiles: { url: string; credit: string }
  /** The phone that a browser plays while the app is built and tried. */
  phone: Partial<Phone>
  /** What the developers' test pages open: pages of another shop's mini program, and a web page. */
  testPages: { miniProgramId: string; paths: string[]; url: string }
  /** The promotion partner's mini program for its test page, and what the partner knows the operator and a campaign by. */
  partnerProgram: { id: string; pub_id: string; sid: string; act_id: string }
  /** Partners named in page titles. */
  PARTNER_CHAIN: string
  PARTNER_STORE: string
  PARTNER_ORG: string
}

const defaults: Config = {
  env: 'product',
  logs: import.meta.env.DEV,
  version: '3.5.1',
  MAP_KEY: '',
  MAP_WEBAPI_KEY: '',
  imgUrl: '',
  UM_MINI_WX_KEY: '',
  BASE_URL: '',
  JAVA_BASE_URL: '',
  H5_BASE_URL: '',
  ownSites: [],
  appOrigins: [],
  websocketUrl: '',
  wxH5AppId: '',
  aliAppId: '',
  HOTEL_URL: '',
  MEAL_URL: '',
  isWxH5: false,
  RSA_public_key: '',
  privateKey: '',
  passwordPublicKey: '',
  miniProgramId: '',
  miniProgramWebUrl: '',
  isMiniProgram: false,
  orderServiceUrls: [],
  alipayDomain: '',
  wxResultOrigin: '',
  leaderProgramId: '',
  redEnvelopeProgramId: '',
  pointsCardUrl: '',
  chatOrigins: [],
  packageOrigins: [],
  appPageUrl: '',
  channelPages: {},
  defaultGoods: {},
  outsideAppsUrl: '',
  mapUrl: '',
  mapTiles: { url: '', credit: '' },
  phone: {},
  testPages: { miniProgramId: '', paths: [], url: '' },
  partnerProgram: { id: '', pub_id: '', sid: '', act_id: '' },
  PARTNER_CHAIN: '',
  PARTNER_STORE: '',
  PARTNER_ORG: '',
}

export const config: Config = { ...defaults }

export function takeSettings(settings: Partial<Config> = {}): void {
  Object.assign(config, defaults, settings)
}

/** Whether an address lies on one of a setting's origins, over https. Only the API's own origin may do without. */
export function isListed(address: string, origins: readonly string[]): boolean {
  const url = urlOf(address)
  if (!url || !origins.includes(url.origin)) return false
  return url.protocol === 'https:' || config.BASE_URL.startsWith(`${url.origin}/`)
}

/** The title in a page's bar; a partner's name in it is a setting. */
export const windowTitle = (window: PageWindow): string =>
  (window.title ?? '').replace(/\{(\w+)\}/g, (_, key: string) => String(config[key as keyof Config] ?? ''))
