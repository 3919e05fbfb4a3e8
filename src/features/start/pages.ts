import type { PageTable } from '../../engine/declared'

declare module '../../engine/declared' {
  interface Pages {
    'pages/index/app_auth': {}
    'packagePageC/pages/statusCodePage/stropPayPage': { query: { msg: string } }
    'pages/velmoraShop/index': {}
    'pages/index/outlets_invest_list': {}
    'page_other/pages/testPages/index': {}
    'page_other/pages/testPages/testH5': {}
  }
}

const redirect = () => import('./RedirectPage.vue')

export default {
  'pages/index/app_auth': () => import('./ConsentPage.vue'),
  'packagePageC/pages/statusCodePage/stropPayPage': () => import('./StopPage.vue'),
  'pages/velmoraShop/index': [redirect, { to: 'onlinePages/pages/velmoraShop/index' }],
  'pages/index/outlets_invest_list': [redirect, { to: 'otherPages/pages/aggregate-pay/aggregate-pay' }],
  'page_other/pages/testPages/index': () => import('./TestPage.vue'),
  'page_other/pages/testPages/testH5': () => import('./TestWebPage.vue'),
} satisfies PageTable
