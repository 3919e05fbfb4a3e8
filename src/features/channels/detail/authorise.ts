import { config } from '../../../base/config'
import { device } from '../../../device'
import { decodeScene } from '../../../platform/invitation'
import { endWithoutAnswer, readAnswer } from '../../../platform/request'
import { toast } from '../../../ui/feedback'

/**
 * The address at which Taobao hands an authorisation back, if this is it. Its sign-in pages carry the same address as
 * a parameter, so only the beginning counts. As it came where possible: decoding can spoil its code.
 */
export function returnAddress(address: string): string | undefined {
  const start = `${config.BASE_URL}tb/redirect`
  return [address, decodeScene(address)].find(
    (one) => one.startsWith(start) && /^($|[?#/])/.test(one.slice(start.length)),
  )
}

/**
 * Lays Taobao's authorisation over the app, until it reaches its return address or the user closes it. `onClosed` may
 * follow a granted one, too: where the API has a host of its own, a browser tells nobody that the view has arrived there.
 */
export function authorise(
  clickUrl: string,
  onReturn: (url: string) => unknown,
  onClosed: () => unknown,
): { close(): void } {
  let returned = false
  const view = device.open.webView(clickUrl, (address) => {
    const url = returnAddress(address)
    // A page can finish loading more than once.
    if (!url || returned) return
    returned = true
    // What stands at that address is JSON, nothing to read.
    view.close()
    onReturn(url)
  })
  void view.closed.then(() => returned || onClosed())
  return view
}

/** Asks the return address how the authorisation went, and tells the user of a refusal. */
export async function isGranted(url: string): Promise<boolean> {
  const headers = { contentType: 'application/json;charset=utf-8' }
  const outcome = await device.http({ url, method: 'GET', headers, timeout: 60_000 })
  if (!outcome.ok) return endWithoutAnswer('tb/redirect')
  const { code, msg } = readAnswer(outcome.value.text)
  if (code !== 1) toast(msg)
  return code === 1
}
