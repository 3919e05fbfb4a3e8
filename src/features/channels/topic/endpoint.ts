import { outsidePlatforms } from '../../../domain/channel/outside'

const areas = ['out', ...outsidePlatforms.flatMap(({ topic }) => topic?.api ?? [])]

/**
 * A topic's endpoint comes with the query, which any link can make up, and is posted to with the user's token. So it
 * must be one of the outside platforms' lists, and none that spends points.
 */
export const isTopicEndpoint = (url: string): boolean =>
  /^\w+\/[\w/]+$/.test(url) &&
  areas.includes(url.split('/')[0]!) &&
  !/addcashgift|promotion/i.test(url.replaceAll('_', ''))
