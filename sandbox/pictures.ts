import emoji from '@iconify-json/fluent-emoji-flat/icons.json'

const icons = emoji.icons as Record<string, { body: string }>
const side = emoji.height

function hash(text: string): number {
  let value = 7
  for (const sign of text) value = (value * 31 + sign.codePointAt(0)!) >>> 0
  return value
}

/** A drawn thing on a soft ground; `kind` is the icon's name in the set. */
export function drawPicture(kind: string, seed: string): string {
  const hue = hash(kind + seed) % 360
  const icon = icons[kind]?.body ?? icons['shopping-bags']!.body
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 300 300"><rect width="300" height="300" fill="hsl(${hue} 60% 92%)"/><svg x="60" y="60" width="180" height="180" viewBox="0 0 ${side} ${side}">${icon}</svg></svg>`
}

/** The deployment's static pictures, by their path. */
export function drawStatic(path: string): string {
  return drawPicture(path, '')
}
