/* The books count in whole fen and in Unix seconds; the wire has yuan texts and the server's time texts. */

export const fen = (yuan: number | string): number => Math.round(Number(yuan) * 100) || 0

/** "19.90" */
export const yuanText = (amount: number): string => (amount / 100).toFixed(2)

export const sum = <T>(list: readonly T[], of: (one: T) => number): number =>
  list.reduce((total, one) => total + of(one), 0)

export const day = 86_400

export const now = (): number => Math.floor(Date.now() / 1000)

export const daysAgo = (days: number): number => now() - Math.round(days * day)

/** "2026-03-14 09:00:00" in China's time; empty for what hasn't happened. */
export const clockText = (time?: number): string =>
  time ? new Date((time + 8 * 3600) * 1000).toISOString().slice(0, 19).replace('T', ' ') : ''

/** A number such as orders and bills carry: the moment, then the record's id. */
export const serial = (id: number, time = now()): string => clockText(time).replace(/\D/g, '') + String(id).slice(-4)
