import { config } from '../../base/config'
import type { Id } from '../../base/types'
import { merchant } from '../../domain/shop/merchants'
import { read } from '../../platform/calls'
import {
  amount,
  flag,
  id,
  keyed,
  list,
  maybe,
  num,
  orZero,
  record,
  text,
  type Clean,
  type Shape,
} from '../../platform/clean'
import { myRequest } from '../../platform/request'
import { session } from '../../platform/session'

export type Fields = Record<string, unknown>

/* Built pages */

/** One element of a page that the operator has built; `name` chooses its drawer, which knows content and styles. */
export interface Widget {
  name: string
  show: boolean
  content: unknown
  /** Colours as texts, lengths in px of the page builder's canvas. */
  styles: unknown
}

const entries = list(record({}))
const dataShapes: Record<string, Shape<unknown>> = {
  // A cube's entries belong to its cells by their place, so empty ones stay.
  rubik: (value) => (Array.isArray(value) ? value.map(record({})) : []),
  seckill: record({ lists: entries }),
  tabs: list(record({ data: entries })),
}
const isOn = (value: unknown) => !['', '0', 'false'].includes(String(value ?? ''))
const isSwitch = (key: string) => /^(show|hidden|bold)_/.test(key)

/** Drawers get real lists and real switches: one widget that throws would take the whole page with it. */
function widget(value: unknown): Widget {
  const made = record({ name: text, show: isOn, content: keyed((field) => field), styles: record({}) })(value)
  const { name, content } = made
  for (const key of Object.keys(content).filter(isSwitch)) content[key] = isOn(content[key])
  content.data = (dataShapes[name] ?? entries)(content.data)
  // Its place is kept for goods that come.
  if (name === 'seckill') made.show &&= (content.data as { lists: unknown[] }).lists.length > 0
  return made
}
const builtPage = record({ common: record({ title: text }), content: list(widget) })
export type BuiltPage = Clean<typeof builtPage>

export const getPages = (data: Fields, loading = true) =>
  myRequest({
    url: 'home/getPages',
    data: {
      // Without one, where it is asked again as a guest's.
      get token() {
        return session.token
      },
      version: config.version,
      ...data,
    },
    loading,
    as: builtPage,
    forGuests: true,
  })

/** An activity that has ended has a page, but no details. */
export async function getActivityArea(id: Id, page_id: Id, adcode: string) {
  const details = { activity_area_id: id, field: 'is_recommend', sort: 'asc', page_no: 1, page_size: 10 }
  const [built, area] = await Promise.all([
    getPages({ pageType: 'prefectureDetail', page_id, id, adcode }, false),
    read('vorlix/goods/specialAreaDetails', details, record({})),
  ])
  return area.code === 1 ? built : { ...area, data: built.data }
}

/* What changes from visit to visit */

const sectionTexts = record({ main_title: text, deputy_title: text, icon: text })
/** A section's heading, as the operator has written it. */
export type SectionTexts = Clean<typeof sectionTexts>

const appInfo = record({
  grey_mode: flag,
  home_tpl: record({ periphery_shop: sectionTexts }),
  /** Store orders that still have to be used. */
  uncancelled_orders: record({ order_sn: text, shop_name: text, count: num }),
})
export const getAppInfo = () => read('index/config', {}, appInfo)

export const getUnread = () => read('notice/index', {}, list(record({ num })))

export const getMerchants = (data: Fields) =>
  read('shop/getShopList', data, maybe(record({ list: list(merchant), count: num })))

const linkedGoods = record({
  /** 1 Taobao, 2 JD, 3 Pinduoduo. */
  plat_type: num,
  item_id: id,
  /** What JD knows the link by. */
  item_url: text,
  item_pic: text,
  item_title: text,
  item_end_price: orZero(amount),
  item_price: orZero(amount),
})
export type LinkedGoods = Clean<typeof linkedGoods>
export const searchLink = (content: string) =>
  myRequest({ url: 'out/linkSearch', method: 'POST', data: { content }, as: linkedGoods })

export const reportPosition = (data: Fields) =>
  myRequest({ url: 'user/gpsPosition', method: 'POST', data, loading: false })
