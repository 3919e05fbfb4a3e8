/*
 * Draws the app's static pictures as SVG text when a path is asked for. drawStatic cuts the path
 * down to a bare name and tries four tables in turn: tools and plain lead to a Lucide sign drawn
 * by tool, marks to a coloured tag, and others to a function that draws that one picture. The
 * inner markup of a sign is read from disk once and kept in a shared map, while the finished SVG
 * is built anew on each call.
 */
import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { fade, letters, shadow, svg, tag, thing, tones } from './drawing'

/* The deployment's own pictures: signs of the app's tools, marks on goods, grounds. */

const { resolve } = createRequire(import.meta.url)
const signs = new Map<string, string>()

/** The lines of a sign, 24 wide. */
function sign(name: string): string {
  if (!signs.has(name)) {
    // ES modules have no require of their own, so createRequire lends one to find the icon in the
    // installed package. A name the package lacks throws here, on first drawing.
    const file = readFileSync(resolve(`lucide-static/icons/${name}.svg`), 'utf8')
    // Cuts everything up to and including the opening svg tag, and the closing tag too, so that
    // the bare shapes sit inside the group in tool and take its stroke and scale. The g flag lets
    // one replace cut both ends.
    signs.set(name, file.replace(/^[\s\S]*?<svg[^>]*>|<\/svg>\s*$/g, ''))
  }
  return signs.get(name)!
}

/** Dark lines; a tool's have a warm spot behind them. */
const tool = (name: string, spot = true): string =>
  svg(
    96,
    96,
    (spot ? '<circle cx="60" cy="58" r="25" fill="#ffd48a"/>' : '') +
      `<g transform="translate(12 12) scale(3)" fill="none" stroke="#2f2f2f" stroke-width="1.7" stroke-linecap="round" stroke-linejoin="round">${sign(name)}</g>`,
  )

/**
 * The id given to fade must match url(#a) in the fill. It can repeat between pictures as long as
 * each is loaded as a document of its own.
 */
const ground = (width: number, height: number, from: string, to: string, radius = 0): string =>
  svg(
    width,
    height,
    `<defs>${fade('a', from, to)}</defs><rect width="${width}" height="${height}" rx="${radius}" fill="url(#a)"/>`,
  )

const tools: Record<string, string> = {
  'my/appScan': 'scan-line',
  'my/wbOrder': 'receipt-text',
  '2022-12/setting_my': 'settings',
  'my/address': 'map-pin-house',
  'my/souCang': 'star',
  'my/help': 'circle-question-mark',
  'my/kefu': 'headset',
  'my/msg': 'bell',
  'tenants/tenants-icon': 'store',
  'icon/zf_card_icon': 'id-card',
}

const plain: Record<string, string> = {
  'home/msg1': 'message-circle-more',
  'common/appScan': 'scan-line',
  '2023-08/photo': 'camera',
  'home/address1': 'map-pinned',
  'home/tz': 'megaphone',
  'home/cart_icon': 'shopping-cart',
  'icon/close': 'x',
  'common/wm': 'bike',
  'common/zt': 'store',
  'home/card/sort1': 'arrow-up-narrow-wide',
  'home/card/sort2': 'arrow-down-wide-narrow',
  'home/map/all': 'layout-grid',
  'home/map/all-selected': 'grid-2x2-check',
}

/**
 * Keyed without the leading icon/ of the path. Each tuple is spread into tag, so its order must
 * stay that of tag's parameters.
 */
const marks: Record<string, [text: string, from: string, to: string]> = {
  jinkou: ['进口', '#ff8a5f', '#ee3f2c'],
  haiwai: ['海外', '#9b82f0', '#6a4fd0'],
  xianggang: ['香港', '#3fc3b2', '#148c7e'],
  pin: ['拼团', '#ffb54a', '#f08c1e'],
  yiban: ['一般贸易', '#5aa6ee', '#2f7fd1'],
}

const sticker = (name: string) => () => svg(96, 96, thing(name, 48, 48, 92))

/**
 * Gives each character 60 units of width for a font size of 58, so four characters make a picture
 * 240 wide with its text centred at 120. This suits full-width characters.
 */
const headline = (text: string, fill: string) => () =>
  svg(text.length * 60, 88, letters(text, text.length * 30, 44, { size: 58, fill, anchor: 'middle', weight: 800 }))

const month = (number: number): string =>
  svg(
    96,
    96,
    '<rect y="6" width="96" height="86" rx="16" fill="#fff"/><path fill="#ee3f2c" d="M0 30v-8a16 16 0 0 1 16-16h64a16 16 0 0 1 16 16v8z"/>' +
      letters(`${number}月`, 48, 60, { size: 36, fill: '#ee3f2c', anchor: 'middle', weight: 800, max: 84 }),
  )

/**
 * Each entry is a function, so nothing is drawn until its path is asked for. Array positions count
 * from 0, so position 0 becomes posters/1 and position 11 posters/12.
 */
const others: Record<string, () => string> = {
  ...Object.fromEntries(Array.from({ length: 12 }, (_, at) => [`posters/${at + 1}`, () => month(at + 1)])),
  'posters/welfare-heard-title': headline('福利卡', '#c4261a'),
  'posters/welfare-czth': headline('充值特惠', '#ee3f2c'),
  'posters/yflk': () => tag('福利卡'),
  'posters/right': sticker('check-mark-button'),
  'posters/left-ribbon': sticker('sparkles'),
  'posters/right-ribbon': sticker('sparkles'),
  'posters/blessing': sticker('red-envelope'),
  'home/m1': () => ground(219, 132, '#fff6e6', '#ffe7c2', 14),
  'home/m2': () => ground(219, 132, '#ffb95c', '#f58a2c', 14),
  'home/m3': () => ground(219, 132, '#fff1ec', '#ffdccf', 14),
  'home/t1': () => svg(64, 64, thing('sparkles', 32, 32, 60)),
  'home/zheng_jf_icon': () => ground(104, 32, '#ffb54a', '#f58a2c', 8),
  'common/homeSearch': () => tag('搜索', '#ffc25c', '#f6a532'),
  'icon/red-vouchers': () => svg(120, 120, thing('ticket', 60, 60, 110, -14)),
  'icon/gray-vouchers': () => svg(120, 120, `<g opacity=".45">${thing('admission-tickets', 60, 60, 110, 12)}</g>`),
  'my/user-20231102': () =>
    svg(
      200,
      200,
      '<path fill="#ffe8c4" d="M0 0h200v200H0z"/><circle cx="100" cy="82" r="36" fill="#fff"/><path fill="#fff" d="M32 200c0-42 28-68 68-68s68 26 68 68z"/>',
    ),
  'my/topMoney': () =>
    svg(
      750,
      420,
      `<defs>${fade('a', '#ffdca0', '#ef8d2b')}</defs><path fill="url(#a)" d="M0 0h750v420H0z"/><g fill="#fff"><circle cx="600" cy="190" r="190" opacity=".1"/><circle cx="700" cy="230" r="120" opacity=".1"/><circle cx="60" cy="-40" r="190" opacity=".2"/></g>`,
    ),
  '2023-07/popup-title': () =>
    svg(
      420,
      96,
      `<defs>${fade('a', '#ffc25c', '#f08c1e')}</defs><path fill="#c9650c" d="M8 30h44v60l-20-18-24 18zM412 30h-44v60l20-18 24 18z"/><rect x="30" width="360" height="76" rx="38" fill="url(#a)"/>` +
        letters('发现您的一卡通', 210, 38, { size: 36, fill: '#fff', anchor: 'middle', weight: 800 }),
    ),
  '2023-07/popup-icon': () =>
    svg(
      240,
      240,
      `<circle cx="120" cy="116" r="104" fill="${tones.cream.to}" opacity=".55"/>${shadow(120, 196, 150)}${thing('identification-card', 120, 118, 156)}`,
    ),
  'common/order_null_icon': () =>
    svg(
      494,
      310,
      `<ellipse cx="247" cy="262" rx="190" ry="26" fill="#efefef"/>${thing('clipboard', 247, 150, 200)}${thing('magnifying-glass-tilted-left', 336, 210, 96)}`,
    ),
}

/** The picture at a path such as "pages/image/my/msg.png"; an unknown one shows as broken. */
export function drawStatic(path: string): string {
  // "pages/image/my/msg.png" becomes "my/msg", which tools maps to "bell". The g flag is needed to
  // remove both prefix and extension.
  const name = path.replace(/^pages\/image\/|\.\w+$/g, '')
  if (tools[name]) return tool(tools[name])
  if (plain[name]) return tool(plain[name], false)
  const mark = marks[name.replace('icon/', '')]
  return mark ? tag(...mark) : (others[name]?.() ?? '')
}
