import type { ObjectDirective } from 'vue'

function tapByKey(event: KeyboardEvent): void {
  // A button inside has the key for itself.
  if (event.key === 'Enter' && event.target === event.currentTarget) (event.currentTarget as HTMLElement).click()
}

/**
 * `v-link` beside `@click`, on a row or a picture that can be no button because it holds some: the keyboard reaches and
 * opens it, too. A shared row that not every page opens says `v-link="!!$attrs.onClick"`.
 */
export const vLink: ObjectDirective<HTMLElement, boolean | void> = {
  created(element, { value = true }) {
    if (!value) return
    element.role ??= 'link'
    element.tabIndex = 0
    element.addEventListener('keydown', tapByKey)
  },
}
