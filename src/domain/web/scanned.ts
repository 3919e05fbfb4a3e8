import { decodeScene } from '../../platform/common'
import { paramUrl } from './links'

/** The fields of the scanned address that a page was opened with as `q`. */
export const readScanned = (q: unknown): Record<string, string | undefined> => paramUrl(decodeScene(q))

/** Anybody can print a code, so an id from one counts only as digits. */
export const scannedId = (text = ''): string => (/^\d+$/.test(text) ? text : '')
