/*
 * Holds the server calls for a channel's categories, its guide to saving, and live rooms with
 * their goods and links. Each call pairs a path and its parameters with the shape its answer is
 * read into, and the exported types are derived from those shapes, so a changed field reaches
 * callers through the compiler.
 */
import { at, fetchAs, untilShort } from '../../domain/channel/answers'
import type { Turn } from '../../domain/channel/platform'
import type { Query } from '../../engine/address'
import { post, read, readByPost } from '../../platform/calls'
import { amount, flag, id, list, num, record, text, type Clean } from '../../platform/clean'

const category = record({ id, name: text, third_party_id: id })
export type ChannelCategory = Clean<typeof category>

export const getCategories = (code: string) => read('out/channelCate', { code }, list(category))

/** A platform's guide to saving, as HTML. */
export const getStrategy = (code: string) => read('out/channel', { code }, at('plat.content', text))

const liveRoom = record({
  buyin_id: id,
  author_pic: text,
  author_name: text,
  is_live: flag,
  fans_num: num,
  product_category: list(text),
  average_commission_rate: num,
})
export type LiveRoom = Clean<typeof liveRoom>

/**
 * The page is sent as min_id, with ten rooms asked for at a time. What the caller asks is spread
 * last, so a min_id or back in it would win.
 */
export const getLiveRooms = ({ page }: Turn, asked: Query) =>
  fetchAs('dy/live', { min_id: page, back: 10, ...asked }, list(liveRoom), untilShort)

const liveGoods = record({
  product_id: id,
  cover: text,
  title: text,
  live_room_price: amount,
  price: amount,
  is_explaining: flag,
})

export const getLiveGoods = (buyin_id: string) => readByPost('dy/liveitems', { buyin_id }, list(liveGoods))

const liveLink = record({ dy_deeplink: text, dy_zlink: text })
export type LiveLink = Clean<typeof liveLink>

export const getLiveLink = (buyin_id: string) => post('dy/promotionlive', { buyin_id }, liveLink)
