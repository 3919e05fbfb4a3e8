import type { Id } from '../../base/types'
import type { KefuData } from '../../domain/service/service'
import type { PageTable } from '../../engine/declared'

declare module '../../engine/declared' {
  interface Pages {
    'otherPages/pages/message/index': {}
    'otherPages/pages/message/system': { query: { msgType?: string } }
    'otherPages/pages/message/order': {}
    'otherPages/pages/message/vip': {}
    'otherPages/pages/chat/transfer_kefu': { query: { data?: KefuData } }
    'otherPages/pages/chat/index': { query: { shopId?: Id } }
    'packagePageC/pages/kefu/index': { query: { kefu_id: Id; shop_id: Id; user_id: Id } }
  }
}

export default {
  'otherPages/pages/message/index': () => import('./CentrePage.vue'),
  'otherPages/pages/message/system': () => import('./NoticesPage.vue'),
  'otherPages/pages/message/order': [() => import('./NoticesPage.vue'), { plain: true }],
  'otherPages/pages/message/vip': () => import('./NoNotices.vue'),
  'otherPages/pages/chat/transfer_kefu': () => import('./ChatPage.vue'),
  'otherPages/pages/chat/index': () => import('./MiniChatPage.vue'),
  'packagePageC/pages/kefu/index': () => import('./LinkedChatPage.vue'),
} satisfies PageTable
