/*
 * Declares and loads the ID form and the page that shows the verified identity. Both can open
 * without `data`; the form can also tell `uploaded`, a message that carries no value.
 */
import type { CertificationInfo, RealAuthData } from '../../domain/user/identity'
import type { PageTable } from '../../engine/declared'

declare module '../../engine/declared' {
  interface Pages {
    'otherPages/pages/setting/realAuthentication': { query: { data?: RealAuthData }; tells: { uploaded: undefined } }
    'otherPages/pages/setting/realAuthentication-info': { query: { data?: { certificationInfo: CertificationInfo } } }
  }
}

export default {
  'otherPages/pages/setting/realAuthentication': () => import('./RealNamePage.vue'),
  'otherPages/pages/setting/realAuthentication-info': () => import('./RealNameInfoPage.vue'),
} satisfies PageTable
