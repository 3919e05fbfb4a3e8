import type { Id } from '../../../base/types'
import { goodsFields } from '../../../domain/goods/product'
import { mixedGoodsFields } from '../../../domain/shop/mixedGoods'
import { id, list, maybe, num, record, text, type Clean } from '../../../platform/clean'
import { myRequest } from '../../../platform/request'
import type { PageFields } from '../../../platform/usePagedList'
import { quietly, type Fields } from '../api'

/* Announcements */

export const getAnnouncement = (city_code: string) =>
  quietly('home/publicAnnouncement', record({ id, title: text }), { city_code })

export const getAnnouncementText = (id?: Id) =>
  myRequest({ url: 'home/announcementInfo', data: { id }, as: record({ public_announcement: text }) })

/* Merchants and goods */

export const checkShop = (city_adcode: string) =>
  quietly('home/checkShop', record({ is_show: maybe(num) }), { city_adcode })

const surroundings = record({
  /** 2 the rows are categories, 1 they are merchants, any other nothing. */
  is_show: num,
  lists: list(record({ id, name: text, image: text, logo: text, is_recuperation: num })),
})
export const getSurroundings = (data: Fields) => quietly('home/surroundingShop', surroundings, data)

const feedRows = list(record({ ...goodsFields, ...mixedGoodsFields }))
/** The rows come bare, or under `lists`. */
const feed = (value: unknown) => (Array.isArray(value) ? feedRows : maybe(record({ lists: feedRows })))(value)
export type GoodsFeed = 'index/recommendGoods' | 'home/goodGoods' | 'home/bondedSupermarket'
export const getFeed = (url: GoodsFeed, page: PageFields) => quietly(url, feed, page)

/* Outside platforms */

const channelEntry = record({
  id,
  channel_name: text,
  channel_code: text,
  channel_icon: text,
  /** A badge in the corner. */
  channel_icon2: text,
  name_desc: text,
  /** The outside service behind the channel. */
  apiserver: text,
  /** A page with its query; it decides alone where a tap leads. */
  links: text,
  /** 6 catering vouchers. */
  channel_type: num,
})
export type ChannelEntry = Clean<typeof channelEntry>
const channelTab = record({ tit: text, data: list(channelEntry) })
export type ChannelTab = Clean<typeof channelTab>
export const getChannelTabs = () => quietly('out/channelType', list(channelTab))
