import type { Id } from '../../base/types'

/** Opens the goods of a home's column. */
export interface TopicPageQuery {
  id: Id
  bg_color: string
  title: string
  topBanner: string
  /** What the platform knows the topic by. */
  parma: unknown
  /** The endpoint of its list. */
  url: string
  /** The kind of its cards. */
  gType: Id
  urlType?: string
}

/** The platform from whose home a search began. */
export interface PlatformSearchQuery {
  channel_code: string
  channel_name: string
  bg_color: string
  channel_type: Id
}

export interface PlatformSearchResultQuery extends Partial<PlatformSearchQuery> {
  searchInputVal: string
  from: string
}

export interface DouyinListQuery {
  /** 1 rank lists, 2 one-cent buys, 3 one-yuan buys. */
  type: Id
  icon: string
  img: string
}

export interface DouyinSearchQuery {
  /** 0 goods, 1 live rooms. */
  type: Id
  icon: string
}
