import type { Id } from '../../base/types'
import type { PageTable } from '../../engine/declared'

/** Opens the result of a paid order. */
interface ScanPayResultData {
  txn_seqno: string
  shopName?: string
}

/** An order that waits for the merchant's scan. */
interface UncancelledOrders {
  order_sn: string
  shop_name?: string
}

/** `q` is the whole text of a scanned code. */
type Scanned = { query: { q?: string } }

declare module '../../engine/declared' {
  interface Pages {
    'pages/scan/index': {}
    'otherPages/pages/aggregate-pay/aggregate-pay': Scanned
    'otherPages/pages/aggregate-pay/aggregate-pay-complete': { query: { data: ScanPayResultData } }
    'otherPages/pages/scanPayDetail/index': {}
    'otherPages/pages/scanPayDetail/detail': { query: { id: Id } }
    'page_other/pages/verification/index': { query: { data: UncancelledOrders } }
    'page_other/pages/verification/alreadyVerification': { query: { order_sn: string; storeName?: string } }
    'otherPages/pages/flCard/add': Scanned
    'otherPages/pages/flCard/complete': { query: { data: { sn: string; balance: string } } }
    /** `msg`: 1 it failed, 2 the card is used, 3 refused for the reason in `dataMsg`. */
    'otherPages/pages/flCard/fail': { query: { msg: 1 | 2 | 3; dataMsg?: string } }
  }
}

export default {
  'pages/scan/index': () => import('./ScanPage.vue'),
  'otherPages/pages/aggregate-pay/aggregate-pay': () => import('./cashier/CashierPage.vue'),
  'otherPages/pages/aggregate-pay/aggregate-pay-complete': () => import('./cashier/PaidPage.vue'),
  'otherPages/pages/scanPayDetail/index': () => import('./bills/BillsPage.vue'),
  'otherPages/pages/scanPayDetail/detail': () => import('./bills/BillPage.vue'),
  'page_other/pages/verification/index': () => import('./write-off/CodePage.vue'),
  'page_other/pages/verification/alreadyVerification': () => import('./write-off/WrittenOffPage.vue'),
  'otherPages/pages/flCard/add': () => import('./welfare/TopUpPage.vue'),
  'otherPages/pages/flCard/complete': () => import('./welfare/ToppedUpPage.vue'),
  'otherPages/pages/flCard/fail': () => import('./welfare/FailedPage.vue'),
} satisfies PageTable
