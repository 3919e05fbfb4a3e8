/*
 * Lets the app start without a network. The page and its settings are asked for every time, and come from the phone only
 * when no good answer does in time; a file in assets/ never changes. `src/app/services.ts` registers this script for each
 * release.
 */

const folder = new URL('./', location.href).href
/** The address names the release, which has a cache of its own. Other apps may share the origin. */
const release = location.href
const isOlder = (name) => name !== release && name.startsWith(location.origin + location.pathname)

/** Some servers answer with the page where a file is missing. */
const isFile = (answer) => answer.ok && !answer.headers.get('content-type')?.includes('html')

const keep = async (key, answer) => (await caches.open(release)).put(key, answer)
/** Where the phone's storage fails, the network still serves. */
const find = async (key) => {
  const cache = await caches.open(release).catch(() => undefined)
  return cache?.match(key, { ignoreVary: true })
}

addEventListener('install', (event) => event.waitUntil(keepStart()))
addEventListener('activate', (event) => event.waitUntil(takeOver()))

/** All that a start needs, or nothing. */
async function keepStart() {
  const page = await fetch(folder, { cache: 'no-cache' })
  const text = await page.text()
  for (const file of ['settings.js', ...text.match(/assets\/[\w.-]+/g)]) {
    const answer = await fetch(file, { cache: 'no-cache' })
    if (!isFile(answer)) throw new Error(`${file} is missing`)
    await keep(file, answer)
  }
  // A copy, since no browser opens an answer that was redirected.
  await keep(folder, new Response(text, page))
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

/** Until when the start that is under way waits for answers to what also lies on the phone. */
let patience = 0
/** The server no longer has code that the release on the phone asks for, so that only a newer page can help. */
let isOutdated = false

async function newest(event, key) {
  const isPage = key === folder
  if (isPage) {
    patience = Date.now() + (isOutdated ? 20_000 : 3000)
    isOutdated = false
  }
  const asked = fetch(event.request, { cache: 'no-cache' }).catch(() => Response.error())
  // The page is kept with its files, when its release is.
  if (!isPage) event.waitUntil(asked.then((answer) => isFile(answer) && keep(key, answer.clone())))
  const known = await find(key)
  if (!known) return asked
  // A redirect may lead to a network's sign-in, and is for the browser to follow.
  const isGood = (answer) => (isPage ? answer.ok || answer.type === 'opaqueredirect' : isFile(answer))
  return Promise.race([
    asked.then((answer) => (isGood(answer) ? answer : known)),
    new Promise((serve) => setTimeout(serve, patience - Date.now(), known)),
  ])
}

async function kept(event) {
  const known = await find(event.request)
  if (known) return known
  const answer = await fetch(event.request)
  if (isFile(answer)) event.waitUntil(keep(event.request, answer.clone()))
  else isOutdated = answer.status < 500
  return answer
}
