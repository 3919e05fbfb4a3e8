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

const home = () => import('./home/ChannelHomePage.vue')
const topic = () => import('./topic/TopicPage.vue')
const detail = () => import('./detail/DetailPage.vue')

export default {
  'otherPages/pages/taobao/index': [home, { code: 'taobao' }],
  'otherPages/pages/taobao/speical': [topic, { code: 'taobao' }],
  'otherPages/pages/taobao/detail': [detail, { code: 'taobao' }],
  'otherPages/pages/pdd/index': [home, { code: 'pdd' }],
  'otherPages/pages/pdd/speical': [topic, { code: 'pdd' }],
  'otherPages/pages/pdd/detail': [detail, { code: 'pdd' }],
  'otherPages/pages/jd/index': [home, { code: 'jd' }],
  'otherPages/pages/jd/speical': [topic, { code: 'jd' }],
  'otherPages/pages/jd/detail': [detail, { code: 'jd' }],
  'otherPages/pages/suning/index': [home, { code: 'suning' }],
  'otherPages/pages/suning/speical': [topic, { code: 'suning' }],
  'otherPages/pages/suning/detail': [detail, { code: 'suning' }],
  'otherPages/pages/kaola/index': [home, { code: 'kaola' }],
  'otherPages/pages/kaola/speical': [topic, { code: 'kaola' }],
  'otherPages/pages/kaola/detail': [detail, { code: 'kaola' }],
  'otherPages/pages/vip/index': [home, { code: 'vip' }],
  'otherPages/pages/vip/speical': [topic, { code: 'vip' }],
  'otherPages/pages/vip/detail': [detail, { code: 'vip' }],
  'otherPages/pages/mogu/index': [home, { code: 'mogu' }],
  'otherPages/pages/mogu/speical': [topic, { code: 'mogu' }],
  'otherPages/pages/mogu/detail': [detail, { code: 'mogu' }],

  'otherPages/pages/tiktok/index': [home, { code: 'douyin' }],
  'otherPages/pages/tiktok/detail': [detail, { code: 'douyin' }],
  'otherPages/pages/tiktok/rank': () => import('./douyin/RankPage.vue'),
  'otherPages/pages/tiktok/search': () => import('./douyin/DouyinSearchPage.vue'),

  'otherPages/pages/search/search': () => import('./SearchPage.vue'),
  'otherPages/pages/search/search_res': () => import('./ResultsPage.vue'),
  'otherPages/pages/search/main_strategy': () => import('./StrategyPage.vue'),
} satisfies PageTable
