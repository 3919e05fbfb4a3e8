import { onBeforeUnmount, onMounted, type ShallowRef } from 'vue'

/** Follows what scrolls around an element: its page, or its page of a `TabPager`. Gives that scroller. */
export function useScroll(inside: Readonly<ShallowRef<Element | null>>, follow: (scroller: Element) => unknown) {
  let scroller: Element
  const onScroll = () => follow(scroller)
  onMounted(() => {
    scroller = inside.value!.closest('.pane-scroll, .page-scroll')!
    scroller.addEventListener('scroll', onScroll, { passive: true })
  })
  onBeforeUnmount(() => scroller.removeEventListener('scroll', onScroll))
  return () => scroller
}
