import { ref, watch, type Ref } from 'vue'
import { useScroll } from '../../ui/useScroll'

type Element = Readonly<Ref<HTMLElement | null>>

/** Keeps the class marked on the left in step with the block that the page has scrolled to. */
export function useMenuScroll(nav: Element, blocks: Element) {
  const active = ref(0)
  const scroller = useScroll(blocks, follow)
  /** Where a tap has put the page: the last classes can't reach the top, and stay marked until it moves on. */
  let tappedAt: number | undefined

  /** How far each block lies below the place where the titles stick. */
  function distances(): number[] {
    const line = scroller().getBoundingClientRect().top + parseFloat(getComputedStyle(nav.value!).top)
    return [...blocks.value!.children].map((block) => block.getBoundingClientRect().top - line)
  }

  function follow() {
    if (scroller().scrollTop === tappedAt) return
    tappedAt = undefined
    active.value = Math.max(
      0,
      distances().findLastIndex((distance) => distance <= 1),
    )
  }

  function scrollTo(index: number) {
    active.value = index
    scroller().scrollTop += distances()[index]!
    tappedAt = scroller().scrollTop
  }

  watch(active, (index) => {
    const entry = nav.value!.children[index] as HTMLElement
    nav.value!.scrollTo({ top: entry.offsetTop - nav.value!.clientHeight / 2, behavior: 'smooth' })
  })

  return { active, scrollTo }
}
