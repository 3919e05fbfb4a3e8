import { isGuest } from '../../engine/host'
import type { DeviceStorage, Stored } from '../types'

/** Installations in other folders of this host may belong to other servers. `headStart.ts` reads these keys, too. */
const manifest = document.querySelector<HTMLLinkElement>('link[rel=manifest]')?.href ?? location.origin
const folder = new URL('.', manifest).pathname
const rootPrefix = 'lumiq.'
const prefix = folder === '/' ? rootPrefix : `lumiq${folder}.`

/** What the browser doesn't keep lasts until the app ends, so that a full store stops nobody. */
const memory = new Map<string, string>()

/** Nothing where the user forbids it, and for a page inside another site's frame: it is a guest there. */
function browserStore(): Storage | undefined {
  if (isGuest()) return undefined
  try {
    return localStorage
  } catch {
    return undefined
  }
}

/**
 * All folders once shared the keys that are now the host's root's. One that has no keys yet takes them over where this
 * browser has its files, which prove that it was used before, and no other installation's: the sign-in may be for that
 * one's server.
 */
export async function takeOldKeys(): Promise<void> {
  const store = browserStore()
  const old = Object.keys(store ?? {}).filter((key) => key.startsWith(rootPrefix))
  if (!store || folder === '/' || old.length === 0 || storage.keys().length > 0) return
  const names = (await globalThis.caches?.keys().catch(() => undefined)) ?? []
  const releases = names.filter((name) => name.includes('/sw.js?'))
  const own = new URL('sw.js?', manifest).href
  if (!releases.length || !releases.every((name) => name.startsWith(own))) return
  for (const key of old) {
    const text = store.getItem(key)!
    store.removeItem(key)
    store.setItem(key.replace(rootPrefix, prefix), text)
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
  onOthersChange(key, step) {
    const read = () => browserStore()?.getItem(prefix + key)
    let left = read()
    const hear = (event: StorageEvent) => event.key === prefix + key && event.oldValue && browserStore() && step()
    // A page that was left sleeps, hears nothing, and comes back as it was.
    const leave = () => void (left = read())
    const comeBack = (event: PageTransitionEvent) => event.persisted && left !== read() && step()
    addEventListener('storage', hear)
    addEventListener('pagehide', leave)
    addEventListener('pageshow', comeBack)
  },
}
