/*
 * Turns a picture's kind and seed into SVG text. drawPicture splits the kind at colons: a known
 * first part picks a form such as logo or poster, and anything else is drawn as goods by
 * goodsPicture. Variety comes from hashing texts and seed, never from chance, so the same address
 * gives the same picture. On the other side, poster packs an advert's fields into such a kind,
 * which drawPoster later unpacks in the same order.
 */
import { picture, type World } from './kit'
import {
  fade,
  hash,
  hueOf,
  letters,
  lettersWidth,
  shadow,
  svg,
  thing,
  tones,
  type Tone,
  type ToneName,
} from './drawing'

/*
 * All pictures of the world, drawn when asked for. A kind is the name of a thing ("red-apple"), several ("cherries+peach"),
 * or a form with its texts, such as "logo:湖畔:dumpling"; see `forms`.
 */

/** Goods that lie in heaps, and those served on a plate; all others stand by themselves. */
const heaped = new Set(
  'red-apple tangerine strawberry peach kiwi-fruit mango egg lemon cherries watermelon olive beans peanuts chestnut soap socks sponge puzzle-piece coconut potato'.split(
    ' ',
  ),
)
/**
 * Heaps are tested first, so a name in both lists would be drawn as a heap.
 */
const plated = new Set(
  'shrimp fish crab lobster cut-of-meat bacon dumpling moon-cake cookie pretzel pie dango poultry-leg meat-on-bone croissant bread bagel pizza rice-cracker shortcake oden chocolate-bar'.split(
    ' ',
  ),
)

/**
 * The coordinates in studio and goodsPicture are written for 400, so changing this alone would
 * leave the ground too small or cut off.
 */
const side = 400

/** A wall, a table and a little sun: goods stand in one calm studio. */
function studio(hue: number | undefined, seed: number): string {
  // A thing without a known hue gets a warm 36 at low saturation, 26% for the wall and 18% for the
  // table; a known hue gets 62% and 54%.
  const tint = hue ?? 36
  const strength = hue === undefined ? 26 : 62
  const wall = `hsl(${tint} ${strength}% 94%)`
  const table = `hsl(${tint} ${strength - 8}% 88%)`
  // One of five places for the two strips of light, from 90 to 194 in steps of 26.
  const slant = 90 + (seed % 5) * 26
  return (
    `<rect width="400" height="400" fill="${wall}"/><path d="M0 268h400v132H0z" fill="${table}"/>` +
    `<path d="M${slant} 0h110L${slant + 30} 268H${slant - 80}z" fill="#fff" opacity=".42"/><path d="M${slant + 134} 0h38L${slant + 92} 268h-38z" fill="#fff" opacity=".42"/>`
  )
}

function goodsPicture(names: string[], seed: string): string {
  const number = hash(names.join() + seed)
  const [first, second, third] = names as [string, string?, string?]
  const ground = studio(hueOf(first), number)
  // Tested before heaps and plates, so a mixture is never drawn as either. "cherries+peach" puts
  // the cherries in front, drawn last, and a peach on both sides, since a missing third falls back
  // to the second. Names after the third are ignored.
  if (second)
    return svg(
      side,
      side,
      ground +
        shadow(200, 322, 300) +
        thing(second, 112, 220, 150, -8) +
        thing(third ?? second, 292, 222, 146, 8) +
        thing(first, 200, 236, 190),
    )
  if (heaped.has(first))
    return svg(
      side,
      side,
      ground +
        shadow(200, 326, 310) +
        thing(first, 126, 246, 138, -14) +
        thing(first, 278, 244, 142, 12) +
        thing(first, 202, 172, 142, 4) +
        thing(first, 204, 268, 150, -4),
    )
  if (plated.has(first))
    return svg(
      side,
      side,
      ground +
        shadow(200, 330, 330) +
        `<ellipse cx="200" cy="292" rx="160" ry="48" fill="#fff"/><ellipse cx="200" cy="288" rx="124" ry="33" fill="#eef1f3"/>` +
        thing(first, 200, 204, 212, number % 2 ? 4 : -4),
    )
  // The hash puts some of the remaining goods on a round stand, and the same goods with the same
  // seed stay there.
  if (number % 3 === 0)
    return svg(
      side,
      side,
      ground +
        `<path d="M78 300v28c0 16 55 29 122 29s122-13 122-29v-28z" fill="#fff" opacity=".75"/><ellipse cx="200" cy="300" rx="122" ry="29" fill="#fff"/>` +
        shadow(200, 300, 170, 0.1) +
        thing(first, 200, 190, 218),
    )
  return svg(side, side, ground + shadow(200, 322, 230) + thing(first, 200, 204, 238))
}

/** How the merchants' marks look: one family, told apart by colour. */
const marks: Tone[] = [tones.tea, tones.peach, tones.sky, tones.cream, tones.mint, tones.rose, tones.lilac]

function logo([name = '', what = '']: string[], seed: string): string {
  // Chosen by name and seed but not by the thing shown, so a shop keeps its colour when its sign
  // changes. Adding or removing a tone in marks can recolour logos and avatars.
  const tone = marks[hash(name + seed) % marks.length]!
  const ground = `<defs>${fade('a', tone.from, tone.to, true)}</defs><rect width="200" height="200" fill="url(#a)"/>`
  return svg(
    200,
    200,
    ground +
      `<circle cx="100" cy="76" r="56" fill="#fff" opacity=".72"/>` +
      thing(what, 100, 76, 82) +
      `<path d="M0 142h200v58H0z" fill="${tone.accent}"/>` +
      letters(name, 100, 171, { size: 36, fill: '#fff', anchor: 'middle', weight: 800, max: 180, spacing: 2 }),
  )
}

/**
 * These fields travel joined by colons and are split again by drawPicture, so a colon inside a
 * text would shift all fields after it. In the same way "+" separates the things, of which the
 * first is the largest and three at most are shown.
 */
interface Poster {
  size: [width: number, height: number]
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

function button(text: string, x: number, y: number, size: number, tone: Tone, anchor: 'start' | 'middle'): string {
  // Leaves 0.85 of the font size free at each end: a text 80 wide at size 20 gives a button 114
  // wide. y is its vertical middle, and x its left edge or its centre, depending on anchor.
  const width = lettersWidth(text, size) + size * 1.7
  const left = anchor === 'middle' ? x - width / 2 : x
  // Compares the exact text, so a tone with its ink written as #fff would not count as dark.
  const onDark = tone.ink === '#ffffff'
  return (
    `<rect x="${left}" y="${y - size}" width="${width}" height="${size * 2}" rx="${size}" fill="${tone.accent}"/>` +
    letters(text, left + width / 2, y, { size, fill: onDark ? '#a4381c' : '#fff', anchor: 'middle', weight: 600 })
  )
}

function drawPoster([
  size = '690x300',
  toneName = 'cream',
  title = '',
  subtitle = '',
  action = '',
  names = '',
]: string[]) {
  const [w, h] = size.split('x').map(Number) as [number, number]
  const tone: Tone = tones[toneName as ToneName] ?? tones.cream
  // Splitting an empty text gives one empty name. Filtering it out lets the default thing below
  // take effect.
  const things = names.split('+').filter(Boolean)
  const [first = 'shopping-bags', second, third] = things
  const ratio = w / h
  const ground = `<defs>${fade('a', tone.from, tone.to)}</defs><rect width="${w}" height="${h}" fill="url(#a)"/>`
  const light = (x: number, y: number, r: number, opacity = 0.34) =>
    `<circle cx="${x}" cy="${y}" r="${r}" fill="#fff" opacity="${opacity}"/>`

  // Upright adverts: texts in the middle above the things, with the button measured from the
  // bottom edge. Sizes are written for a width of 600, so at 300 the title shrinks from 62 to 31.
  if (ratio < 0.9) {
    const unit = w / 600
    return svg(
      w,
      h,
      ground +
        light(w / 2, h * 0.53, w * 0.42, 0.3) +
        light(w / 2, h * 0.53, w * 0.31, 0.34) +
        letters(title, w / 2, 96 * unit, {
          size: 62 * unit,
          fill: tone.ink,
          anchor: 'middle',
          weight: 800,
          max: w * 0.86,
        }) +
        letters(subtitle, w / 2, 166 * unit, {
          size: 30 * unit,
          fill: tone.ink,
          anchor: 'middle',
          weight: 500,
          max: w * 0.8,
        }) +
        shadow(w / 2, h * 0.72, w * 0.6) +
        (second ? thing(second, w * 0.24, h * 0.58, w * 0.27, -10) : '') +
        (third ? thing(third, w * 0.77, h * 0.59, w * 0.26, 10) : '') +
        thing(first, w / 2, h * 0.52, w * 0.46) +
        (action ? button(action, w / 2, h - 78 * unit, 34 * unit, tone, 'middle') : ''),
    )
  }
  // Nearly square adverts, written for a height of 268. A third thing is not drawn here.
  if (ratio < 1.7) {
    const unit = h / 268
    return svg(
      w,
      h,
      ground +
        light(w * 0.78, h * 0.72, h * 0.46) +
        letters(title, 24 * unit, 44 * unit, { size: 34 * unit, fill: tone.ink, weight: 800, max: w * 0.84 }) +
        letters(subtitle, 24 * unit, 82 * unit, { size: 21 * unit, fill: tone.ink, weight: 400, max: w * 0.8 }) +
        (action ? button(action, 24 * unit, 126 * unit, 19 * unit, tone, 'start') : '') +
        shadow(w * 0.72, h * 0.93, h * 0.6) +
        (second ? thing(second, w * 0.43, h * 0.79, h * 0.33, -8) : '') +
        thing(first, w * 0.72, h * 0.67, h * 0.56),
    )
  }
  // Wide adverts, with sizes written for a height of 150 when low and 300 otherwise.
  const small = h < 200
  const unit = small ? h / 150 : h / 300
  const left = (small ? 22 : 40) * unit
  const middle = h / 2
  // The width left for texts beside the things on the right. For 690x300 it is 690 - 315 - 40 =
  // 335. The ratio of at least 1.7 keeps it above zero.
  const room = w - h * (small ? 0.98 : 1.05) - left
  return svg(
    w,
    h,
    ground +
      (small ? '' : light(w * 0.34, h * 1.12, h * 0.5, 0.16) + light(w * 0.06, -h * 0.1, h * 0.32, 0.2)) +
      light(w - h * 0.58, middle + h * 0.08, h * 0.56, 0.3) +
      light(w - h * 0.58, middle + h * 0.08, h * 0.42, 0.34) +
      letters(title, left, action ? middle - h * 0.2 : middle - h * 0.11, {
        size: (small ? 34 : 46) * unit,
        fill: tone.ink,
        weight: 800,
        max: room,
      }) +
      letters(subtitle, left, action ? middle + h * 0.01 : middle + h * 0.16, {
        size: (small ? 21 : 24) * unit,
        fill: tone.ink,
        weight: 400,
        max: room,
      }) +
      (action ? button(action, left, middle + h * 0.25, (small ? 18 : 22) * unit, tone, 'start') : '') +
      shadow(w - h * 0.58, h * 0.86, h * 0.78) +
      (second ? thing(second, w - h * 0.98, h * 0.66, h * 0.36, -10) : '') +
      (third ? thing(third, w - h * 0.19, h * 0.68, h * 0.33, 10) : '') +
      thing(first, w - h * 0.58, middle + h * 0.02, h * 0.62),
  )
}

/** A round-cornered ground in the thing's own light colour: categories and entries of a grid. */
function entry([what = '']: string[]): string {
  const hue = hueOf(what)
  // An unknown hue falls back to a pale 36, as in studio.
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

const animals = 'panda fox rabbit koala cat tiger polar-bear frog hamster dog'.split(' ')

function avatar(_: string[], seed: string): string {
  // Animal and ground are hashed from different texts, so people with the same animal can still
  // differ in colour. The kind's own texts are ignored.
  const animal = animals[hash(seed) % animals.length]!
  const tone = marks[hash(`${seed}ground`) % marks.length]!
  return svg(200, 200, `<rect width="200" height="200" fill="${tone.to}"/>` + thing(animal, 100, 112, 140))
}

/** A short word on colour, to stand before a goods' name. */
function tag([text = '', from = '#ff7d45', to = '#ee3f2c']: string[]): string {
  const width = lettersWidth(text, 24) + 16
  return svg(
    width,
    34,
    `<defs>${fade('a', from, to)}</defs><rect width="${width}" height="34" rx="8" fill="url(#a)"/>` +
      letters(text, width / 2, 17, { size: 24, fill: '#fff', anchor: 'middle', weight: 600 }),
  )
}

/** A thing without a ground, for use inside a line. */
const icon = ([what = '']: string[]): string => svg(64, 64, thing(what, 32, 32, 64))

const forms: Record<string, (texts: string[], seed: string) => string> = {
  logo,
  poster: drawPoster,
  entry,
  icon,
  mark,
  avatar,
  tag,
}

export function drawPicture(kind: string, seed: string): string {
  // "logo:湖畔:dumpling" calls logo with the two texts. "red-apple" has no colon and matches no
  // form, so the whole kind goes to goodsPicture. A form named like a thing would hide that thing.
  const [form, ...texts] = kind.split(':') as [string, ...string[]]
  return forms[form]?.(texts, seed) ?? goodsPicture(kind.split('+'), seed)
}

/** The deployment's static pictures, by their path. */
export function drawStatic(path: string): string {
  return drawPicture(path, '')
}
