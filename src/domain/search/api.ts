import { read } from '../../platform/calls'
import { list, text } from '../../platform/clean'

/** What others look for, the most wanted first. */
export const getHotSearch = () => read('search/hotSearch', {}, list(text))
