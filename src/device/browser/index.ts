import { config } from '../../base/config'
import { patiently } from '../../ui/lazily'
import { wanted } from '../../ui/wanted'
import type { Device, SystemInfo } from '../types'
import { clipboard } from './clipboard'
import { http, socket } from './net'
import { openPage } from './openPage'
import { no, phone } from './outcome'
import { pickFiles } from './picker'
import { storage } from './storage'

/*
 * The phone as a browser can play it. What is needed only now and then lies in modules that load on their first use.
 */

/** Without a connection their code doesn't come, which is a reason like any other. */
const lazy =
  <Module>(load: () => Promise<Module>, by: 'page' | 'step' = 'step') =>
  <T>(use: (module: Module) => T | Promise<T>) =>
    wanted(load(), by).then(use, () => no('offline'))

const places = lazy(() => import('./places'), 'page')
const maps = lazy(() => import('./mapView'), 'page')
const files = lazy(() => import('./files'))
const pictures = lazy(() => import('./preview'))
const outside = lazy(() => import('./outside'))
const update = lazy(() => import('./update'))
const scanner = lazy(() => import('./scan'))

const isWeb = (url: string) => /^https?:\/\//i.test(url)
/** A web address or another app's: nothing that runs code, reads files or starts whatever it likes. */
const leadsOutside = (address: string) =>
  /^[a-z][\w+.-]*:/i.test(address) && !/^(javascript|data|file|content|blob|about|intent):/i.test(address)
const isOnline = () => navigator.onLine && !phone().offline

/** Another app lies over ours as a page of its own, which tells its coming and going by this event, too. */
const isInFront = () => document.visibilityState === 'visible' && !document.querySelector('.outside-app')

/** The bar of the phone's system, where the app reaches under it. */
const inset = (side: string) => parseFloat(getComputedStyle(document.documentElement).getPropertyValue(side)) || 0

function system(): SystemInfo {
  let deviceId = storage.get('deviceId')
  if (!deviceId) {
    deviceId = crypto.randomUUID?.() ?? String(Math.random()).slice(2)
    storage.set('deviceId', deviceId)
  }
  const { platform } = phone()
  const column = () => document.querySelector('#app')
  return {
    platform: platform as SystemInfo['platform'],
    system:
      `${platform === 'ios' ? 'iOS' : 'Android'} ${/(?:Android|OS) (\d+)/.exec(navigator.userAgent)?.[1] ?? ''}`.trim(),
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
    installUpdate: (url, task) =>
      config.outsideAppsUrl ? update((module) => module.installUpdate(url, task)) : browserDevice.open.browser(url),
    launchQuery() {
      // Only forms write a blank as "+": in a link it is part of a token or code.
      const query = Object.fromEntries(new URLSearchParams(location.search.replaceAll('+', '%2B')))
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
    // For the camera the browser asks by itself, at the moment of use: some would ask twice.
    async ask(name) {
      if (phone().refused.includes(name)) return false
      if (name === 'location') return (await places((module) => module.mayLocate())) === true
      if (name !== 'notifications') return true
      const answer = globalThis.Notification?.requestPermission()
      // A played phone has settings of its own, which count in the place of the browser's.
      return config.outsideAppsUrl !== '' || (await answer) === 'granted'
    },
    has: async () => (await places((module) => module.isAllowed())) === true,
    openSettings: () => outside((module) => module.openSettings()),
  },

  place: {
    position: (datum) => places((module) => module.position(datum)),
    here: (at) => places((module) => module.here(at)),
    around: (at, keyword) => places((module) => module.around(at, keyword)),
    tips: (keyword, near) => places((module) => module.tips(keyword, near)),
    openMap: (place) => outside((module) => module.openMap(place)),
    mapView: (element, options) => maps((module) => module.mapView(element, options)),
  },

  scan: (from) => scanner((module) => module.scan(from)),

  files: {
    async pickPictures(choice) {
      const picked = await pickFiles(choice)
      return picked.ok ? files((module) => module.keepAll(picked.value, choice)) : picked
    },
    preview: (all, index) => pictures((module) => module.preview(all, index)),
    crop: (path, area) => files((module) => module.crop(path, area)),
    compress: (path, options) => files((module) => module.compress(path, options)),
    upload: (upload) => files((module) => module.upload(upload)),
    download: (url, headers) => files((module) => module.download(url, headers)),
    saveToAlbum: (path) => files((module) => module.saveToAlbum(path)),
  },

  clipboard,
  vibrate: () => void navigator.vibrate?.(15),
  async call(text) {
    const [number] = text.replace(/[\s()（）]/g, '').match(/\+?\d[\d-]*/) ?? []
    return number ? outside((module) => module.call(number)) : no('failed')
  },

  open: {
    async browser(url) {
      return isWeb(url) ? openPage(url) : no('refused')
    },
    async app(target) {
      const { scheme = '' } = target
      if (scheme && !leadsOutside(scheme)) return no('refused')
      // A web address would take our place.
      if (isWeb(scheme) && !config.outsideAppsUrl) return openPage(scheme)
      return outside((module) => module.openApp(target))
    },
    webView(url, onAddress) {
      const closing = new AbortController()
      const closed = isWeb(url)
        ? outside((module) => module.webView(url, onAddress, closing.signal))
        : Promise.resolve(no('refused'))
      return { close: () => closing.abort(), closed }
    },
  },

  wechat: {
    signIn: () => outside((module) => module.wechat.signIn()),
    loginCode: () => outside((module) => module.wechat.loginCode()),
    share: (content) => outside((module) => module.wechat.share(content)),
    launchMiniProgram: (target) => outside((module) => module.wechat.launchMiniProgram(target)),
    pay: (params) => outside((module) => module.wechat.pay(params)),
    openServiceChat: (chat) => outside((module) => module.wechat.openServiceChat(chat)),
    returnToLauncher: (parameter) => outside((module) => module.wechat.returnToLauncher(parameter)),
  },
  apple: { signIn: () => outside((module) => module.appleSignIn()) },
  alipay: {
    openAddress: (address) => outside((module) => module.alipay.openAddress(address)),
    payTrade: (tradeNo) => outside((module) => module.alipay.payTrade(tradeNo)),
  },

  push: {
    start: (events) =>
      void patiently(() => import('./push')).then((module) => module.startPush(events, system().deviceId)),
  },

  http,
  socket,
}
