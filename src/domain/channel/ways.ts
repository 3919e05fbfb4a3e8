import { config } from '../../base/config'
import { device } from '../../device'
import { openOr } from '../../platform/otherApps'

/* How links open in outside apps. */

export interface Way {
  address: string
  /** The app that must open the address. */
  app?: string
  /** The web page for a phone without the app. */
  otherwise?: string
}

/** A link without its scheme. */
export const restOf = (link: string) => link.replace(/^.*?\/\//s, '')

/** Android names an app otherwise than the other systems, if those need a name at all. */
export const appNamed = (onAndroid: string, elsewhere?: string) =>
  device.system().platform === 'android' ? onAndroid : elsewhere

/** The page that the operator has set for phones without a platform's app. */
export const webPageOf = (code: string) => encodeURI(config.channelPages[code] ?? '')

export const openOutside = (name: string, { address, app, otherwise = '' }: Way) =>
  openOr(
    async () => (address ? device.open.app({ scheme: address, package: app }) : { ok: false, reason: 'unsupported' }),
    `没能打开${name}`,
    otherwise ? { label: '打开网页', go: () => device.open.browser(otherwise) } : undefined,
  )
