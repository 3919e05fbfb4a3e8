import type { DeviceStorage, Stored } from '../types'

const prefix = 'lumiq.'

/** What the browser doesn't keep lasts until the app ends, so that a full store stops nobody. */
const memory = new Map<string, string>()

/** Nothing where the user forbids it, and for a page inside another site's frame: it is a guest there. */
function browserStore(): Storage | undefined {
  if (window.parent !== window && !('__vitest_worker__' in window)) return undefined
  try {
    return localStorage
  } catch {
    return undefined
  }
}

export const storage: DeviceStorage = {
  get(key) {
    const text = memory.get(key) ?? browserStore()?.getItem(prefix + key)
    try {
      return text ? JSON.parse(text) : undefined
    } catch {
      return undefined
    }
  },
  set(key, value) {
    const text = JSON.stringify(value)
    // First, so that an older value can't come back at the next start.
    storage.remove(key)
    try {
      const store = browserStore()
      store?.setItem(prefix + key, text)
      if (store) return true
    } catch {
      // It is full.
    }
    memory.set(key, text)
    return false
  },
  remove(...keys) {
    for (const key of keys) {
      memory.delete(key)
      browserStore()?.removeItem(prefix + key)
    }
  },
  keys() {
    const ours = Object.keys(browserStore() ?? {}).filter((key) => key.startsWith(prefix))
    return [...memory.keys(), ...ours.map((key) => key.slice(prefix.length))] as (keyof Stored)[]
  },
}
