import { decodeScene } from '../../platform/invitation'

/** The query of a scanned or received address; its fragment can have one of its own. */
export function paramUrl(address: string): Record<string, string> {
  const queries = address.split('?').slice(1)
  const pairs = queries.flatMap((query) => query.split('#')[0]!.split('&')).map((pair) => pair.split('='))
  // A Base64 value ends in "=" of its own.
  return Object.fromEntries(pairs.filter(([key]) => key).map(([key, ...value]) => [key, unescape(value.join('='))]))
}

/** The fields of the scanned address that a page was opened with as `q`. */
export const readScanned = (q: unknown): Record<string, string | undefined> => paramUrl(decodeScene(q))

/** Anybody can print a code, so an id from one counts only as digits. */
export const scannedId = (text = ''): string => (/^\d+$/.test(text) ? text : '')
