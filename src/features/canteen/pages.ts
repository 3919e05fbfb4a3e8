import type { Id } from '../../base/types'
import type { PageTable } from '../../engine/declared'

declare module '../../engine/declared' {
  interface Pages {
    'packagePageB/pages/easyCard/chooseCard/index': {}
    /** `cardInfo` is an answer of `EasyCard/checkCard`. */
    'packagePageB/pages/easyCard/bindCard/index': { query: { cardInfo?: object } }
    'page_other/pages/ZF_card/bind_card': { query: { data?: { phone?: string; noticeLink?: string } } }
    'page_other/pages/ZF_card/index': { query: { EasyConfigId?: Id } }
    'page_other/pages/ZF_card/useCardNotice': { query: { EasyConfigId?: Id } }
  }
}

export default {
  'packagePageB/pages/easyCard/chooseCard/index': () => import('./CanteenCardsPage.vue'),
  'packagePageB/pages/easyCard/bindCard/index': () => import('./BindByPhonePage.vue'),
  'page_other/pages/ZF_card/bind_card': () => import('./BindBySmsPage.vue'),
  'page_other/pages/ZF_card/index': () => import('./CanteenCardPage.vue'),
  'page_other/pages/ZF_card/useCardNotice': () => import('./NoticePage.vue'),
} satisfies PageTable
