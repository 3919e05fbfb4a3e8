import { shallowReactive } from 'vue'
import { device } from '../../device'
import { onShown } from '../../engine/page'
import { list, text } from '../../platform/clean'

interface Options {
  /** A new word goes to the end and a known one keeps its place; otherwise the word searched last stands first. */
  appends?: boolean
  limit?: number
}

export type SearchHistory = ReturnType<typeof useSearchHistory>

/** The words searched on this phone, under a storage key that several pages may share. */
export function useSearchHistory(key: string, { appends = false, limit }: Options = {}) {
  const read = () => list(text)(device.storage.get(key))
  const history = shallowReactive({
    words: read(),
    add(word: string) {
      history.words = [...new Set(appends ? [...read(), word] : [word, ...read()])].slice(0, limit)
      device.storage.set(key, history.words)
    },
    clear() {
      history.words = []
      if (appends) device.storage.set(key, [])
      else device.storage.remove(key)
    },
  })
  onShown(() => (history.words = read()))
  return history
}
