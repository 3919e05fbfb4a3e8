import { h, type Component } from 'vue'
import type { PagePath } from '../base/pageList'

/** Components whose code is here, so that their pages draw at once. */
export const loadedPages = new Map<PagePath, Component>()

/** Fetches a page's code when it first opens, and once. Fails without a connection; asking again tries again. */
export async function loadPage(path: PagePath): Promise<Component> {
  const found = loadedPages.get(path) ?? (await find(path))
  // Whoever else has put one there meanwhile was first.
  const component = loadedPages.get(path) ?? found
  loadedPages.set(path, component)
  return component
}

async function find(path: PagePath): Promise<Component> {
  // The directory of all areas' pages would weigh on the start.
  const entry = (await import('./directory')).directory[path]
  // The compiler sees that a page is declared, not that it has a component.
  if (!entry) throw new Error(`No pages.ts has a component for ${path}`)
  const [load, props] = Array.isArray(entry) ? entry : [entry]
  const component = (await load()).default
  return props ? () => h(component, props) : component
}
