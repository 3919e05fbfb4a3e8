/*
 * Lets the app start without a network. The page and its settings are asked for every time, and come from the phone only
 * when no answer does; a file in assets/ never changes. `src/app/services.ts` registers this script for each release.
 */

const folder = new URL('./', location.href).href
/** The address names the release, which has a cache of its own. Other apps may share the origin. */
const release = location.href
const isOlder = (name) => name !== release && name.startsWith(location.origin + location.pathname)

addEventListener('install', (event) => event.waitUntil(keepStart()))
addEventListener('activate', (event) => event.waitUntil(takeOver()))

/** All that a start needs, or nothing. */
async function keepStart() {
  const cache = await caches.open(release)
  const page = await fetch(folder, { cache: 'no-cache' })
  const files = (await page.clone().text()).match(/assets\/[\w.-]+/g)
  await cache.addAll(['settings.js', ...files])
  await cache.put(folder, page)
  await skipWaiting()
}

async function takeOver() {
  for (const name of await caches.keys()) if (isOlder(name)) await caches.delete(name)
  await clients.claim()
}

addEventListener('fetch', (event) => {
  const { url, mode } = event.request
  const [path] = url.replace(folder, '').split(/[?#]/)
  if (mode === 'navigate' && /^(index\.html)?$/.test(path)) event.respondWith(newest(event, folder))
  else if (path === 'settings.js') event.respondWith(newest(event, url))
  else if (path.startsWith('assets/')) event.respondWith(kept(event))
})

async function newest(event, key) {
  const cache = await caches.open(release)
  try {
    const answer = await fetch(event.request, { cache: 'no-cache' })
    // The page is kept with its files, when its release is.
    if (answer.ok && key !== folder) event.waitUntil(cache.put(key, answer.clone()))
    return answer
  } catch {
    return (await cache.match(key, { ignoreVary: true })) ?? Response.error()
  }
}

async function kept(event) {
  const cache = await caches.open(release)
  const known = await cache.match(event.request, { ignoreVary: true })
  if (known) return known
  const answer = await fetch(event.request)
  // Some servers answer with the page where a file is missing.
  const isFile = answer.ok && !answer.headers.get('content-type')?.includes('html')
  if (isFile) event.waitUntil(cache.put(event.request, answer.clone()))
  return answer
}
