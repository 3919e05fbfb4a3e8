/** For a row or a picture that only some pages open: `v-bind="asLink($attrs.onClick)"`. */
export const asLink = (opens: unknown) => (opens ? { role: 'link', tabindex: 0 } : undefined)

/**
 * Lets the keyboard open what says `role="link" tabindex="0"` beside its `@click`, because it holds buttons and can be none
 * itself. Answers with how to stop.
 */
export function openLinksByKey(): () => void {
  const open = ({ key, target }: KeyboardEvent) => {
    if (key === 'Enter' && (target as Element).role === 'link') (target as HTMLElement).click()
  }
  addEventListener('keydown', open)
  return () => removeEventListener('keydown', open)
}
