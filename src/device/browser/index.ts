import type { Device, SystemInfo } from '../types'
import { http, socket } from './net'
import { done, no, phone, yes } from './outcome'
import { storage } from './storage'

/*
 * The phone as a browser can play it. What is needed only now and then lies in modules that load on their first use.
 */

const places = () => import('./places')
const files = () => import('./files')
const outside = () => import('./outside')

const isWeb = (url: string) => /^https?:\/\//i.test(url)
const isOnline = () => navigator.onLine && !phone().offline

/** Another app lies over ours as a page of its own, which tells its coming and going by this event, too. */
const isInFront = () => document.visibilityState === 'visible' && !document.querySelector('.outside-app')

/** The bar of the phone's system, where the app reaches under it. */
const inset = (side: string) => parseFloat(getComputedStyle(document.documentElement).getPropertyValue(side)) || 0

function system(): SystemInfo {
  let deviceId = storage.get<string>('deviceId')
  if (!deviceId) {
    deviceId = crypto.randomUUID?.() ?? String(Math.random()).slice(2)
    storage.set('deviceId', deviceId)
  }
  const { platform } = phone()
  const column = () => document.querySelector('#app')
  return {
    platform: platform as SystemInfo['platform'],
    system: platform === 'ios' ? 'iOS 17' : 'Android 14',
    deviceId,
    deviceModel: 'Browser',
    screenWidth: screen.width,
    screenHeight: screen.height,
    // Measured when read: that makes the browser lay out the page, and each request asks for the platform alone.
    get statusBarHeight() {
      return inset('--status-bar')
    },
    get windowWidth() {
      return column()?.clientWidth || innerWidth
    },
    get windowHeight() {
      return column()?.clientHeight || innerHeight
    },
    get safeArea() {
      return { top: inset('--status-bar'), bottom: inset('--safe-bottom') }
    },
  }
}

export const browserDevice: Device = {
  system,
  storage,

  app: {
    version: async () => __APP_VERSION__,
    quit() {
      window.close()
      // A browser closes only windows that a page has opened.
      location.replace('about:blank')
    },
    closeSplash: () => document.querySelector('#splash')?.remove(),
    setBadge: (count) => void navigator.setAppBadge?.(count).catch(() => undefined),
    installUpdate: (url) => browserDevice.open.browser(url),
    launchQuery() {
      const query = Object.fromEntries(new URLSearchParams(location.search))
      // A sign-in that came along neither stays in the address nor comes again with a reload.
      if (query.token) history.replaceState(history.state, '', location.pathname + location.hash)
      return query
    },
    onFront(handler) {
      const tell = () => handler(isInFront())
      document.addEventListener('visibilitychange', tell)
      return () => document.removeEventListener('visibilitychange', tell)
    },
  },

  network: {
    isOnline,
    onChange(handler) {
      const tell = () => handler(isOnline())
      addEventListener('online', tell)
      addEventListener('offline', tell)
      return () => {
        removeEventListener('online', tell)
        removeEventListener('offline', tell)
      }
    },
  },

  permission: {
    // For the camera and the position the browser asks by itself, at the moment of use.
    ask: async (name) =>
      !phone().refused.includes(name) &&
      (name !== 'notifications' || (await globalThis.Notification?.requestPermission()) === 'granted'),
    openSettings: async () => (await outside()).openSettings(),
  },

  place: {
    position: async (datum) => (await places()).position(datum),
    here: async () => (await places()).here(),
    around: async (at, keyword) => (await places()).around(at, keyword),
    tips: async (keyword, adcode) => (await places()).tips(keyword, adcode),
    openMap: async (place) => (await outside()).openMap(place),
    mapView: async () => no('unsupported'),
  },

  scan: async (from) => (await import('./scan')).scan(from),

  files: {
    pickPictures: async (options) => (await files()).pickPictures(options),
    preview: async (pictures, index) => (await files()).preview(pictures, index),
    crop: async (path, area) => (await files()).crop(path, area),
    compress: async (path, options) => (await files()).compress(path, options),
    upload: async (upload) => (await files()).upload(upload),
    download: async (url, headers) => (await files()).download(url, headers),
    saveToAlbum: async (path) => (await files()).saveToAlbum(path),
  },

  clipboard: {
    write: (text) =>
      navigator.clipboard.writeText(text).then(
        () => done,
        () => no('refused'),
      ),
    read: () => navigator.clipboard.readText().then(yes, () => no('refused')),
  },
  vibrate: () => void navigator.vibrate?.(15),
  async call(text) {
    const [number] = text.replace(/[\s()（）]/g, '').match(/\+?\d[\d-]*/) ?? []
    return number ? (await outside()).call(number) : no('failed')
  },
  keyboard: {
    hide: () => (document.activeElement as HTMLElement | null)?.blur(),
    onHeight(handler) {
      const view = window.visualViewport
      const tell = () => handler(Math.max(0, innerHeight - (view?.height ?? innerHeight)))
      view?.addEventListener('resize', tell)
      return () => view?.removeEventListener('resize', tell)
    },
  },

  open: {
    async browser(url) {
      if (!isWeb(url)) return no('refused')
      window.open(url, '_blank', 'noopener')
      return done
    },
    app: async (target) => (await outside()).openApp(target),
    webView(url, onAddress) {
      const closing = new AbortController()
      if (isWeb(url)) void outside().then((module) => module.webView(url, onAddress, closing.signal))
      return { close: () => closing.abort() }
    },
  },

  wechat: {
    signIn: async () => (await outside()).wechat.signIn(),
    loginCode: async () => (await outside()).wechat.loginCode(),
    share: async (content) => (await outside()).wechat.share(content),
    launchMiniProgram: async (target) => (await outside()).wechat.launchMiniProgram(target),
    pay: async (params) => (await outside()).wechat.pay(params),
    openServiceChat: async (chat) => (await outside()).wechat.openServiceChat(chat),
    returnToLauncher: async () => (await outside()).wechat.returnToLauncher(),
  },
  apple: { signIn: async () => (await outside()).appleSignIn() },
  alipay: {
    openAddress: async (address) => (await outside()).alipay.openAddress(address),
    payTrade: async (tradeNo) => (await outside()).alipay.payTrade(tradeNo),
  },

  push: { start: (events) => void import('./push').then((module) => module.startPush(events, system().deviceId)) },

  http,
  socket,
}
