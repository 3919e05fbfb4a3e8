import type { Query } from '../../engine/address'
import type { StackPath } from '../../engine/stack'
import type { Change } from '../../platform/change'
import type { ApiResult } from '../../platform/request'
import type { Shape } from '../../platform/clean'
import type { PlatformCode } from './channels'
import type { ChannelColumn, ChannelLayout } from './entries'
import type { TopicPageQuery } from './queries'
import type { Way } from './ways'

/*
 * What the pages know of an outside platform. Each file in `platforms/` says it for one of them, and turns that
 * platform's own requests and answers into these records.
 */

export type Answer<Data> = Promise<ApiResult<Data>>

/** Goods in a list. Amounts are yuan, written as they are shown. */
export interface Card<Reference = Query> {
  image: string
  title: string
  markPrice: string
  linePrice: string
  /** The points that buying earns. */
  expectCredit: string
  /** The line at its foot; the platform's name when left out. */
  shopName?: string
  sellNum?: string
  /** What only a topic's wide card has room for. */
  notes?: string[]
  /** The query of its detail page. */
  reference: Reference
}

/** Where a list stands when its next page is asked for. */
export interface Turn {
  page: number
  /** How many rows it has so far. */
  shown: number
  /** The latest answer's, also when the list has begun anew since. */
  cursor: Record<string, string>
}

/** One page of a list. */
export interface Batch<Row = Card> {
  rows: Row[]
  last: boolean
  /** The footer says that there is no more, yet the next page is asked for. */
  looksLast?: boolean
  cursor?: Turn['cursor']
}

export type ResultOrder = 'overall' | 'sales' | 'priceUp' | 'priceDown' | 'pointsUp' | 'pointsDown'

/** A converted link, or the page at which the user must first allow it. */
export interface Conversion {
  link: string
  authorisation?: string
}

/** Goods on their detail page. */
export interface Goods {
  title: string
  pictures: string[]
  /** The small picture beside the points choice. */
  picture?: string
  /** The platform's own price, and the price after its coupon. */
  listPrice: string
  price: string
  /** What the buyer collects at the platform. */
  coupon?: string
  /** By how much it beats buying there directly; the coupon's value when left out. */
  saved?: string
  sales?: string
  shop?: { name: string; logo?: string }
  description?: { html?: string; pictures?: string[] }
  expectCredit: string
  /** When the points arrive. */
  step_desc: string
  /**
   * The cash gift that points can buy; its price is 0 where the server offers none. `add` spends them and answers with its
   * id. `key` tells it from other goods'.
   */
  gift?: { key: string; price: string; points: string; add(): Promise<Change<string>> }
  convert(cashGiftId?: string): Answer<Conversion>
}

/** Goods that were bought there. */
export interface OutsideOrder {
  /** In Unix seconds, or as the platform writes it. */
  payTime: number | string
  goods: { image?: string; title: string }[]
  price: string
}

export interface Target {
  path: StackPath
  query: Query
}

export interface Platform<Reference = Query> {
  /** As the server calls it. */
  code: PlatformCode
  name: string
  /** In texts such as "蘑菇价"; the name when left out. */
  shortName?: string
  color: string
  /** Its kind for `skipApp`. */
  kind: number
  /** How its app opens a converted link; nothing where it can't. */
  way(link: string, fallback: string): Way | undefined

  home: {
    /** Where it has tabs, what is listed for a category that it doesn't know: the first one's goods, or all. */
    categories?: {
      unknown: 'first' | 'all'
      /** The current one, chosen again, isn't listed anew. */
      keepsCurrent?: true
    }
    feed(turn: Turn, category: string): Answer<Batch<Card<Reference>>>
    /** Where a tap on a column leads. */
    column(column: ChannelColumn, layout: ChannelLayout): Target | 'live' | undefined
    /** It lists live rooms beside its goods, and searches both by itself, not with the other platforms. */
    live?: { search(layout: ChannelLayout, rooms: boolean): Target }
    backToTop?: 'feed' | 'page'
    /** The page takes its ground from the layout. */
    tinted?: true
  }

  topic?: {
    /** Where its lists are: "tb" for "tb/material". */
    api: string
    /** Nothing where the query names no list that it knows. */
    list(topic: TopicPageQuery): ((turn: Turn) => Answer<Batch<Card<Reference>>>) | undefined
    /** The cards of a topic that chooses none. */
    wide?: true
    noEmptyNotice?: true
  }

  search: {
    /** The request's fields for each order that it offers. */
    orders: Partial<Record<ResultOrder, Query>>
    firstOrder?: 'sales'
    find(turn: Turn, keyword: string, order: Query): Answer<Batch<Card<Reference>>>
    /** Where the results end in a footer; everywhere when left out. */
    footer?: 'appWide' | 'nowhere'
    noGuesses?: true
    noBackTop?: true
  }

  detail: {
    path: StackPath
    /** Nothing where the query names no goods. */
    load(query: Partial<Reference>): Answer<Goods | undefined> | undefined
    /** What is on screen during a conversion; the jump popup when left out. */
    waitsOn?: 'page' | 'sheet'
    /** Goods that can't be shown close their page after so many ms. */
    leavesAfter?: number
    strikesListPrice?: true
    /** The price beside the points choice is the platform's own, not one after a coupon. */
    noCoupons?: true
    activityNeedsPoints?: true
  }

  /** Written with `ordersOf`. */
  orders: {
    read: Shape<OutsideOrder>
    /** Opens the goods of an order again. */
    reference?(order: OutsideOrder): Reference
  }
}
