import { onBeforeUnmount, onMounted, ref, useTemplateRef } from 'vue'

/** Whether the page has scrolled past the element with this `ref`, which lies at its top. */
export function useScrolled(name: string) {
  const scrolled = ref(false)
  const start = useTemplateRef<Element>(name)
  const watcher = new IntersectionObserver((entries) => {
    const { isIntersecting, boundingClientRect } = entries.at(-1)!
    // A page that is sliding in or covered is out of sight too.
    scrolled.value = !isIntersecting && boundingClientRect.top < 0
  })
  onMounted(() => watcher.observe(start.value!))
  onBeforeUnmount(() => watcher.disconnect())
  return scrolled
}
