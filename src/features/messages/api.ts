import { read } from '../../platform/calls'
import { id, list, num, record, text, type Clean } from '../../platform/clean'
import { myRequest } from '../../platform/request'
import type { PageFields } from '../../platform/usePagedList'

/** The kinds of notices that have a list. */
export const kindTitles = new Map([
  ['system', '系统通知'],
  ['order', '订单通知'],
  ['prepaidCard', '会员卡通知'],
])

/** `num` counts the unread ones. */
const kind = record({ type: text, img: text, title: text, content: text, num })
export const getKinds = () => read('notice/index', {}, list(kind))

const chat = record({
  shop_id: id,
  kefu_url: text,
  shop: record({ logo: text, name: text }),
  /** Of the last message: 1 text, 2 picture, 3 goods. */
  msg_type: num,
  msg: text,
  update_time: text,
  unread_num: num,
})
export type Chat = Clean<typeof chat>
export const getChatLists = () => read('notice/getChatLists', {}, list(chat))

/** Scenes are compared as they come: the number 103 isn't the text "103". */
const scene = (value: unknown) => value ?? ''

const notice = record({
  id,
  /** "0" until it is read. */
  read: text,
  title: text,
  content: text,
  create_time: text,
  /** Chooses the card's body. */
  scene: text,
  param: record({ face_value: text }),
  GoodsInfo: record({ image: text, goods_name: text }),
  /** Where it leads, and the scene that decides whether it may. */
  other: record({ scenes: scene, pages: text }),
})
export type Notice = Clean<typeof notice>

export const getNotices = (type: string, page: PageFields) =>
  read('notice/lists', { type, ...page }, record({ list: list(notice), unread_num: num }))

/** The scenes whose notices may be followed. */
export const getNoticeScene = () => myRequest({ url: 'notice/getNoticeScene', as: list(scene) })

export const getKeFuLink = (data: { kefu_id?: string; shop_id?: string; user_id?: string }) =>
  read('user/getKeFuLink', data, record({ kefu_url: text }))
