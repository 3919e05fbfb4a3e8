import type { Config } from '../base/config'

/**
 * Asks for the home page's content while the app's code is still on its way. The build writes this function into
 * index.html, so it can use nothing from outside itself. If the home page then asks otherwise, its request is just sent.
 */
export function headStart(settings?: Partial<Config>, link = location.search + location.hash): void {
  const manifest = document.querySelector<HTMLLinkElement>('link[rel=manifest]')?.href ?? location.origin
  const folder = new URL('.', manifest).pathname.replace(/^\/$/, '')
  const stored = (key: string) => JSON.parse(localStorage.getItem(`lumiq${folder}.${key}`) ?? '""') as string
  try {
    const opensHome = /^(#\/?(pages\/index\/index)?)?$/.test(link)
    if (!settings?.BASE_URL || !opensHome || !stored('appAuthStatus')) return
    const [token, version] = [stored('token'), '3.5.1']
    const platform = settings.phone?.platform ?? (/iPhone|iPad/.test(navigator.userAgent) ? 'ios' : 'android')
    const adcode = stored('areaCode') || '330100'
    const fields = {
      mnpType: 'mnp',
      token,
      version,
      pageType: 'home',
      adcode,
      client: platform === 'android' ? '4' : '3',
    }
    const url = `${settings.BASE_URL}home/getPages?${new URLSearchParams(fields)}`
    const headers = {
      'content-type': 'application/x-www-form-urlencoded',
      version,
      sign: 'sign',
      ...(token && { token }),
    }
    const answer = fetch(url, { headers, signal: AbortSignal.timeout(60_000) }).then(async (response) => ({
      status: response.status,
      text: await response.text(),
    }))
    globalThis.askedAhead = { url, answer: answer.catch(() => undefined) }
  } catch {
    // The browser's store is closed to us; the home page asks by itself.
  }
}
