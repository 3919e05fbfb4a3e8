import { navigateTo } from '../../engine/stack'
import { id, num, record, text, type Clean } from '../../platform/clean'
import { onShownSignedIn } from '../../platform/shownSignedIn'
import { usePagedList } from '../../platform/usePagedList'
import type { PagedList } from '../../ui/loads'
import { getTitles, type Title } from './api'
import { plainInvoice } from './kinds'

export const personal = 0
export const enterprise = 1

/** A title as the forms hold it, and as it travels between them. */
export const titleEntries = record({
  ttId: id,
  ttType: num,
  title: text,
  taxNum: text,
  bankType: text,
  bankNum: text,
  enterpriseAdd: text,
  enterprisePhone: text,
  isDefault: num,
})
export type TitleEntries = Clean<typeof titleEntries>

export type TitleEdit = { type: 'add' } | ({ type: 'edit'; invoicetypeId?: string } & TitleEntries)

/** What an enterprise may add to its name and tax number. */
export const optionalEntries = {
  bankType: '开户银行',
  bankNum: '银行账号',
  enterpriseAdd: '企业地址',
  enterprisePhone: '企业电话',
} as const

export const entriesOf = (title: Title): TitleEntries => ({
  ttId: title.id,
  ttType: title.headertype === enterprise ? enterprise : personal,
  title: title.header,
  taxNum: title.taxid,
  bankType: title.bankname,
  bankNum: title.banknumber,
  enterpriseAdd: title.address,
  enterprisePhone: title.phone,
  isDefault: title.is_default,
})

/** Without a title, a new one is added. */
export function openTitleEditor(titles: PagedList<Title>, title?: Title): void {
  const data: TitleEdit = title
    ? { type: 'edit', ...entriesOf(title), invoicetypeId: plainInvoice.id }
    : { type: 'add' }
  navigateTo('page_other/pages/receipt/applyFor_invoice/add_title', { data }, { changed: titles.refresh })
}

/** The saved titles, read anew whenever the page shows: the editor may have been on top of it. */
export function useTitles() {
  const titles = usePagedList(getTitles, { later: true, aside: true })
  onShownSignedIn(titles.refresh)
  return titles
}
