import type { Component } from 'vue'
import type { PagePath } from '../base/pageList'
import type { Query } from './address'

/**
 * What each page takes and tells. An area declares its own pages in its `pages.ts`:
 *
 *   declare module '../../engine/declared' {
 *     interface Pages {
 *       'the/path': { query: { id: Id }; tells: { chosen: Address } }
 *       'a/plain/page': {}
 *     }
 *   }
 */
export interface Pages {}

type Load = () => Promise<{ default: Component }>

/** An area's pages and their components; with props where one component serves several paths. */
export type PageTable = {
  [P in keyof Pages & PagePath]?: Load | [load: Load, props: Record<string, unknown>]
}

type Nothing = Record<string, never>

/** What an opener hands over; anything for a component that stands in any page. */
export type QueryOf<P> = P extends keyof Pages ? (Pages[P] extends { query: infer Q } ? Q : Nothing) : Query

export type TellsOf<P> = P extends keyof Pages
  ? Pages[P] extends { tells: infer T }
    ? T
    : {}
  : // eslint-disable-next-line @typescript-eslint/no-explicit-any -- each listener names the type of its own result
    Record<string, any>

/** `closed` is heard when the page has gone without telling anything. */
type ListenersOf<P> = { [Name in keyof TellsOf<P>]?: (result: TellsOf<P>[Name]) => unknown } & {
  closed?: () => unknown
}

/** The query may be left out where the page needs none of its fields. */
export type Opening<P> =
  {} extends QueryOf<P>
    ? [query?: QueryOf<P>, listeners?: ListenersOf<P>]
    : [query: QueryOf<P>, listeners?: ListenersOf<P>]

type KeysOf<Q> = Q extends unknown ? keyof Q : never
type ValueOf<Q, Key> = Q extends unknown ? (Key extends keyof Q ? Q[Key] : never) : never
type AsText<Value> = Value extends number ? (number extends Value ? string : `${Value}`) : NonNullable<Value>

/** A query as its page gets it: numbers are texts, and a link may have left anything out. */
export type Arrived<Q> = { readonly [Key in KeysOf<Q>]?: AsText<ValueOf<Q, Key>> }
