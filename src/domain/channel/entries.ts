import { read, readByPost } from '../../platform/calls'
import { flag, id, list, num, record, text, type Clean, type Shape } from '../../platform/clean'

/*
 * What the operator has set up for the outside platforms: their list, and each one's home.
 */

const own = { channel_code: text, channel_name: text, channel_icon: text, bg_color: text, channel_type: text }

const platformEntry = record(own)
export type PlatformEntry = Clean<typeof platformEntry>

export const getPlatformEntries = () => read('out/channel', { type: 1 }, list(platformEntry))

/** A banner, an entry of the grid or a window. */
const column = record({
  id,
  image: text,
  /** The banner of the page that it opens. */
  image2: text,
  title: text,
  bg_color: text,
  gtype: num,
  link: record({ url: text, name: text, parma: record({}) as Shape<Record<string, unknown>> }),
})
export type ChannelColumn = Clean<typeof column>

/** Sent as a list, or as an object with the columns as its values. */
const columns: Shape<ChannelColumn[]> = (value) => list(column)(typeof value === 'object' && Object.values(value ?? []))

const layout = record({
  ...own,
  set: record({ top_bg_img: text, swipe: flag, gride: flag, window: flag, wind_type: num }),
  adv: record({ swipe: columns, gride: columns, window: columns, channel: columns }),
})
export type ChannelLayout = Clean<typeof layout>

export const getChannelLayout = (code: string) => readByPost('out/index', { code }, layout)
