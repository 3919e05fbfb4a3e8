import { navigateTo, openLink } from '../../engine/stack'
import { toast } from '../../ui/feedback'
import { dataOf, loadCode, myRequest } from '../../platform/request'

/*
 * Where taps lead that the operator has set up: on the page builder's items, and on ads.
 */

export interface WidgetLink {
  /** "custom" a web address, "shop" a page or a mini program, any other a page. */
  type?: string
  params?: { url?: string }
  /** For "shop": 1 a page, 2 a WeChat mini program. */
  link_type?: number | string
  /** A page with its query, in the app or in the mini program. */
  path?: string
  /** The server's key of the mini program. */
  index?: number | string
}

export interface Ad {
  /** 1 a page or a mini program, 2 a web address, 3 nothing. */
  link_type?: number | string
  /** The web address, or the server's key of the mini program. */
  link?: string
  /** A page with its query, in the app or in the mini program. */
  pages?: string
  system?: 'ThisSystem' | 'MnpSystem' | (string & {})
  /** A shop's own, not the operator's. */
  byShop?: true
}

/** An outside web page inside the app, headed by its site's name; by the title where the app vouches for it. */
export const openWeb = (url = '', title?: string) => navigateTo('otherPages/pages/otherweb/index', { url, title })

/** Whether an item of the page builder leads anywhere. */
export const isLinked = ({ link }: { link?: WidgetLink }): boolean =>
  Boolean(link?.type === 'custom' ? link.params?.url : link?.path || link?.index)

/** Follows an item of the page builder. */
export function handleAppStyleJump({ link }: { link?: WidgetLink }): void {
  if (!link) return
  const { type, link_type, path = '' } = link
  if (type === 'custom') openWeb(link.params?.url)
  else if (type !== 'shop' || Number(link_type) === 1) openLink(path, { byOperator: true })
  else if (Number(link_type) === 2) void miniProgramNav(path, link.index)
}

export function advBtn({ link_type, link, pages = '', system, byShop }: Ad): void {
  switch (Number(link_type)) {
    case 1:
      if (system === 'ThisSystem') openLink(pages, { byOperator: !byShop })
      else if (system === 'MnpSystem') void miniProgramNav(pages, link)
      break
    case 2:
      openWeb(link)
      break
    case 3:
      break
    default:
      toast('后台未配置跳转')
  }
}

/** Launches the WeChat mini program that the server names for a key. */
async function miniProgramNav(path: string, index?: number | string): Promise<void> {
  const program = await dataOf(myRequest<{ original_id: string }>({ url: 'ad/MnpSystem', data: { index } }))
  if (!program) return
  const { wxPay } = await loadCode(import('../pay/payApps'))
  await wxPay({ id: program.original_id, path, type: 0 })
}
