import emoji from '@iconify-json/fluent-emoji-flat/icons.json'

/* What every drawn picture is made of: things, colours, letters. */

const icons = emoji.icons as Record<string, { body: string }>

/** Things whose own colours don't suit what they stand for here; turned by degrees of hue. */
const dyes: Record<string, number> = { teapot: 145, fish: 190, 'tropical-fish': 190 }

const bodies = new Map<string, string>()

function bodyOf(name: string): string {
  const known = bodies.get(name)
  if (known) return known
  const { body } = icons[name] ?? icons['shopping-bags']!
  const dye = dyes[name]
  const dyed = dye
    ? body.replace(/#[\da-f]{6}/g, (colour) => {
        const [hue, saturation, lightness] = hsl(colour)
        return `hsl(${Math.round(hue + dye)} ${Math.round(saturation * 62)}% ${Math.round(lightness * 100)}%)`
      })
    : body
  bodies.set(name, dyed)
  return dyed
}

export const escape = (text: string): string => text.replace(/[&<>"]/g, (sign) => `&#${sign.charCodeAt(0)};`)

/** The same number for the same text; pictures choose by it. */
export function hash(text: string): number {
  let value = 7
  for (const sign of text) value = (value * 31 + sign.codePointAt(0)!) >>> 0
  return (value ^ (value >>> 15)) >>> 0
}

export const svg = (width: number, height: number, content: string): string =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}" preserveAspectRatio="xMidYMid slice">${content}</svg>`

type Spot = [x: number, y: number, size: number, turn?: number]

/** A thing with its middle at x, y. */
export const thing = (name: string, ...spot: Spot): string => things(name, [spot])

/** The same thing at several places; the first lies behind the others. */
export function things(name: string, spots: Spot[]): string {
  const id = name.replace(/\W/g, '')
  const places = spots.map(
    ([x, y, size, turn]) =>
      `<use href="#${id}" x="${x - size / 2}" y="${y - size / 2}" width="${size}" height="${size}"${turn ? ` transform="rotate(${turn} ${x} ${y})"` : ''}/>`,
  )
  return `<symbol id="${id}" viewBox="0 0 32 32">${bodyOf(name)}</symbol>${places.join('')}`
}

/** What a thing throws on the ground it stands on. */
export const shadow = (x: number, y: number, width: number, strength = 0.14): string =>
  `<ellipse cx="${x}" cy="${y}" rx="${width / 2}" ry="${width / 12}" opacity="${strength}"/>`

const families = `PingFang SC,HarmonyOS Sans SC,MiSans,Noto Sans CJK SC,Microsoft YaHei,sans-serif`

const widthOf = (text: string): number =>
  [...text].reduce((sum, sign) => sum + (sign.codePointAt(0)! > 0x2e7f ? 1 : /[A-Z%@]/.test(sign) ? 0.7 : 0.56), 0)

interface Lettering {
  size: number
  fill: string
  weight?: number
  anchor?: 'start' | 'middle' | 'end'
  /** Smaller letters are used when the text is wider. */
  max?: number
  spacing?: number
}

/** One line; `y` is the middle of the letters. */
export function letters(text: string, x: number, y: number, style: Lettering): string {
  const { fill, weight = 700, anchor = 'start', max = Infinity, spacing = 0 } = style
  const size = Math.min(style.size, max / widthOf(text))
  const space = spacing ? ` letter-spacing="${spacing}"` : ''
  return `<text x="${x}" y="${+(y + size * 0.36).toFixed(1)}" font-family="${families}" font-size="${+size.toFixed(1)}" font-weight="${weight}" fill="${fill}" text-anchor="${anchor}"${space}>${escape(text)}</text>`
}

export const lettersWidth = (text: string, size: number): number => widthOf(text) * size

function hsl(colour: string): [hue: number, saturation: number, lightness: number] {
  const [r, g, b] = [1, 3, 5].map((at) => parseInt(colour.slice(at, at + 2), 16) / 255) as [number, number, number]
  const max = Math.max(r, g, b)
  const range = max - Math.min(r, g, b)
  const lightness = max - range / 2
  if (!range) return [0, 0, lightness]
  const hue = max === r ? ((g - b) / range + 6) % 6 : max === g ? (b - r) / range + 2 : (r - g) / range + 4
  return [hue * 60, range / (1 - Math.abs(2 * lightness - 1)), lightness]
}

/** How many numbers each step of a path takes; the last of them are where it leads. */
const steps: Record<string, number> = { m: 2, l: 2, t: 2, h: 1, v: 1, s: 4, q: 4, c: 6, a: 7 }

/** The box around a path's corners, as an area: enough to tell a thing's body from its trimmings. */
function areaOf(path: string): number {
  const at = { x: 0, y: 0 }
  const xs: number[] = []
  const ys: number[] = []
  for (const [, letter = '', rest = ''] of path.matchAll(/([a-z])([^a-z]*)/gi)) {
    const kind = letter.toLowerCase()
    const from = letter === kind ? at : { x: 0, y: 0 }
    const numbers = (rest.match(/-?(\d+\.?\d*|\.\d+)/g) ?? []).map(Number)
    while (numbers.length) {
      const step = numbers.splice(0, steps[kind])
      if (kind !== 'h') at.y = from.y + step.pop()!
      if (kind !== 'v') at.x = from.x + step.pop()!
      xs.push(at.x)
      ys.push(at.y)
    }
  }
  return (Math.max(...xs) - Math.min(...xs)) * (Math.max(...ys) - Math.min(...ys))
}

const hues = new Map<string, number | undefined>()

/** The hue that a thing shows most of; none for grey ones. */
export function hueOf(name: string): number | undefined {
  if (!hues.has(name)) {
    const shares = new Map<number, number>()
    const { body } = icons[name] ?? icons['shopping-bags']!
    for (const [, colour, path] of body.matchAll(/fill="(#[\da-f]{6})" d="([^"]+)"/g)) {
      const [hue, saturation, lightness] = hsl(colour!)
      if (saturation < 0.25 || lightness > 0.93 || lightness < 0.12) continue
      const group = Math.round(hue / 24) % 15
      shares.set(group, (shares.get(group) ?? 0) + saturation * areaOf(path!))
    }
    const [most] = [...shares].sort((a, b) => b[1] - a[1])
    hues.set(name, most && (most[0] * 24 + (dyes[name] ?? 0)) % 360)
  }
  return hues.get(name)
}

/** Two stops of a fill from one corner to the other. */
export const fade = (id: string, from: string, to: string, upright = false): string =>
  `<linearGradient id="${id}" x1="0" y1="0" x2="${upright ? 0 : 1}" y2="1"><stop stop-color="${escape(from)}"/><stop offset="1" stop-color="${escape(to)}"/></linearGradient>`

/** A short word on colour, to stand before a goods' name. */
export function tag(text = '', from = '#ff7d45', to = '#ee3f2c'): string {
  const width = lettersWidth(text, 24) + 16
  return svg(
    width,
    34,
    `<defs>${fade('a', from, to)}</defs><rect width="${width}" height="34" rx="8" fill="url(#a)"/>` +
      letters(text, width / 2, 17, { size: 24, fill: '#fff', anchor: 'middle', weight: 600 }),
  )
}

export interface Tone {
  from: string
  to: string
  /** Letters on it. */
  ink: string
  accent: string
}

/** Grounds that go together; posters name one. */
export const tones = {
  tea: { from: '#f1f7e6', to: '#c6dfae', ink: '#27502f', accent: '#4c8b4a' },
  peach: { from: '#fff3ea', to: '#ffc9aa', ink: '#7a2e15', accent: '#ef6a3a' },
  sky: { from: '#eef7ff', to: '#b5d9fb', ink: '#1b446e', accent: '#2f7fd1' },
  cream: { from: '#fffaec', to: '#ffdf9b', ink: '#69400d', accent: '#ef8f22' },
  lilac: { from: '#f6f2ff', to: '#d5c8fa', ink: '#42306f', accent: '#7b5ed2' },
  mint: { from: '#ebfaf6', to: '#a9e3d6', ink: '#0e5047', accent: '#189c8a' },
  rose: { from: '#fff1f4', to: '#ffc0d0', ink: '#7d2341', accent: '#e6527c' },
  red: { from: '#ff8a5f', to: '#ee3f2c', ink: '#ffffff', accent: '#ffe7b8' },
  gold: { from: '#ffc95e', to: '#f5912a', ink: '#ffffff', accent: '#fff3d6' },
  night: { from: '#3c5190', to: '#1a2450', ink: '#ffffff', accent: '#ffd88a' },
} satisfies Record<string, Tone>

export type ToneName = keyof typeof tones
