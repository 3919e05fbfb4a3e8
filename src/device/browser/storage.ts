import type { DeviceStorage } from '../types'

const prefix = 'lumiq.'

/** A page inside another site's frame keeps nothing on the device: it is a guest there. */
const guest = new Map<string, string>()
const isGuest = () => window.parent !== window && !('__vitest_browser_runner__' in window)

const store = {
  read: (key: string) => (isGuest() ? guest.get(key) : localStorage.getItem(prefix + key)) ?? undefined,
  write: (key: string, text: string) => (isGuest() ? guest.set(key, text) : localStorage.setItem(prefix + key, text)),
  drop: (key: string) => (isGuest() ? guest.delete(key) : localStorage.removeItem(prefix + key)),
}

export const storage: DeviceStorage = {
  get<T>(key: string) {
    try {
      const text = store.read(key)
      return text === undefined ? undefined : (JSON.parse(text) as T)
    } catch {
      return undefined
    }
  },
  set(key, value) {
    try {
      store.write(key, JSON.stringify(value))
      return true
    } catch {
      return false
    }
  },
  remove(...keys) {
    try {
      keys.forEach(store.drop)
    } catch {
      // Without a store there is nothing to remove.
    }
  },
}
