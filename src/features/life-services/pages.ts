import type { Id } from '../../base/types'
import type { Query } from '../../engine/address'
import type { PageTable } from '../../engine/declared'

declare module '../../engine/declared' {
  interface Pages {
    'otherPages/pages/investDF/index': {}
    'page_other/pages/recharge/index': {}
    'otherPages/pages/preference/to-up': {}
    /** `data` is the channel's code. */
    'otherPages/pages/kfc/kfc_index': { query: { data: string } }
    /** `key` is the partner's encrypted payment record, in hexadecimal. */
    'pages/payment/index': { query: { key: string } }
    'pages/payment/pay_success': { query: { url: string } }
    'otherPages/pages/openApplet/index': {
      query: { data?: { channel_name: string; channel_code: string }; scene?: string; codeType?: string }
    }
    'otherPages/pages/meituan/meituan': {}
    'otherPages/pages/blank/blank': { query: { shop_id: Id; shop_type?: Id } }
    // For trying things out: they take anything, and tests put components of their own in their place.
    'otherPages/pages/testUrl/webViewUrl': { query: Query; tells: Record<string, unknown> }
    'otherPages/pages/testUrl/MiniProgram': { query: Query }
  }
}

export default {
  'otherPages/pages/investDF/index': () => import('./top-up/ElectricityPage.vue'),
  'page_other/pages/recharge/index': () => import('./top-up/PhoneBillPage.vue'),

  'otherPages/pages/preference/to-up': () => import('./membership/MembershipsPage.vue'),
  'otherPages/pages/kfc/kfc_index': () => import('./membership/PartnerShopPage.vue'),
  'pages/payment/index': () => import('./membership/PartnerPayPage.vue'),
  'pages/payment/pay_success': () => import('./membership/PartnerResultPage.vue'),

  'otherPages/pages/openApplet/index': () => import('./partners/CampaignPage.vue'),
  'otherPages/pages/meituan/meituan': () => import('./partners/MeituanPage.vue'),
  'otherPages/pages/blank/blank': () => import('./partners/ShopLinkPage.vue'),
  'otherPages/pages/testUrl/webViewUrl': () => import('./partners/EmptyPage.vue'),
  'otherPages/pages/testUrl/MiniProgram': () => import('./partners/ProgramTestPage.vue'),
} satisfies PageTable
