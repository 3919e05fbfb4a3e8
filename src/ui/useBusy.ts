import { ref } from 'vue'

/**
 * For a tap that creates or pays something: `once` runs a step and ignores further taps until it is answered, refused
 * or cut off. A step that answers `true` is done for good and keeps the page busy until it is left. With `rest`,
 * taps are ignored for so many ms more.
 */
export function useBusy({ rest = 0 } = {}) {
  const busy = ref(false)
  async function once(step: () => Promise<unknown>): Promise<void> {
    if (busy.value) return
    busy.value = true
    let done: unknown
    try {
      done = await step()
    } finally {
      const release = () => (busy.value = done === true)
      if (rest) setTimeout(release, rest)
      else release()
    }
  }
  return { busy, once }
}
