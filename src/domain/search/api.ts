import { list, text } from '../../platform/clean'
import { myRequest } from '../../platform/request'

/** What others look for, the most wanted first. */
export const getHotSearch = () => myRequest({ url: 'search/hotSearch', loading: false, as: list(text) })
