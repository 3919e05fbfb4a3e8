/** Only a new start can bring it: a new release has taken it away, or the browser doesn't ask for it again. */
export class CodeGone extends Error {
  override name = 'CodeGone'
}

/** The start's own code is here. */
const files = new Map([[import.meta.url, Promise.resolve()]])

/**
 * What the build makes of every `import()` (`scripts/bundling.ts`). Many browsers never ask again for a module that once
 * didn't come, so its files are fetched until they are whole, and only then imported, out of the browser's cache.
 */
export async function importWhole<Module>(load: () => Promise<Module>, names: string[], from: string): Promise<Module> {
  const needed = names.map((name) => new URL(name, from).href)
  await Promise.all(needed.map(bring))
  return load().catch(async () => {
    // Some servers' answers can't be used twice. The import has then asked by itself, and may have broken off.
    await Promise.all(needed.map((file) => file === import.meta.url || fetchWhole(file, 'reload')))
    return load().catch((cause) => {
      throw new CodeGone("The code came, and doesn't start", { cause })
    })
  })
}

function bring(file: string): Promise<void> {
  const coming = files.get(file) ?? fetchWhole(file)
  files.set(file, coming)
  coming.catch(() => files.delete(file))
  return coming
}

let line = new AbortController()
let patience: ReturnType<typeof setTimeout>

/** On a slow line files wait for one another, so none is given up while any still comes. */
function keepWaiting() {
  clearTimeout(patience)
  patience = setTimeout(() => {
    line.abort()
    line = new AbortController()
  }, 20_000)
}

async function fetchWhole(file: string, cache?: RequestCache, tries = 3): Promise<void> {
  const { signal } = line
  try {
    keepWaiting()
    const answer = await fetch(file, { cache, signal })
    const text = await answer.text()
    keepWaiting()
    // Some servers answer with the app's page where a file is missing. Any other page is a gateway's, or a wifi's sign-in.
    const isPage = answer.headers.get('content-type')?.includes('html')
    if (answer.status >= 500 || (answer.ok && isPage && !text.includes('"splash"'))) throw new Error(file)
    if (!answer.ok || isPage) throw new CodeGone(file)
  } catch (error) {
    const left = tries - (signal.aborted ? 2 : 1)
    if (left < 1) throw error
    await new Promise((next) => setTimeout(next, 600))
    // A wrong answer may lie in the browser's cache by now.
    await fetchWhole(file, 'reload', left)
  }
}
