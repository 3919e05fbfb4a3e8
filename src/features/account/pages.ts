import type { PageTable } from '../../engine/declared'

declare module '../../engine/declared' {
  interface Pages {
    'otherPages/pages/setting/index': {}
    'otherPages/pages/setting/personal': { query: { data?: { avatar: string; nickname: string } } }
    'otherPages/pages/setting/personalEdit': { query: { nickname: string }; tells: { nickname: string } }
    'otherPages/pages/setting/accountAndSafe': { query: { data?: { sn: string; mobile: string } } }
    'otherPages/pages/setting/accountAndSafeEdit': { query: { mobile: string; type: 'mobile' | 'pwd' } }
    'otherPages/pages/setting/updateMobile': {}
    'otherPages/pages/setting/updatePwd': {}
    'otherPages/pages/setting/thirdPartyLogin': {}
    'otherPages/pages/setting/cancellationApply': {}
    'otherPages/pages/setting/cancellationCheck': {}
    'otherPages/pages/setting/message': {}
    'otherPages/pages/setting/feedback': {}
    'otherPages/pages/setting/aboutUs': {}
  }
}

export default {
  'otherPages/pages/setting/index': () => import('./SettingsPage.vue'),
  'otherPages/pages/setting/personal': () => import('./ProfilePage.vue'),
  'otherPages/pages/setting/personalEdit': () => import('./NicknamePage.vue'),
  'otherPages/pages/setting/accountAndSafe': () => import('./SecurityPage.vue'),
  'otherPages/pages/setting/accountAndSafeEdit': () => import('./SecurityCheckPage.vue'),
  'otherPages/pages/setting/updateMobile': () => import('./NewMobilePage.vue'),
  'otherPages/pages/setting/updatePwd': () => import('./NewPasswordPage.vue'),
  'otherPages/pages/setting/thirdPartyLogin': () => import('./BindingsPage.vue'),
  'otherPages/pages/setting/cancellationApply': () => import('./DeletionNoticePage.vue'),
  'otherPages/pages/setting/cancellationCheck': () => import('./DeletionCheckPage.vue'),
  'otherPages/pages/setting/message': () => import('./NotificationsPage.vue'),
  'otherPages/pages/setting/feedback': () => import('./FeedbackPage.vue'),
  'otherPages/pages/setting/aboutUs': () => import('./AboutPage.vue'),
} satisfies PageTable
