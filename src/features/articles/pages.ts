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
      query: { from: 'miniProgram'; userId: Id } | { shop_id: Id; shop_admin_id: Id }
    }
    'packagePageA/pages/index/agreement/article': { query: { content_id: Id } }
    'packagePageA/pages/index/agreement/help': { query: { content_id: Id; shop_id?: Id } }
  }
}

export default {} satisfies PageTable
