import { reactive, ref } from 'vue'

/** What a step answers that must not run again: its page stays busy until it is left. */
export const forGood = Symbol('done for good')

/**
 * For a tap that creates or pays something: `once` runs a step and ignores further taps until it is answered, refused
 * or cut off; after `forGood`, all of them. With `rest`, taps are ignored for so many ms more.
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
      const release = () => (busy.value = done === forGood)
      if (rest) setTimeout(release, rest)
      else release()
    }
  }
  return { busy, once }
}

/** For a list whose rows have a button each: `once` guards every row by itself. */
export function useBusyRows() {
  const busy = reactive(new Set<string>())
  async function once(id: string, step: () => Promise<unknown>): Promise<void> {
    if (busy.has(id)) return
    busy.add(id)
    try {
      await step()
    } finally {
      busy.delete(id)
    }
  }
  return { isBusy: (id: string) => busy.has(id), once }
}
