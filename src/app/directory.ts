import type { PagePath } from '../base/pageList'
import type { PageTable } from '../engine/declared'

const areas = import.meta.glob<PageTable>('../features/*/pages.ts', { eager: true, import: 'default' })

/** Picked by every path of the page list, so that the compiler names one which no area has declared. */
export const directory: Required<Pick<PageTable, PagePath>> = Object.assign({}, ...Object.values(areas))
