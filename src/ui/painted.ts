import { onMounted, ref, type Ref } from 'vue'

/** Answers when the screen shows what has been drawn so far. */
export const painted = (): Promise<void> => new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)))

/**
 * How many of a long list to draw: first as many as the screen shows, which is seen sooner, and then all, before anybody
 * scrolls.
 */
export function useFirst(count: number): Readonly<Ref<number>> {
  const drawn = ref(count)
  onMounted(async () => {
    await painted()
    drawn.value = Infinity
  })
  return drawn
}
