import { shallowReactive } from 'vue'
import { device } from '../../device'
import { onShown } from '../../engine/page'
import { list, text } from '../../platform/clean'

/** The app's own, the mall's, the online shops', that among a card's shops, and the good shops'. */
export type HistoryKey = 'searchList' | 'searchList1' | 'storeSearch' | 'storeSearchList' | 'qualityList'

declare module '../../device/types' {
  interface Stored extends Record<HistoryKey, string[]> {}
}

interface Options {
  /** A new word goes to the end and a known one keeps its place; otherwise the word searched last stands first. */
  appends?: boolean
  limit?: number
}

export type SearchHistory = ReturnType<typeof useSearchHistory>

/** The words searched on this phone, under a storage key that several pages may share. */
export function useSearchHistory(key: HistoryKey, { appends = false, limit }: Options = {}) {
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
