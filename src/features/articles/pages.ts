/*
 * Declares the query that each article page takes and the component that draws it. The
 * declarations merge into the engine's `Pages`, next to those of other features. Where two
 * addresses share a component, fixed values in the table tell it which one it serves.
 */
import type { Id } from '../../base/types'
import type { PageTable } from '../../engine/declared'

declare module '../../engine/declared' {
  interface Pages {
    'otherPages/pages/help/index': {}
    'otherPages/pages/help/detail': { query: { id: Id } }
    'otherPages/pages/message/message_detail': { query: { id: Id } }
    /** `content` is the article's id. */
    'otherPages/pages/setting/aboutUsArticle': { query: { data: { title: string; content: Id } } }
    'otherPages/pages/accountArticle/index': {
      /**
       * Either a user coming from the mini program or an administrator of a shop, each with the
       * ids needed to ask for their code.
       */
      query: { from: 'miniProgram'; userId: Id } | { shop_id: Id; shop_admin_id: Id }
    }
    'packagePageA/pages/index/agreement/article': { query: { content_id: Id } }
    'packagePageA/pages/index/agreement/help': { query: { content_id: Id; shop_id?: Id } }
  }
}

/**
 * An entry is a loader, or a pair of a loader and fixed values: `kind` separates help from
 * notices, `numbered` marks the agreement page opened through `help`.
 */
export default {
  'otherPages/pages/help/index': () => import('./HelpPage.vue'),
  'otherPages/pages/help/detail': [() => import('./ArticlePage.vue'), { kind: 'help' }],
  'otherPages/pages/message/message_detail': [() => import('./ArticlePage.vue'), { kind: 'notice' }],
  'otherPages/pages/setting/aboutUsArticle': () => import('./AboutArticlePage.vue'),
  'otherPages/pages/accountArticle/index': () => import('./OfficialAccountPage.vue'),
  'packagePageA/pages/index/agreement/article': () => import('./AgreementPage.vue'),
  'packagePageA/pages/index/agreement/help': [() => import('./AgreementPage.vue'), { numbered: true }],
} satisfies PageTable
