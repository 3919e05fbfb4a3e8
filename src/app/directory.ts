import type { PagePath } from '../base/pageList'
import type { PageTable } from '../engine/declared'

const areas = import.meta.glob<PageTable>('../features/*/pages.ts', { eager: true, import: 'default' })

/** Indexed by every path of the page list, so that one which no area has declared doesn't compile. */
export const directory: { [P in PagePath]: NonNullable<PageTable[P]> } = Object.assign({}, ...Object.values(areas))
