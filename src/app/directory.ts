import type { PagePath } from '../base/pageList'
import type { PageTable } from '../engine/declared'

const areas = import.meta.glob<{ default: PageTable }>('../features/*/pages.ts', { eager: true })

export const directory: Partial<Record<PagePath, PageTable[keyof PageTable]>> = Object.assign(
  {},
  ...Object.values(areas).map((area) => area.default),
)
