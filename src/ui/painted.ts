import { onMounted, ref, type Ref } from 'vue'

/** Answers when the screen shows what has been drawn so far. */
export const painted = (): Promise<void> => new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)))

/**
 * How many of a long list to draw: first a few, which are seen sooner, with each frame the next count, and then all,
 * before anybody scrolls.
 */
export function useFirst(count: number, ...later: number[]): Readonly<Ref<number>> {
  const drawn = ref(count)
  onMounted(async () => {
    for (const next of [...later, Infinity]) {
      await painted()
      drawn.value = next
    }
  })
  return drawn
}
