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
  await Promise.all(names.map((name) => bring(new URL(name, from).href)))
  try {
    return await load().catch(load)
  } catch (cause) {
    throw new CodeGone("The code came, and doesn't start", { cause })
  }
}

function bring(file: string): Promise<void> {
  const coming = files.get(file) ?? fetchWhole(file)
  files.set(file, coming)
  coming.catch(() => files.delete(file))
  return coming
}

async function fetchWhole(file: string, tries = 3): Promise<void> {
  try {
    // A wrong answer may lie in the browser's cache by now.
    const cache = tries < 3 ? 'reload' : 'default'
    const answer = await fetch(file, { cache, signal: AbortSignal.timeout(10_000) })
    await answer.blob()
    if (answer.status >= 500) throw new Error(`${answer.status} for ${file}`)
    // Some servers answer with the page where a file is missing.
    if (!answer.ok || answer.headers.get('content-type')?.includes('html')) throw new CodeGone(file)
  } catch (error) {
    if (tries === 1) throw error
    await new Promise((next) => setTimeout(next, 400))
    await fetchWhole(file, tries - 1)
  }
}
