import { computed, ref, useTemplateRef } from 'vue'

/** Ties the top bar's tabs to the parts of the page that are marked `data-tab`. */
export function useSections(hasComments: () => boolean) {
  const area = useTemplateRef<HTMLElement>('area')
  const tabBar = computed(() => (hasComments() ? ['商品', '评价', '详情'] : ['商品', '详情']))
  const current = ref(0)
  const percentage = ref(0)

  /** Where each part meets the bar, or the page ends. Measured anew each time: pictures and folds move the parts. */
  function tops(): number[] {
    const { scrollHeight, clientHeight, previousElementSibling: bar } = area.value!
    return [...area.value!.querySelectorAll<HTMLElement>('[data-tab]')].map((part) =>
      Math.max(0, Math.min(part.offsetTop - bar!.clientHeight, scrollHeight - clientHeight)),
    )
  }

  function onScroll() {
    // A gliding page still reports once after it was left.
    if (!area.value) return
    const scrollTop = Math.max(0, area.value.scrollTop)
    percentage.value = Math.min(1, Math.round(scrollTop / 3) / 100)
    current.value = scrollTop ? tops().findLastIndex((top) => top <= scrollTop + 1) : 0
  }

  const tabChange = (index: number) => area.value!.scrollTo({ top: tops()[index], behavior: 'smooth' })

  return { tabBar, current, percentage, onScroll, tabChange }
}
