import type { Id } from '../../base/types'
import type { Bill, PayPasswordMessage, ReturnCardData } from '../../domain/wallet/password'
import type { LianlianPageData } from '../../domain/wallet/webPage'
import type { PageTable } from '../../engine/declared'

declare module '../../engine/declared' {
  interface Pages {
    'otherPages/pages/setting/lianlianH5WebView': {
      query:
        | { from: 'setPd' | 'resetPd' | 'bindCard' }
        | { from: 'pay' | 'orderPay'; bill?: Bill }
        | { from: 'returnCard'; data: ReturnCardData }
      tells: { password: PayPasswordMessage }
    }
    'otherPages/pages/setting/vip-setting': {}

    'otherPages/pages/lianlian/pd': { query: { data: LianlianPageData } }
    'otherPages/pages/lianlian/payPd': { query: { data: LianlianPageData }; tells: { password: PayPasswordMessage } }
    'otherPages/pages/lianlian/pd-check': { query: { data: LianlianPageData } }
    'otherPages/pages/setting/vip-setting-check': { query: { data: { token?: string; client?: Id; mobile?: string } } }
    'otherPages/pages/lianlian/temp': { query: { msg?: string } }
  }
}

export default {
  'otherPages/pages/setting/lianlianH5WebView': () => import('./WalletHostPage.vue'),
  'otherPages/pages/setting/vip-setting': () => import('./CardSettingsPage.vue'),

  // The web build's pages
  'otherPages/pages/lianlian/pd': () => import('./SetPasswordPage.vue'),
  'otherPages/pages/lianlian/payPd': () => import('./PayPasswordPage.vue'),
  'otherPages/pages/lianlian/pd-check': () => import('./ForgottenPasswordPage.vue'),
  'otherPages/pages/setting/vip-setting-check': () => import('./SmsCheckPage.vue'),
  'otherPages/pages/lianlian/temp': () => import('./DonePage.vue'),
} satisfies PageTable
