import type { Id } from '../../base/types'
import { id, list, num, record, text } from '../../platform/clean'
import { myRequest } from '../../platform/request'
import type { PageFields } from '../../platform/usePagedList'

/** `content` is HTML. */
const article = record({ title: text, content: text })

export const getHelpCategories = () =>
  myRequest({ url: 'help/category', loading: false, as: list(record({ id, name: text })) })

export const getHelpList = (cid: string, page: PageFields) =>
  myRequest({
    url: 'help/lists',
    data: { ...page, cid },
    loading: false,
    as: record({ list: list(record({ id, title: text })), count: num }),
  })

export const getHelp = (id: Id) => myRequest({ url: 'help/detail', data: { id }, loading: false, as: article })

export const getNoticeDetail = (id: Id) =>
  myRequest({
    url: 'notice/details',
    data: { id },
    loading: false,
    as: (data) => record({ param: article })(data).param,
  })

export const getAboutInfo = (content_id: Id) =>
  myRequest({ url: 'index/aboutInfo', data: { content_id }, loading: false, as: article })

/** An agreement has a number. */
export const getContent = (data: { content_id: string; shop_id?: string }) =>
  myRequest({
    url: 'index/h5View',
    data,
    loading: false,
    as: record({ title: text, content: text, protocol_no: text }),
  })

/** The code by which a shop's administrator or a user follows the official account. */
export const getShopPic = (data: { type: 'shop' | 'user'; shop_admin_id?: string; shop_id?: string }) =>
  myRequest({ url: 'shop_pic', data, loading: false, as: record({ pic: text }) })
