import type { PageTable } from '../../engine/declared'

declare module '../../engine/declared' {
  interface Pages {
    'page_other/pages/lottery/index': {}
    'page_other/pages/strategy/index': {}
  }
}

export default {} satisfies PageTable
