import { readByPost } from '../../platform/calls'
import { id, keyed, list, maybe, record, text, type Clean } from '../../platform/clean'

const category = record({ id, name: text, image: text })
export type Category = Clean<typeof category>

/** One way to shop, with its categories. */
const group = record({ channel_name: text, channel_icon: text, channel_code: text, cates: list(category) })

const cates = record({
  o2o: group,
  travel: group,
  qmtz: maybe(group),
  /** The outside platforms and services. */
  channel: keyed(group),
})

export const getCates = (city_adcode: string) => readByPost('out/cates', { city_adcode }, cates)
