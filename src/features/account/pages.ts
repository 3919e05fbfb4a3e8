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

export default {} satisfies PageTable
