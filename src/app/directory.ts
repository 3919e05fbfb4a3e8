import type { PageTable } from './pages'

const areas = import.meta.glob<{ default: PageTable }>('../features/*/pages.ts', { eager: true })

export const directory: PageTable = Object.assign({}, ...Object.values(areas).map((area) => area.default))
