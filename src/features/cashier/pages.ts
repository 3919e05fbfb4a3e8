import type { PayHandoffData, PayInfo, VoucherPayInfo } from '../../domain/pay/records'
import type { PaidOrder } from '../../domain/pay/routes'
import type { PageTable } from '../../engine/declared'

/** What another app hands to the mini program, to have an order made and paid. */
export interface OrderRequest {
  /** The ordering service, ending in "/". */
  url: string
  header: Record<string, string>
  body: Record<string, unknown>
  api_type?: string
}

declare module '../../engine/declared' {
  interface Pages {
    'packagePageA/pages/index/order/order_pay': { query: { payInfo: PayInfo } }
    // These four are opened through `domain/pay/routes.ts`.
    'packagePageA/pages/index/order/order_voucher_pay': { query: { payInfo: VoucherPayInfo } }
    'packagePageA/pages/index/order/app-wx-pay': { query: { data: PayHandoffData }; tells: { paid: PaidOrder } }
    'packagePageA/pages/index/order/app-pay-check': { query: { data: PayHandoffData } }
    'packagePageA/pages/index/pay_order/pay_success': { query: { data: PayHandoffData } }
    'packagePageA/pages/index/pay_order/pay_error': { query: { data: PayInfo } }
    'packagePageA/pages/index/pay_order/pay_wx_ticket': { query: { out_trade_no?: string } }
    'packagePageA/pages/index/pay_order/index': { query: { payInfo?: PayInfo } }
    'page_other/pages/app_order/create_order': { query: { data?: OrderRequest } }
    'page_other/pages/app_order/transfer_pay': { query: { data?: string } }
    'page_other/pages/app_order/app_check_pay': {}
  }
}

export default {
  'packagePageA/pages/index/order/order_pay': () => import('./CashierPage.vue'),
  'packagePageA/pages/index/order/order_voucher_pay': () => import('./VoucherCashierPage.vue'),
  'packagePageA/pages/index/order/app-wx-pay': () => import('./WeChatPayPage.vue'),
  'packagePageA/pages/index/order/app-pay-check': () => import('./PayCheckPage.vue'),
  'packagePageA/pages/index/pay_order/pay_success': () => import('./SuccessPage.vue'),
  'packagePageA/pages/index/pay_order/pay_error': () => import('./FailurePage.vue'),
  'packagePageA/pages/index/pay_order/pay_wx_ticket': () => import('./TicketPage.vue'),
  'packagePageA/pages/index/pay_order/index': () => import('./SamplePage.vue'),

  // The mini program's pages for other apps
  'page_other/pages/app_order/create_order': () => import('./CreateOrderPage.vue'),
  'page_other/pages/app_order/transfer_pay': () => import('./ReservedPage.vue'),
  'page_other/pages/app_order/app_check_pay': [() => import('./ReservedPage.vue'), { text: 'app支付' }],
} satisfies PageTable
