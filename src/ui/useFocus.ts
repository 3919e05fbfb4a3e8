import { onBeforeUnmount, onMounted, type ShallowRef } from 'vue'

/** What opens over a page has the focus until it closes. A field doesn't get it back: the phone's keyboard would rise. */
export function useFocus(element: Readonly<ShallowRef<HTMLElement | null>>): void {
  const before = document.activeElement
  onMounted(() => element.value?.focus({ preventScroll: true }))
  onBeforeUnmount(() => {
    if (before instanceof HTMLElement && !before.matches('input, textarea')) before.focus({ preventScroll: true })
  })
}
