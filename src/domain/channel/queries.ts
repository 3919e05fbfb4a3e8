import type { Id } from '../../base/types'

/** "readClipboard" where the offer for a copied link opened the page. */
type From = { from?: string }

/** What opens the goods detail of each platform, as its query. */
export interface References {
  taobao: { id?: Id } & From
  pdd: { data: { goodsSign: string; searchId?: string } & From }
  jd: { data: { skuIds: Id; materialId?: string } & From }
  suning: { data: { commodityStr: string; mertCode?: Id; commCode?: Id } }
  kaola: { data: { id: Id; linkList?: string } }
  vip: { id: Id }
  mogu: { data: { url: string; itemId?: Id } }
  douyin: { itemid?: Id }
}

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
