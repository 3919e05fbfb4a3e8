import type { Id } from '../../base/types'
import type { LianlianPageData } from '../../domain/wallet/webPage'
import type { PageTable } from '../../engine/declared'

/** A refund by its card, or by the order id of its bill. */
type RefundQuery = { query: { cardNo: string } | { id: Id } }

/** Told where the answer to a step of the refund comes after the page was left. */
type Late = { tells: { changed: undefined } }

declare module '../../engine/declared' {
  interface Pages {
    'packagePageA/pages/my/club-card/cancelCard/index': { query: { cardNo: string } } & Late
    'packagePageA/pages/my/club-card/cancelCard/welfareCard': { query: { cardNo: string } } & Late
    'packagePageA/pages/my/club-card/cancelCard/detail': RefundQuery & Late
    'packagePageA/pages/my/club-card/cancelCard/bindCard': { query: { data: LianlianPageData } }
    'packagePageA/pages/my/club-card/UnionPay-backCard/backCard-check': RefundQuery & Late
    /** `backCardType` is 1 or true for a bank card, 0 or false for Alipay. */
    'packagePageA/pages/my/club-card/UnionPay-backCard/add-bankCard': {
      query: { cardNo: string; backCardType?: 0 | 1 }
      tells: { backCardType: boolean }
    }
  }
}

const request = () => import('./RequestPage.vue')

export default {
  'packagePageA/pages/my/club-card/cancelCard/index': request,
  'packagePageA/pages/my/club-card/cancelCard/welfareCard': [request, { welfare: true }],
  'packagePageA/pages/my/club-card/cancelCard/detail': () => import('./ProgressPage.vue'),
  'packagePageA/pages/my/club-card/cancelCard/bindCard': () => import('./BindBankPage.vue'),
  'packagePageA/pages/my/club-card/UnionPay-backCard/backCard-check': () => import('./SupervisedPage.vue'),
  'packagePageA/pages/my/club-card/UnionPay-backCard/add-bankCard': () => import('./AccountPage.vue'),
} satisfies PageTable
