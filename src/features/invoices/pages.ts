import type { Id } from '../../base/types'
import type { PageTable } from '../../engine/declared'
import type { Application, OrderChoice } from './application'
import type { TitleEdit } from './titles'

declare module '../../engine/declared' {
  interface Pages {
    'page_other/pages/receipt/applyFor_invoice/invoice_center': {}
    /** `index` is a place in `orderKinds`. */
    'page_other/pages/receipt/applyFor_invoice/billing': { query: { index?: number } }
    'page_other/pages/receipt/applyFor_invoice/index': { query: { objData: OrderChoice } }
    'page_other/pages/receipt/applyFor_invoice/receipt_sure': { query: { data: Application } }
    'page_other/pages/receipt/applyFor_invoice/add_title': {
      query: { data: TitleEdit }
      tells: { changed: undefined }
    }
    'page_other/pages/receipt/applyFor_invoice/invoice_recordList': {}
    'page_other/pages/receipt/applyFor_invoice/applyfor_status': { query: { invoiceId: Id } }
    'page_other/pages/receipt/applyFor_invoice/related_order': { query: { id: Id } }
  }
}

export default {
  'page_other/pages/receipt/applyFor_invoice/invoice_center': () => import('./CentrePage.vue'),
  'page_other/pages/receipt/applyFor_invoice/billing': () => import('./OrderChoicePage.vue'),
  'page_other/pages/receipt/applyFor_invoice/index': () => import('./ApplyPage.vue'),
  'page_other/pages/receipt/applyFor_invoice/receipt_sure': () => import('./ConfirmPage.vue'),
  'page_other/pages/receipt/applyFor_invoice/add_title': () => import('./TitlePage.vue'),
  'page_other/pages/receipt/applyFor_invoice/invoice_recordList': () => import('./RecordsPage.vue'),
  'page_other/pages/receipt/applyFor_invoice/applyfor_status': () => import('./RecordPage.vue'),
  'page_other/pages/receipt/applyFor_invoice/related_order': () => import('./CoveredOrdersPage.vue'),
} satisfies PageTable
