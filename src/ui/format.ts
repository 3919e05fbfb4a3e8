/*
 * How numbers, dates and amounts are written. Times are Unix times in seconds, shown in the phone's time zone.
 */

const two = (n: number) => String(n).padStart(2, '0')

export const nowInSeconds = (): number => Date.now() / 1000

const partsOf = (seconds: number) => {
  const date = new Date(seconds * 1000)
  return {
    year: date.getFullYear(),
    month: date.getMonth() + 1,
    day: date.getDate(),
    hour: date.getHours(),
    minutes: date.getMinutes(),
    seconds: date.getSeconds(),
  }
}

/** "2024年1月1日 08:00:00", and nothing for a time that nobody knows; or its parts. */
export function getDate(seconds: number, asObject: true): ReturnType<typeof partsOf>
export function getDate(seconds: number, asObject?: false): string
export function getDate(seconds: number, asObject = false) {
  const parts = partsOf(seconds)
  if (asObject) return parts
  const { year, month, day, hour, minutes } = parts
  return !seconds ? '' : `${year}年${month}月${day}日 ${two(hour)}:${two(minutes)}:${two(parts.seconds)}`
}

/** A time by a pattern such as "Y-M-D h:m:s"; every part but the year has two digits. */
export function formatTime(seconds: number, pattern: string): string {
  const { year, month, day, hour, minutes, seconds: s } = partsOf(seconds)
  const parts: Record<string, number> = { Y: year, M: month, D: day, h: hour, m: minutes, s }
  return pattern.replace(/[YMDhms]/g, (letter) => two(parts[letter]!))
}

/** The time left, "01时02分05秒" or its parts; 0 once there is none. Hours go on beyond a day. */
export function countDown(seconds: number, asObject: true): { h: string; m: string; s: string } | 0
export function countDown(seconds: number, asObject?: false): string | 0
export function countDown(seconds: number, asObject = false) {
  if (!(seconds > 0)) return 0
  const h = two(Math.floor(seconds / 3600))
  const m = two(Math.floor(seconds / 60) % 60)
  const s = two(Math.floor(seconds) % 60)
  return asObject ? { h, m, s } : `${h}时${m}分${s}秒`
}

/** Rounded half up to at most so many decimals, without trailing zeros; 0 when there is nothing to round. */
export function toFixed(value: number | string | null | undefined, digits: number): string | 0 {
  const number = Number(value)
  const power = 10 ** digits
  return number ? String(Math.trunc(number * power + 0.5) / power) : 0
}

/** Sales above ten thousand in short: "2万+". */
export const getSellNum = <Count extends number | string>(count: Count): Count | string =>
  Number(count) > 10000 ? `${Math.floor(Number(count) / 10000)}万+` : count

/**
 * An amount of yuan in whole fen, so that sums are exact; 0 when there is none. One that can't be read is beyond any other:
 * it never looks as if nothing were due.
 */
export function toFen(yuan: number | string | null | undefined): number {
  const fen = Math.round(Number(yuan ?? 0) * 100)
  return Number.isNaN(fen) ? Infinity : fen
}

export const isPositive = (yuan: number | string | null | undefined): boolean => toFen(yuan) > 0

export const isKnown = (yuan: number | string | null | undefined): boolean => Number.isFinite(toFen(yuan))

/** Whole fen as yuan, "19.90", as the server writes them; "--" where they aren't known. */
export const yuan = (fen: number): string => (Number.isFinite(fen) ? (fen / 100).toFixed(2) : '--')

/** An amount as it came, or was typed, in that form. */
export const asYuan = (amount: number | string): string => yuan(toFen(amount))

/** "19.9", as outside platforms write their prices, and for words such as "差5元起送". */
export const shortYuan = (fen: number): string => yuan(fen).replace(/\.?0+$/, '')

/** A distance in whole metres, "850m", and in kilometres beyond one, "1.2km"; nothing when it isn't known. */
export function distaneCalc(distance: number | string | null | undefined, digits = 1): string {
  const metres = parseInt(String(distance))
  if (Number.isNaN(metres)) return ''
  return metres > 1000 ? `${(metres / 1000).toFixed(digits)}km` : `${metres}m`
}

/** "138****0001"; nothing for no number. */
export const maskMobile = (mobile: string): string => mobile && `${mobile.slice(0, 3)}****${mobile.slice(7)}`
