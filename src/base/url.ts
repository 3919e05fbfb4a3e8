/** What a text leads to, where it is an address. Browsers that we support don't have `URL.parse` yet. */
export function urlOf(text: string): URL | undefined {
  try {
    return new URL(text)
  } catch {
    return undefined
  }
}

/** The same, where it is that of a web page. */
export const webUrlOf = (text: string): URL | undefined => (/^https?:/i.test(text) ? urlOf(text) : undefined)
