import type { PageTable } from '../../engine/declared'
import type { CodeEntryData, YzInfo } from './records'

declare module '../../engine/declared' {
  interface Pages {
    'otherPages/pages/login/index': {}
    'otherPages/pages/login/messageInput': { query: { data: CodeEntryData } }
    'otherPages/pages/login/yzCode': { query: { data: YzInfo } }
    'otherPages/pages/login/miniLogin': {}
    'packagePageC/pages/bindMobile/index': {}
    'pages/H5/H5Auth': { query: { scene?: string } }
    'otherPages/pages/login/H5Login': { query: { code?: string; scene?: string } }
    'otherPages/pages/login/appCFn': { query: { auth_code?: string } }
    'pages/H5/user_download': {}
    'pages/H5/shop_download': {}
  }
}

export default {
  'otherPages/pages/login/index': () => import('./SignInPage.vue'),
  'otherPages/pages/login/messageInput': () => import('./CodeEntryPage.vue'),
  'otherPages/pages/login/yzCode': () => import('./BindAccountPage.vue'),
  'otherPages/pages/login/miniLogin': [() => import('./EntrancePage.vue'), { to: 'otherPages/pages/login/index' }],
  'packagePageC/pages/bindMobile/index': () => import('./BindMobilePage.vue'),

  // The web build's landing pages
  'pages/H5/H5Auth': [() => import('./EntrancePage.vue'), { to: 'otherPages/pages/login/H5Login' }],
  'otherPages/pages/login/H5Login': () => import('./WebSignInPage.vue'),
  'otherPages/pages/login/appCFn': () => import('./AlipayReturnPage.vue'),
  'pages/H5/user_download': [() => import('./DownloadPage.vue'), { type: 'user' }],
  'pages/H5/shop_download': [() => import('./DownloadPage.vue'), { type: 'shop' }],
} satisfies PageTable
