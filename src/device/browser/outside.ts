import { config } from '../../base/config'
import type { Device, Outcome, WeChat } from '../types'
import OutsideApp from './OutsideApp.vue'
import { no, phone, yes, done } from './outcome'
import { overlay } from './overlay'
import { alipayScheme, mapScheme, openScheme } from './schemes'
import WebView from './WebView.vue'

/*
 * Where `outsideAppsUrl` is set, a page stands in for each other app, lies over ours like one, and shows what it was opened
 * with; what the user does there is the outcome. Elsewhere only those open that a browser can reach.
 */

type Details = Record<string, string | number | undefined>

/** Opens an app's page and waits until the user comes back. */
async function ask<T = void>(app: string, page: string, details: Details = {}): Promise<Outcome<T>> {
  if (phone().missing.includes(app)) return no('notInstalled')
  if (!config.outsideAppsUrl) return no('unsupported')
  const address = new URL(config.outsideAppsUrl + page)
  for (const [name, value] of Object.entries(details)) {
    if (value !== undefined) address.searchParams.set(name, String(value))
  }
  return (await overlay<Outcome<T>>(OutsideApp, { address: address.href }, { isApp: true })) ?? no('cancelled')
}

/** Where only the opening counts, coming back is no refusal. */
async function launch(app: string, page: string, details: Details = {}): Promise<Outcome> {
  const outcome = await ask(app, page, details)
  return !outcome.ok && outcome.reason === 'cancelled' ? done : outcome
}

/** An app that has an address of its own opens for real, unless a page stands in for it. */
const launchOr = (scheme: string | undefined, ...standIn: Parameters<typeof launch>) =>
  config.outsideAppsUrl || !scheme ? launch(...standIn) : openScheme(scheme)

export const wechat: WeChat = {
  signIn: () => ask('wechat', 'wechat/account'),
  loginCode: () => ask('wechat', 'wechat/code'),
  share: ({ miniProgram, ...card }) => ask('wechat', 'wechat/share', { ...card, path: miniProgram?.path }),
  async launchMiniProgram({ id, path, type }) {
    // The page's path is one segment of the address, so that it can't lead anywhere else.
    const page = encodeURIComponent(path.replace(/^\/+|\?.*$/gs, ''))
    const outcome = await ask<string>('wechat', `mini/${page}`, { id, path, type })
    return !outcome.ok && outcome.reason === 'cancelled' ? yes('') : outcome
  },
  pay: (params) => ask('wechat', 'wechat/pay', params),
  openServiceChat: (chat) => launch('wechat', 'wechat/chat', chat),
  async returnToLauncher(parameter = '') {
    if (!config.isMiniProgram) return launch('wechat', 'wechat/home')
    // As the mini program, this app is itself such a page.
    parent.postMessage(yes(parameter), location.origin)
    return done
  },
}

export const alipay: Device['alipay'] = {
  openAddress: (address) => launchOr(alipayScheme(address), 'alipay', 'alipay/pay', { address }),
  payTrade: (tradeNo) => ask('alipay', 'alipay/pay', { tradeNo }),
}

export const appleSignIn: Device['apple']['signIn'] = () => ask('apple', 'apple/account')

export const openApp: Device['open']['app'] = (target) => launchOr(target.scheme, 'other', 'app', target)

export const openSettings: Device['permission']['openSettings'] = () => launch('settings', 'settings')

export const openInstaller = (file: { url: string; size: number }) => launch('installer', 'installer', file)

export const openMap: Device['place']['openMap'] = (place) => launchOr(mapScheme(place), 'map', 'map', { ...place })

export const call = (number: string) => launchOr(`tel:${number}`, 'phone', 'phone', { number })

export const webView = async (address: string, onAddress: (url: string) => void, signal: AbortSignal) =>
  signal.aborted ? undefined : overlay(WebView, { address, onAddress }, { signal })
