import { picture, type World } from '../kit'
import {
  fade,
  hash,
  hueOf,
  letters,
  lettersWidth,
  shadow,
  svg,
  tag,
  thing,
  things,
  tones,
  type Tone,
  type ToneName,
} from './drawing'
import { licence } from './licence'

export { drawStatic } from './statics'

/*
 * All pictures of the world, drawn when asked for. A kind is the name of a thing ("red-apple"), several ("cherries+peach"),
 * or a form with its texts, such as "logo:湖畔:dumpling"; see `forms`.
 */

const words = (text: string) => new Set(text.split(' '))
/** How goods are shown: in a heap, on a plate, or outdoors; all others stand by themselves. */
const heaped = words(
  'red-apple tangerine strawberry peach kiwi-fruit mango egg lemon cherries watermelon coconut potato chestnut olive beans peanuts',
)
const plated = words(
  'shrimp fish crab lobster cut-of-meat bacon dumpling moon-cake cookie pretzel pie dango poultry-leg meat-on-bone croissant bread bagel pizza rice-cracker shortcake oden chocolate-bar curry-rice green-salad',
)
const outdoors = words(
  'hotel houses canoe bicycle playground-slide carousel-horse automobile national-park airplane-arrival camping ferris-wheel',
)

const side = 400

/** The same studio for all goods: a wall, a table and a little sun, in the thing's own light colour. */
function studio(hue = 36, strength: number, seed: number): string {
  const slant = 90 + (seed % 5) * 26
  return (
    `<path fill="hsl(${hue} ${strength}% 94%)" d="M0 0h400v400H0z"/><path fill="hsl(${hue} ${strength - 8}% 88%)" d="M0 272h400v128H0z"/>` +
    `<path fill="#fff" opacity=".4" d="M${slant} 0h110L${slant + 30} 272H${slant - 80}zM${slant + 134} 0h38L${slant + 92} 272h-38z"/>`
  )
}

function hills(seed: number): string {
  const x = seed % 2 ? 318 : 84
  return (
    `<defs>${fade('s', '#d5ecfb', '#fff6e4', true)}</defs><path fill="url(#s)" d="M0 0h400v400H0z"/><circle cx="${x}" cy="84" r="34" fill="#ffd98a"/>` +
    `<path fill="#b9dcc4" d="M0 262q90-92 186-30q96-84 214 8v160H0z"/><path fill="#9acbab" d="M0 306q120-52 220-18q90-30 180 4v108H0z"/>`
  )
}

/** How goods stand in the studio. */
function arrange([first, second, third]: [string, string?, string?], number: number): string {
  if (second)
    return (
      shadow(200, 326, 320) +
      thing(second, 102, 216, 156, -8) +
      (third ? thing(third, 302, 218, 150, 8) : '') +
      thing(first, third ? 200 : 236, 228, third ? 206 : 232)
    )
  if (heaped.has(first)) {
    const heap = things(first, [
      [116, 248, 158, -14],
      [286, 246, 160, 12],
      [202, 156, 160, 4],
      [204, 264, 172, -4],
    ])
    return shadow(200, 334, 330) + heap
  }
  if (plated.has(first)) {
    const plate =
      '<ellipse cx="200" cy="298" rx="172" ry="50" fill="#fff"/><ellipse cx="200" cy="293" rx="132" ry="34" fill="#eef1f3"/>'
    return shadow(200, 336, 350) + plate + thing(first, 200, 196, 244, number % 2 ? 4 : -4)
  }
  if (number % 3) return shadow(200, 334, 250) + thing(first, 200, 202, 270)
  const stand =
    '<path d="M70 306v26c0 17 58 31 130 31s130-14 130-31v-26z" fill="#fff" opacity=".72"/><ellipse cx="200" cy="306" rx="130" ry="31" fill="#fff"/>'
  return stand + shadow(200, 306, 180, 0.1) + thing(first, 200, 184, 250)
}

function goodsPicture(kind: string, seed: string): string {
  const names = kind.split('+') as [string, string?, string?]
  const [first, second] = names
  const number = hash(kind + seed)
  if (outdoors.has(first)) {
    const behind = second ? thing(second, 296, 196, 176) : ''
    return svg(side, side, hills(number) + shadow(200, 336, 260) + behind + thing(first, 200, 222, 236))
  }
  const hue = hueOf(first)
  return svg(side, side, studio(hue, hue === undefined ? 26 : 62, number) + arrange(names, number))
}

/** How the merchants' marks look: one family, told apart by colour. */
const marks: Tone[] = [tones.tea, tones.peach, tones.sky, tones.cream, tones.mint, tones.rose, tones.lilac]

/** All of it lies within a circle, since some places cut it to one. */
function logo([name = '', what = '']: string[], seed: string): string {
  const number = hash(name + seed)
  const tone = marks[number % marks.length]!
  const deep = number % 5 < 2
  const [from, to, ink] = deep ? [tone.accent, tone.accent, '#fff'] : [tone.from, tone.to, tone.ink]
  return svg(
    200,
    200,
    `<defs>${fade('a', from, to, true)}</defs><path fill="url(#a)" d="M0 0h200v200H0z"/><circle cx="100" cy="80" r="54" fill="#fff" opacity="${deep ? 1 : 0.7}"/>` +
      thing(what, 100, 80, 82) +
      letters(name, 100, 159, { size: 35, fill: ink, anchor: 'middle', weight: 800, max: 120 }),
  )
}

export interface Poster {
  /** With corners and a gap of its own, for places that have neither. */
  size: [width: number, height: number, radius?: number, gap?: number]
  tone: ToneName
  title: string
  subtitle?: string
  /** The words on its button. */
  action?: string
  things: string[]
}

/** The address of a drawn advert; its proportions choose the arrangement. */
export const poster = (world: World, { size, tone, title, subtitle = '', action = '', things }: Poster): string =>
  picture(world, ['poster', size.join('x'), tone, title, subtitle, action, things.join('+')].join(':'))

const light = (x: number, y: number, r: number, opacity: number) =>
  `<circle cx="${x}" cy="${y}" r="${r}" fill="#fff" opacity="${opacity}"/>`

/** Up to three things before rings of light; `size` is the middle one's. */
function stillLife([first = 'shopping-bags', second, third]: string[], x: number, y: number, size: number): string {
  return (
    light(x, y, size * 0.94, 0.26) +
    light(x, y, size * 0.7, 0.32) +
    shadow(x, y + size * 0.47, size * 1.2) +
    (second ? thing(second, x - size * 0.68, y + size * 0.18, size * 0.56, -10) : '') +
    (third ? thing(third, x + size * 0.64, y + size * 0.2, size * 0.52, 10) : '') +
    thing(first, x, y, size)
  )
}

function button(text: string, x: number, y: number, size: number, tone: Tone, anchor: 'start' | 'middle'): string {
  if (!text) return ''
  const width = lettersWidth(text, size) + size * 1.8
  const middle = anchor === 'middle' ? x : x + width / 2
  const fill = tone.ink === '#ffffff' ? '#a4381c' : '#fff'
  return (
    `<rect x="${middle - width / 2}" y="${y - size}" width="${width}" height="${size * 2}" rx="${size}" fill="${tone.accent}"/>` +
    letters(text, middle, y, { size, fill, anchor: 'middle', weight: 600 })
  )
}

function drawPoster(texts: string[]): string {
  const [measures = '', toneName = '', title = '', subtitle = '', action = '', names = ''] = texts
  const [width = 690, height = 300, radius = 0, gap = 0] = measures.split('x').map(Number)
  const [w, h] = [width - 2 * gap, height - 2 * gap]
  const tone: Tone = tones[toneName as ToneName] ?? tones.cream
  const what = names.split('+').filter(Boolean)

  /** Title, line and button below one another, `y` at the title's middle. */
  const small = h < 280 ? 0.66 : 0.54
  const words = (x: number, y: number, size: number, max: number, anchor: 'start' | 'middle', buttonAt?: number) =>
    letters(title, x, y, { size, fill: tone.ink, weight: 800, max, anchor }) +
    letters(subtitle, x, y + size * 1.08, { size: size * small, fill: tone.ink, weight: 400, max, anchor }) +
    button(action, x, buttonAt ?? y + size * 2.16, size * 0.48, tone, anchor)

  const sheet = `<rect width="${w}" height="${h}" rx="${radius}"`
  const ground = `<defs>${fade('a', tone.from, tone.to)}<clipPath id="c">${sheet}/></clipPath></defs>${sheet} fill="url(#a)"/>`
  const draw = (content: string) =>
    svg(width, height, `<g transform="translate(${gap} ${gap})">${ground}<g clip-path="url(#c)">${content}</g></g>`)

  if (w / h < 0.9) {
    const size = w * 0.13
    return draw(
      stillLife(what, w / 2, h * (action ? 0.55 : 0.64), w * 0.46) +
        words(w / 2, size * (h > 1.8 * w ? 2.2 : 1.2), size, w * 0.84, 'middle', h - size * 1.1),
    )
  }
  if (w / h < 1.6) {
    const size = h * 0.135
    return draw(
      stillLife(what.slice(0, 2), w * 0.7, h * 0.68, h * 0.5) +
        words(h * 0.09, h * 0.16, size, w * 0.84, 'start', h * 0.46),
    )
  }
  const size = h * (h < 200 ? 0.235 : 0.16)
  const thingSize = Math.min(h * 0.62, w * 0.31)
  const left = h * 0.14
  const middle = w - thingSize * (what.length > 1 ? 0.98 : 0.84)
  const room = middle - thingSize * (what.length > 1 ? 1 : 0.66) - left
  return draw(
    (h < 200 ? '' : light(w * 0.34, h * 1.14, h * 0.5, 0.16) + light(w * 0.05, -h * 0.1, h * 0.32, 0.2)) +
      stillLife(what, middle, h * 0.5, thingSize) +
      words(left, h * (action ? 0.31 : 0.4), size, room, 'start'),
  )
}

/** A round-cornered ground in the thing's own light colour: categories and entries of a grid. */
function entry([what = '']: string[]): string {
  const hue = hueOf(what)
  const tint = (light: number) => `hsl(${hue ?? 36} ${hue === undefined ? 30 : 80}% ${light}%)`
  return svg(
    120,
    120,
    `<defs>${fade('a', tint(96), tint(86), true)}</defs><rect width="120" height="120" rx="38" fill="url(#a)"/>` +
      thing(what, 60, 60, 78),
  )
}

/** A solid mark with one sign, as outside platforms have. */
function mark([sign = '', from = '#f6b149', to = from]: string[]): string {
  return svg(
    120,
    120,
    `<defs>${fade('a', from, to, true)}</defs><rect width="120" height="120" rx="38" fill="url(#a)"/>` +
      letters(sign, 60, 60, { size: 62, fill: '#fff', anchor: 'middle', weight: 800, max: 92 }),
  )
}

/** A coloured ground for the top of a page. */
const glow = ([from = '#f6b149', to = from]: string[]): string =>
  svg(
    750,
    480,
    `<defs>${fade('a', from, to)}</defs><path fill="url(#a)" d="M0 0h750v480H0z"/>${light(660, 40, 190, 0.1)}${light(60, 400, 150, 0.08)}`,
  )

const animals = 'panda fox rabbit koala cat tiger polar-bear frog hamster dog'.split(' ')

function avatar(_: string[], seed: string): string {
  const animal = animals[hash(seed) % animals.length]!
  const tone = marks[hash(`${seed}ground`) % marks.length]!
  return svg(200, 200, `<rect width="200" height="200" fill="${tone.to}"/>` + thing(animal, 100, 112, 140))
}

/** A thing without a ground, for use inside a line. */
const icon = ([what = '']: string[]): string => svg(64, 64, thing(what, 32, 32, 64))

/** A ground in a tone's strong colour, for white text to stand on. */
function backdrop([toneName = '', height = '500']: string[]): string {
  const { accent, to }: Tone = tones[toneName as ToneName] ?? tones.cream
  const ground = `<defs>${fade('a', accent, to)}</defs><rect width="750" height="900" fill="url(#a)"/>`
  return svg(750, Number(height), ground + light(690, 60, 230, 0.1) + light(40, 430, 170, 0.1))
}

const forms: Record<string, (texts: string[], seed: string) => string> = {
  logo,
  poster: drawPoster,
  backdrop,
  entry,
  icon,
  mark,
  glow,
  avatar,
  licence,
  tag: ([text, from, to]) => tag(text, from, to),
}

export function drawPicture(kind: string, seed: string): string {
  const [form, ...texts] = kind.split(':') as [string, ...string[]]
  return forms[form]?.(texts, seed) ?? goodsPicture(kind, seed)
}
