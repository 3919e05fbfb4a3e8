import type { Shape } from './clean'
import { myRequest } from './request'

/* The commonest requests in short. Any other is written out with `myRequest`. */

/** Asks for what a page waits for in its own place, so without the loading sign. */
export const read = <T>(url: string, data: object, as: Shape<T>) =>
  myRequest({ url, data: { ...data }, as, loading: false, forGuests: true })

/** The same, where the server wants a POST. */
export const readByPost = <T>(url: string, data: object, as: Shape<T>) =>
  myRequest({ url, method: 'POST', data: { ...data }, as, loading: false, forGuests: true })

/** A question that the user waits for under the loading sign. */
export const post = <T>(url: string, data?: object, as?: Shape<T>) =>
  myRequest({ url, method: 'POST', data: { ...data }, as })
