import type { Id } from '../../../base/types'
import { goodsFields } from '../../../domain/goods/product'
import { mixedGoodsFields } from '../../../domain/shop/mixedGoods'
import { read } from '../../../platform/calls'
import { id, list, maybe, num, record, text, type Clean } from '../../../platform/clean'
import { myRequest } from '../../../platform/request'
import type { PageFields } from '../../../platform/usePagedList'
import type { Fields } from '../api'

/* Announcements */

export const getAnnouncement = (city_code: string) =>
  read('home/publicAnnouncement', { city_code }, record({ id, title: text }))

export const getAnnouncementText = (id?: Id) =>
  myRequest({ url: 'home/announcementInfo', data: { id }, as: record({ public_announcement: text }), forGuests: true })

/* Merchants and goods */

export const checkShop = (city_adcode: string) =>
  read('home/checkShop', { city_adcode }, record({ is_show: maybe(num) }))

const surroundings = record({
  /** 2 the rows are categories, 1 they are merchants, any other nothing. */
  is_show: num,
  lists: list(record({ id, name: text, image: text, logo: text, is_recuperation: num })),
})
export const getSurroundings = (data: Fields) => read('home/surroundingShop', data, surroundings)

const feedRows = list(record({ ...goodsFields, ...mixedGoodsFields }))
/** The rows come bare, or under `lists`. */
const feed = (value: unknown) => (Array.isArray(value) ? feedRows : maybe(record({ lists: feedRows })))(value)
export type GoodsFeed = 'index/recommendGoods' | 'home/goodGoods' | 'home/bondedSupermarket'
export const getFeed = (url: GoodsFeed, page: PageFields) => read(url, page, feed)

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
export const getChannelTabs = () => read('out/channelType', {}, list(channelTab))
