import type { ChannelPageQuery } from '../../domain/channel/channels'
import type { PageTable } from '../../engine/declared'
import type {
  DouyinListQuery,
  DouyinSearchQuery,
  PlatformSearchQuery,
  PlatformSearchResultQuery,
  TopicPageQuery,
  References,
} from '../../domain/channel/queries'

type Home = { query: { data: ChannelPageQuery } }
type Topic = { query: { data: TopicPageQuery } }

declare module '../../engine/declared' {
  interface Pages {
    'otherPages/pages/taobao/index': Home
    'otherPages/pages/taobao/speical': Topic
    'otherPages/pages/taobao/detail': { query: References['taobao'] }
    'otherPages/pages/pdd/index': Home
    'otherPages/pages/pdd/speical': Topic
    'otherPages/pages/pdd/detail': { query: References['pdd'] }
    'otherPages/pages/jd/index': Home
    'otherPages/pages/jd/speical': Topic
    'otherPages/pages/jd/detail': { query: References['jd'] }
    'otherPages/pages/suning/index': Home
    'otherPages/pages/suning/speical': Topic
    'otherPages/pages/suning/detail': { query: References['suning'] }
    'otherPages/pages/kaola/index': Home
    'otherPages/pages/kaola/speical': Topic
    'otherPages/pages/kaola/detail': { query: References['kaola'] }
    'otherPages/pages/vip/index': Home
    'otherPages/pages/vip/speical': Topic
    'otherPages/pages/vip/detail': { query: References['vip'] }
    'otherPages/pages/mogu/index': Home
    'otherPages/pages/mogu/speical': Topic
    'otherPages/pages/mogu/detail': { query: References['mogu'] }
    'otherPages/pages/tiktok/index': Home
    'otherPages/pages/tiktok/detail': { query: References['douyin'] }
    'otherPages/pages/tiktok/rank': { query: { data: DouyinListQuery } }
    'otherPages/pages/tiktok/search': { query: { data: DouyinSearchQuery } }
    'otherPages/pages/search/search': { query: { data?: PlatformSearchQuery } }
    'otherPages/pages/search/search_res': { query: { data: PlatformSearchResultQuery }; tells: { edit: string } }
    'otherPages/pages/search/main_strategy': { query: { data: string } }
  }
}

export default {} satisfies PageTable
