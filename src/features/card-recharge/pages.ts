import type { Id } from '../../base/types'
import type { PageTable } from '../../engine/declared'

/** The merchant by its id, or by a scanned address that names it. */
type RechargeQuery = { query: { shopId: Id; from?: 'back' | 'payOrder' } | { q: string } }

declare module '../../engine/declared' {
  interface Pages {
    'packagePageA/pages/index/invest/invest_list': RechargeQuery
    'packagePageA/pages/index/welfare/welfare_list': RechargeQuery
    'packagePageA/pages/index/invest/invest_pay_success': { query: { paid: true } }
    'packagePageA/pages/index/invest/invest_pay_error': { query: { data?: { shopId: Id } } }
  }
}

const recharge = () => import('./RechargePage.vue')

export default {
  'packagePageA/pages/index/invest/invest_list': recharge,
  'packagePageA/pages/index/welfare/welfare_list': [recharge, { welfare: true }],
  'packagePageA/pages/index/invest/invest_pay_success': () => import('./PaidPage.vue'),
  'packagePageA/pages/index/invest/invest_pay_error': () => import('./UnpaidPage.vue'),
} satisfies PageTable
