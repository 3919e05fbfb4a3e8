import { pageList, type PagePath } from '../base/pageList'

/** Numbers arrive as texts, yes and no as they are, and JSON records as copies, whoever opened the page. */
export type Query = Record<string, unknown>

export interface Address {
  path: PagePath
  query: Query
}

export const isPagePath = (path: string): path is PagePath => Object.hasOwn(pageList, path)

export function copyQuery(query: Query): Query {
  const copy: Query = {}
  for (const [key, value] of Object.entries(query)) {
    if (value === undefined || value === null) continue
    if (typeof value === 'object') copy[key] = JSON.parse(JSON.stringify(value))
    else copy[key] = typeof value === 'boolean' ? value : String(value)
  }
  return copy
}

/**
 * Reads an address that comes from outside the app, such as "/pages/x/y?id=3" or "#/pages/x/y?data={…}".
 * Nothing when it names no page; never throws. An `internal` page believes only the operator's.
 */
export function readAddress(address: string, byOperator = false): Address | undefined {
  const [start = '', ...rest] = address.trim().split('?')
  const path = start.replace(/^[^#]*#/, '').replace(/^\/+|\/+$/g, '')
  if (isPagePath(path)) {
    const mayFillIn = byOperator || !('internal' in pageList[path])
    return { path, query: mayFillIn ? readQuery(rest.join('?')) : {} }
  }
  if (path) console.info('No such page:', path)
  return undefined
}

/**
 * "a=1&data={…}" to a record. A raw JSON value is read to its balanced end, so that "&", "#" and "%" inside it
 * survive; every other value is decoded once.
 */
function readQuery(text: string): Query {
  const query: Query = {}
  let at = 0
  while (at < text.length) {
    const equals = text.indexOf('=', at)
    const next = text.indexOf('&', at)
    if (equals < 0 || (next >= 0 && next < equals)) {
      at = next < 0 ? text.length : next + 1
      continue
    }
    const key = decode(text.slice(at, equals))
    const raw = readRawJson(text, equals + 1)
    if (raw) {
      query[key] = raw.value
      at = raw.end + 1
    } else {
      const end = next < 0 ? text.length : next
      const value = decode(text.slice(equals + 1, end))
      // As a text it would be true.
      if (value !== 'false') query[key] = parseRecord(value)
      at = end + 1
    }
  }
  return query
}

/** An address's query for sharing it outside the app: records as JSON text. */
export function writeQuery(query: Query, escape: (text: string) => string = encodeURIComponent): string {
  const pairs = Object.entries(query).map(([key, value]) => {
    const text = typeof value === 'string' ? value : JSON.stringify(value)
    return `${escape(key)}=${escape(text)}`
  })
  return pairs.length ? `?${pairs.join('&')}` : ''
}

/** WeChat hands a mini program's page its query as it stands: only what would cut the address short is escaped. */
export const writeMiniQuery = (query: Query): string =>
  writeQuery(query, (text) => text.replace(/[&#%]/g, encodeURIComponent))

function decode(text: string): string {
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}

/** A JSON record's text becomes the record; any other text stays as it is. */
function parseRecord(text: string): unknown {
  if (!/^\s*[[{]/.test(text)) return text
  try {
    return JSON.parse(text)
  } catch {
    return text
  }
}

/**
 * The JSON value written raw at this place, and where it ends. Browsers write its quotes as "%22" and its other
 * signs encoded, so its first quote tells how to read it.
 */
function readRawJson(text: string, start: number): { value: object; end: number } | undefined {
  const first = /^[[{\s]*(?:%20)*("|%22)?/.exec(text.slice(start))
  if (!first || !/^[[{]/.test(text.slice(start))) return undefined
  const quote = first[1] ?? '"'
  let depth = 0
  let inText = false
  for (let i = start; i < text.length; i++) {
    if (text.startsWith(quote, i)) {
      inText = !inText
      i += quote.length - 1
    } else if (inText) {
      if (text[i] === '\\') i += text.startsWith(quote, i + 1) ? quote.length : 1
    } else if ('[{'.includes(text[i]!)) depth++
    else if (']}'.includes(text[i]!) && --depth === 0) {
      const json = text.slice(start, i + 1)
      const value = parseRecord(quote === '"' ? json : decodeWhatCan(json))
      return typeof value === 'object' ? { value: value as object, end: i + 1 } : undefined
    }
  }
  return undefined
}

const decodeWhatCan = (text: string) => text.replace(/(?:%[0-9a-f]{2})+/gi, decode)
