import { config } from '../../base/config'
import { urlOf } from '../../base/url'
import { device } from '../../device'
import { openOr } from '../../platform/otherApps'

interface Way {
  name: string
  address: string
  /** The app that must open the address. */
  app?: string
  /** The web page for a phone without the app. */
  otherwise?: string
}

/** A link without its scheme. */
export const restOf = (link: string) => link.replace(/^.*?\/\//s, '')

function jdAddress(link: string): string {
  if (!link.startsWith('http')) return ''
  const params = JSON.stringify({ category: 'jump', des: 'getCoupon', url: restOf(link) })
  return `openApp.jdMobile://virtual?params=${encodeURI(params)}`
}

function wayOf(link: string, kind: number, fallback: string): Way | undefined {
  const { platform } = device.system()
  const android = platform === 'android'
  const app = (onAndroid: string, elsewhere?: string) => (android ? onAndroid : elsewhere)
  const page = (code: keyof typeof config.channelPages) => encodeURI(config.channelPages[code] ?? '')
  const rest = restOf(link)
  const ways: Record<number, Way | undefined> = {
    1: {
      name: '拼多多',
      address: `pinduoduo://${rest}`,
      app: app('com.xunmeng.pinduoduo', 'pinduoduo://'),
      otherwise: page('pdd'),
    },
    2: { name: '京东', address: jdAddress(link), otherwise: page('jd') },
    3: {
      name: '淘宝',
      address: android ? link : `taobao://${rest}`,
      app: app('com.taobao.taobao'),
      otherwise: page('taobao'),
    },
    4: { name: '苏宁', address: `suning://${link}`, app: app('com.suning.mobile.ebuy'), otherwise: link },
    5: { name: '考拉', address: `kaola://${rest}`, app: app('com.kaola'), otherwise: page('kaola') },
    6: { name: '唯品会', address: `vipshop://${rest}`, app: app('com.achievo.vipshop'), otherwise: page('vip') },
    7: { name: '蘑菇街', address: `mogujie://${link}`, app: app('com.mogujie'), otherwise: link },
    8: { name: '美团', address: link, app: app('com.sankuai.meituan', 'meituan://') },
    9: platform === 'other' ? undefined : douyinWay(link, fallback),
  }
  return ways[kind]
}

export const douyinWay = (address: string, otherwise: string): Way => ({
  name: '抖音',
  address,
  app: 'com.ss.android.ugc.aweme',
  otherwise,
})

export const openOutside = ({ name, address, app, otherwise = '' }: Way) =>
  openOr(
    async () => (address ? device.open.app({ scheme: address, package: app }) : { ok: false, reason: 'unsupported' }),
    `没能打开${name}`,
    otherwise ? { label: '打开网页', go: () => device.open.browser(otherwise) } : undefined,
  )

/**
 * Opens a converted link in its platform's app: 1 Pinduoduo, 2 JD, 3 Taobao, 4 Suning, 5 Kaola, 6 Vipshop, 7 Mogujie,
 * 8 Meituan, 9 Douyin, which alone takes a `fallback`. Answers whether the link has opened, in the app or as a web page;
 * a page that only offers the app doesn't count.
 */
export async function skipApp(link: string, kind: number, fallback = ''): Promise<boolean> {
  const way = wayOf(link, kind, fallback)
  // The rest of a link carries the user's rebate mark.
  if (config.logs) console.info('skipApp', way ? kind : 'err', urlOf(link)?.host ?? '')
  const opened = way && (await openOutside(way))
  return opened === 'app' || (opened === 'instead' && way?.otherwise === link)
}
