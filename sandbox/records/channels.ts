import type { PlatformCode } from '../../src/domain/channel/channels'
import { picture, type World } from '../kit'

/*
 * The ways to shop that the operator has connected: its own mall, outside platforms, life services and partners.
 */

/** One channel as the home tab's channel grid draws it. */
interface ChannelEntry {
  id: number
  channel_name: string
  channel_code: string
  channel_icon: string
  /** A small badge, or "". */
  channel_icon2: string
  name_desc: string
  /** The outside service behind the channel: "ruziva", "meituan", "jutuike", "yunzhan" or "". */
  apiserver: string
  /** A page of the app with its query, or ""; it decides alone where a tap leads. */
  links: string
  /** 6 catering vouchers. */
  channel_type: number
}

export interface ChannelTab {
  tit: string
  data: ChannelEntry[]
}

interface Platform {
  code: PlatformCode
  name: string
  desc: string
  badge?: string
  sign: string
  colours: [from: string, to: string]
  /** The endpoint of its topics, and the field that names one; nothing for Douyin, whose home has lists of its own. */
  topics: [endpoint: string, field: string] | undefined
}

const known: Record<PlatformCode, Omit<Platform, 'code'>> = {
  taobao: {
    name: '淘宝',
    desc: '下单返现金',
    badge: '返现',
    sign: '淘',
    colours: ['#ff8a3d', '#ff5000'],
    topics: ['tb/material', 'material_id'],
  },
  jd: {
    name: '京东',
    desc: '自营次日达',
    sign: '京',
    colours: ['#f4553d', '#d9231c'],
    topics: ['jd/jingfen', 'eliteId'],
  },
  pdd: {
    name: '拼多多',
    desc: '百亿补贴',
    badge: '补贴',
    sign: '拼',
    colours: ['#f2543d', '#c92a20'],
    topics: ['pdd/lists', 'activity_tags'],
  },
  vip: {
    name: '唯品会',
    desc: '品牌特卖',
    sign: '唯',
    colours: ['#f5499b', '#d8167c'],
    topics: ['vip/selected', 'jxCode'],
  },
  suning: {
    name: '苏宁',
    desc: '家电以旧换新',
    sign: '苏',
    colours: ['#ffc53a', '#f7a400'],
    topics: ['suning/selected', 'eliteId'],
  },
  kaola: {
    name: '考拉',
    desc: '全球好货',
    sign: '考',
    colours: ['#ff6a6a', '#e43b3b'],
    topics: ['kaola/selected', 'poolName'],
  },
  mogu: {
    name: '蘑菇街',
    desc: '今日穿搭',
    sign: '蘑',
    colours: ['#ff7fa6', '#f5467c'],
    topics: ['mogu/material', 'material_id'],
  },
  douyin: { name: '抖音', desc: '热卖榜单', sign: '抖', colours: ['#3a3f52', '#161a26'], topics: undefined },
}
export const platforms = Object.entries(known).map(([code, own]): Platform => ({ code: code as PlatformCode, ...own }))

export const platformIcon = (world: World, { sign, colours }: Platform): string =>
  picture(world, ['mark', sign, ...colours].join(':'))

/** Channels that aren't shopping platforms: name, picture, line below it, then where it leads. */
const services: [name: string, thing: string, desc: string, more: Partial<ChannelEntry>, badge?: string][] = [
  ['美团外卖', 'takeout-box', '每日领红包', { channel_code: 'meituan', apiserver: 'meituan' }, '领券'],
  ['餐饮特惠', 'bubble-tea', '奶茶低至9.9', { id: 61, channel_code: 'meal', channel_type: 6 }],
  ['汉堡炸鸡', 'hamburger', '点餐5折起', { channel_code: 'kfc', apiserver: 'ruziva' }, '5折'],
  ['会员充值', 'crown', '影音会员特惠', { channel_code: 'vip_more', apiserver: 'ruziva' }],
  ['话费充值', 'mobile-phone', '满100减5', { links: '/page_other/pages/recharge/index' }],
  ['电费充值', 'light-bulb', '实时到账', { channel_code: 'electric', links: '/otherPages/pages/investDF/index' }],
  ['打车出行', 'taxi', '新人立减10元', { channel_code: 'taxi', apiserver: 'jutuike' }],
  ['加油优惠', 'fuel-pump', '每升立减0.6', { channel_code: 'fuel', apiserver: 'jutuike' }],
  ['电影票', 'clapper-board', '19.9元起', { channel_code: 'movie', apiserver: 'jutuike' }],
  ['酒店住宿', 'hotel', '会员价8.8折', { links: '/pages/my/hotelWebview' }],
  ['疗休养', 'national-park', '职工专享线路', { links: '/page_other/pages/travel/index_old' }],
  ['火车机票', 'high-speed-train', '不加价', { channel_code: 'train', apiserver: 'jutuike' }],
]

export function channelTabs(world: World): ChannelTab[] {
  const blank = { channel_code: '', channel_icon2: '', apiserver: '', links: '', channel_type: 1 }
  const badge = (text?: string) => (text ? picture(world, `tag:${text}`) : '')
  const entries: ChannelEntry[] = [
    {
      ...blank,
      id: 1,
      channel_name: 'Tovani商城',
      channel_code: 'qmsx',
      channel_icon: picture(world, 'mark:T:#ffc25c:#f08c1e'),
      channel_icon2: badge('自营'),
      name_desc: '正品好物到家',
    },
    ...platforms.map((platform, index) => ({
      ...blank,
      id: 2 + index,
      channel_name: platform.name,
      channel_code: platform.code,
      channel_icon: platformIcon(world, platform),
      channel_icon2: badge(platform.badge),
      name_desc: platform.desc,
    })),
    ...services.map(([channel_name, thing, name_desc, more, text], index) => ({
      ...blank,
      id: 21 + index,
      channel_name,
      channel_icon: picture(world, `entry:${thing}`),
      channel_icon2: badge(text),
      name_desc,
      ...more,
    })),
  ]
  const named = (names: string) => names.split(' ').map((name) => entries.find((one) => one.channel_name === name)!)
  return [
    { tit: '热门', data: named('Tovani商城 淘宝 京东 拼多多 美团外卖 餐饮特惠 话费充值 电影票') },
    { tit: '购物返利', data: entries.slice(0, 9) },
    { tit: '吃喝玩乐', data: named('美团外卖 餐饮特惠 汉堡炸鸡 电影票 酒店住宿 疗休养') },
    { tit: '充值缴费', data: named('话费充值 电费充值 会员充值 加油优惠') },
    { tit: '出行', data: named('打车出行 加油优惠 火车机票 酒店住宿') },
  ]
}

/** A group of the guide tab with its categories. */
export interface ChannelGroup {
  channel_name: string
  channel_code: string
  channel_icon: string
  cates: { id: number; name: string; image: string }[]
}

export const platformCategories =
  '女装 dress,男装 necktie,鞋靴 running-shoe,箱包 luggage,美妆 lipstick,个护 lotion-bottle,母婴 baby-bottle,食品 cookie,水果 cherries,家居 couch-and-lamp,数码 headphone,家电 television,运动 basketball,图书 books,宠物 paw-prints'
    .split(',')
    .map((entry) => entry.split(' ') as [string, string])

/** Each platform has some of the usual categories, in its own order. */
export const platformGroup = (world: World, platform: Platform): ChannelGroup => {
  const at = platforms.indexOf(platform)
  const some = platformCategories.filter((_, index) => (index + at) % 4 !== 3)
  return {
    channel_name: platform.name,
    channel_code: platform.code,
    channel_icon: platformIcon(world, platform),
    cates: [...some.slice(at), ...some.slice(0, at)].map(([name, thing], index) => ({
      id: (at + 1) * 1000 + index + 1,
      name,
      image: picture(world, `entry:${thing}`),
    })),
  }
}
