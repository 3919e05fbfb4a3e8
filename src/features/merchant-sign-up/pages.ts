import type { PageTable } from '../../engine/declared'

declare module '../../engine/declared' {
  interface Pages {
    'page_other/pages/tenants/guidePage': {}
    /** Without a number, the user's own signs up. Whether another was proved is for the platform to check. */
    'page_other/pages/tenants/index': { query: { data?: { phone: string } } }
    'page_other/pages/tenants/changePhone': {}
    'page_other/pages/tenants/downTenants': { query: { url: string } }
  }
}

export default {
  'page_other/pages/tenants/guidePage': () => import('./GuidePage.vue'),
  'page_other/pages/tenants/index': () => import('./SignUpPage.vue'),
  'page_other/pages/tenants/changePhone': () => import('./ChangePhonePage.vue'),
  'page_other/pages/tenants/downTenants': () => import('./MerchantAppPage.vue'),
} satisfies PageTable
