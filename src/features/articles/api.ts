/*
 * Reads the app's texts: help, notices, articles about the app and agreements, and the picture of
 * a follow code. Lists carry ids and titles only; the content comes with a second read by id.
 */
import type { Id } from '../../base/types'
import { read } from '../../platform/calls'
import { id, list, num, record, text } from '../../platform/clean'
import type { PageFields } from '../../platform/usePagedList'

/** `content` is HTML. */
const article = record({ title: text, content: text })

export const getHelpCategories = () => read('help/category', {}, list(record({ id, name: text })))

/**
 * `count` comes along with the rows of the one page asked for.
 */
export const getHelpList = (cid: string, page: PageFields) =>
  read('help/lists', { ...page, cid }, record({ list: list(record({ id, title: text })), count: num }))

export const getHelp = (id: Id) => read('help/detail', { id }, article)

/**
 * The answer wraps the article in `param`; unwrapping it gives callers the same form as `getHelp`.
 */
export const getNoticeDetail = (id: Id) =>
  read('notice/details', { id }, (data) => record({ param: article })(data).param)

export const getAboutInfo = (content_id: Id) => read('index/aboutInfo', { content_id }, article)

/** An agreement has a number. */
export const getContent = (data: { content_id: string; shop_id?: string }) =>
  read('index/h5View', data, record({ title: text, content: text, protocol_no: text }))

/** The code by which a shop's administrator or a user follows the official account. */
export const getShopPic = (data: { type: 'shop' | 'user'; shop_admin_id?: string; shop_id?: string }) =>
  read('shop_pic', data, record({ pic: text }))
