/**
 * A topic's endpoint comes with the query, which any link can make up, and is posted to with the user's token. So it
 * must be one of the outside platforms' lists, and none that spends points.
 */
export const isTopicEndpoint = (url: string): boolean =>
  /^(out|tb|pdd|jd|suning|kaola|vip|mogu)\/[\w/]+$/.test(url) && !/addcashgift|promotion/i.test(url.replaceAll('_', ''))
