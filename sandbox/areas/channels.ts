/*
 * Describes the outside platforms to the app: the list of channels, the home page and categories
 * of each, a guide in HTML, and a plain web page standing for a platform's own site. Requests name
 * a platform by its code, which platformWith looks up, and entryOf gives the fields that the list
 * and the home page share. The home pages are not stored but worked out by layoutOf from the
 * platform's place in the list, so changing that order changes how they look. Nothing here alters
 * any record.
 */
import { html } from 'hono/html'
import { outsidePage, rows } from '../draw/outsidePage'
import type { ToneName } from '../draw/drawing'
import { poster } from '../draw/pictures'
import { defineArea, fail, ok, picture, type World } from '../kit'
import { channelTabs, platformGroup, platformIcon, platforms } from '../records/channels'
import { meituanColumns } from '../records/campaigns'
import { categoryIdOf, topics, type Topic } from '../records/outsideGoods'

/* The operator's side of the outside platforms: their list, their homes and the guide to them. */

type Platform = (typeof platforms)[number]

/**
 * Null is accepted because a query returns it for a missing parameter. An unknown code gives
 * undefined, and each caller decides whether that is a failure or has a fallback.
 */
const platformWith = (code?: string | null) => platforms.find((platform) => platform.code === code)

const entryOf = (world: World, platform: Platform) => ({
  channel_code: platform.code,
  channel_name: platform.name,
  channel_icon: platformIcon(world, platform),
  bg_color: platform.colours[1],
  channel_type: 1,
})

/**
 * These serve platforms that have no topics of their own. Each id becomes part of an address, so
 * "live" links to api/dy/live.
 */
const douyinTopics: Topic[] = [
  { id: 'rankitem', title: '抖音榜单', subtitle: '大家都在买', categories: [], things: ['trophy', 'fire'] },
  { id: 'dyactivity', title: '一分购', subtitle: '新人1分钱起', categories: [], things: ['coin', 'wrapped-gift'] },
  { id: 'onebuy', title: '一元购', subtitle: '每日限量', categories: [], things: ['red-envelope', 'shopping-bags'] },
  { id: 'live', title: '达人直播', subtitle: '边看边买', categories: [], things: ['movie-camera', 'microphone'] },
]

/**
 * Tones and grounds are read by a topic's index, so both need an entry for every topic; seven is
 * the most they can cover.
 */
const tones: ToneName[] = ['peach', 'cream', 'rose', 'sky', 'lilac', 'tea', 'mint']
const grounds = ['#fff1e8', '#fff8e4', '#fff0f3', '#edf6ff', '#f5f1ff', '#f0f7e6', '#eaf9f5']

/** Width and height of the window at a place, by `wind_type`. */
function windowSize(type: number, at: number): [number, number] {
  if (type === 2) return [224, 280]
  // One window in three is tall, except in type 1, where none is. Type 4 has it second, at places
  // 1, 4 and so on; the types left have it first, at 0, 3 and so on.
  const tall = type !== 1 && at % 3 === (type === 4 ? 1 : 0)
  return tall ? [344, 414] : [344, 200]
}

function layoutOf(world: World, platform: Platform) {
  const place = platforms.indexOf(platform)
  // The number picks both the window sizes and, further down, how many windows there are. A
  // platform beyond the eighth falls back to 1.
  const wind_type = [3, 1, 5, 2, 4, 1, 3, 4][place] ?? 1
  const [endpoint, field] = platform.topics ?? []
  const all = platform.topics ? topics : douyinTopics

  const columns = (from: number, count: number, size?: (at: number) => [number, number]) =>
    Array.from({ length: count }, (_, at) => {
      // Counting wraps round the topics, so any count can be filled: four topics read from index 3
      // give 3, 0, 1, 2. Starting at the platform's place makes neighbouring platforms open with
      // different topics.
      const n = (from + at) % all.length
      const { id, title, subtitle, things } = all[n]!
      const advert = (size: [number, number], action?: string) =>
        poster(world, { size, tone: tones[n]!, title, subtitle, action, things })
      // Without a size function the image is a small icon instead of a poster, and only posters
      // wider than 400 carry the button text. A platform with topics links to one shared endpoint
      // and passes the topic id in parma; without them the id is in the address and parma is an
      // empty array.
      return {
        id: n + 1,
        title,
        image: size ? advert(size(at), size(at)[0] > 400 ? '立即抢购' : '') : picture(world, `entry:${things[0]}`),
        image2: advert([750, 300]),
        bg_color: grounds[n],
        gtype: 1 + (n % 2),
        link: { url: `${world.base}api/${endpoint ?? `dy/${id}`}`, name: title, parma: field ? { [field]: id } : [] },
      }
    })

  // The first platform has wind_type 3 and so gets three windows, beginning with the second topic:
  // one of 344 by 414, then two of 344 by 200. Type 5 is the one with six.
  const windows = columns(place + 1, [4, 3, 3, 3, 6][wind_type - 1]!, (at) => windowSize(wind_type, at))
  // The windows go out in two forms: as an array for platforms at odd places, and at even ones as
  // an object with keys from "1". A reader has to handle both. The pdd background must follow
  // entryOf to replace its colour.
  return {
    ...entryOf(world, platform),
    ...(platform.code === 'pdd' && { bg_color: '#fdf0ee' }),
    set: {
      top_bg_img: picture(world, ['glow', ...platform.colours].join(':')),
      swipe: 1,
      gride: 1,
      window: '1',
      wind_type,
    },
    adv: {
      swipe: columns(place, 3, () => [702, 260]),
      gride: columns(0, Math.min(5, all.length)),
      window: place % 2 ? windows : Object.fromEntries(windows.map((window, at) => [at + 1, window])),
    },
  }
}

/**
 * The guide is assembled as plain text, without the escaping of the html tag, so only values from
 * the platform records belong in it.
 */
const guideOf = (world: World, { name, code }: Platform) =>
  `<img src="${poster(world, { size: [702, 260, 16], tone: 'cream', title: `${name}省钱攻略`, subtitle: '先领券，再拿积分', things: ['money-bag', 'ticket'] })}">` +
  `<h3 style="margin:16px 0 6px">三步省钱</h3><ol><li>在Tovani搜索商品，或复制${name}的商品标题后打开Tovani。</li>` +
  `<li>点击「立即下单」，跳转${name}领券并付款。</li><li>确认收货后，积分于次月25日到账。</li></ol>` +
  `<h3 style="margin:16px 0 6px">请注意</h3><ul><li>跳转后请直接下单，先加购物车可能拿不到积分。</li><li>退款的订单不赠送积分。</li></ul>` +
  `<p style="margin-top:16px">还没有安装？<a href="${world.base}channel/site?code=${code}">下载${name}</a>，或致电<a href="tel:4008001234">400-800-1234</a>。</p>`

export default defineArea({
  title: '外部平台',

  api: {
    'out/channel'({ world, data: { code } }) {
      const platform = platformWith(code)
      // One endpoint gives two kinds of answer: with a code the guide, with a general text for
      // codes not in the list, and without a code the array of channels.
      if (code)
        return ok({
          plat: { content: platform ? guideOf(world, platform) : '<p>在Tovani商城下单，积分可直接抵现。</p>' },
        })
      // The mall's own entry is borrowed from the first tab, which must exist and hold at least
      // one channel.
      const { channel_code, channel_name, channel_icon } = channelTabs(world)[0]!.data[0]!
      const mall = { channel_code, channel_name, channel_icon, bg_color: '#f08c1e', channel_type: 1 }
      return ok([...platforms.map((one) => entryOf(world, one)), mall])
    },
    'out/index'({ world, data }) {
      // This code is answered before the lookup because its page consists of campaign columns and
      // needs no layout.
      if (data.code === 'meituan') return ok({ channel_code: 'meituan', adv: { channel: meituanColumns(world) } })
      const platform = platformWith(data.code)
      return platform ? ok(layoutOf(world, platform)) : fail('渠道不存在')
    },
    'out/channelCate'({ world, data }) {
      const platform = platformWith(data.code)
      if (!platform) return fail('渠道不存在')
      const own = platformGroup(world, platform).cates
      const cates = own.map(({ id, name }) => ({ id, name, third_party_id: categoryIdOf(name) }))
      // The tab for selected goods is added here and takes the id just below the first category's:
      // if that is 41, it gets 40. The group therefore needs at least one category.
      return ok([{ id: own[0]!.id - 1, name: '精选', third_party_id: 0 }, ...cates])
    },
  },

  web: {
    /** A platform's own site, as a phone without its app gets it. */
    'channel/site'(world, query) {
      // An unknown or missing code shows the first platform, so this page always has something to
      // display.
      const platform = platformWith(query.get('code')) ?? platforms[0]!
      const body = html`<div class="card">
        <img class="logo" src="${platformIcon(world, platform)}" alt="" />
        <h1 class="middle">${platform.name}</h1>
        <p class="middle">下载${platform.name}App，下单更优惠</p>
        ${rows({ 商品: query.get('item'), 礼金: query.get('gift') })}
      </div>`
      return outsidePage('plain', `${platform.name}网页版`, body, [])
    },
  },
})
