import { closeTopPopup } from '../engine/history'

/** For a row or a picture that only some pages open: `v-bind="asLink($attrs.onClick)"`. */
export const asLink = (opens: unknown) => (opens ? { role: 'link', tabindex: 0 } : undefined)

/**
 * Enter opens what says `role="link" tabindex="0"` beside its `@click`, because it holds buttons and can be none itself.
 * Escape closes what lies over the page. Answers with how to stop.
 */
export function followKeys(): () => void {
  const follow = ({ key, target, isComposing }: KeyboardEvent) => {
    if (key === 'Enter' && (target as Element).role === 'link') (target as HTMLElement).click()
    if (key === 'Escape' && !isComposing) closeTopPopup()
  }
  addEventListener('keydown', follow)
  return () => removeEventListener('keydown', follow)
}
