import type { Id } from '../../base/types'
import type { PayPasswordMessage, ReturnCardData } from '../../domain/wallet/password'
import type { LianlianPageData } from '../../domain/wallet/webPage'
import type { PageTable } from '../../engine/declared'

declare module '../../engine/declared' {
  interface Pages {
    'otherPages/pages/setting/lianlianH5WebView': {
      query:
        { from: 'setPd' | 'resetPd' | 'pay' | 'orderPay' | 'bindCard' } | { from: 'returnCard'; data: ReturnCardData }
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

export default {} satisfies PageTable
