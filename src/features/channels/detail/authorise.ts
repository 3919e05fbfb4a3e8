import { config } from '../../../base/config'
import { device } from '../../../device'
import { decodeScene } from '../../../platform/common'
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

/** Lays Taobao's authorisation over the app, until it is granted or the user closes it. */
export function authorise(clickUrl: string, onGranted: () => unknown): { close(): void } {
  /** The return that is being asked about, or has been answered; a page can finish loading more than once. */
  let handled = ''
  let granted = false

  async function onAddress(address: string) {
    const url = returnAddress(address)
    if (!url || url === handled) return
    handled = url
    const headers = { contentType: 'application/json;charset=utf-8' }
    const outcome = await device.http({ url, method: 'GET', headers, timeout: 60_000 })
    if (!outcome.ok) {
      handled = ''
      return endWithoutAnswer('tb/redirect')
    }
    const { code, msg } = readAnswer(outcome.value.text)
    if (code !== 1) return toast(msg)
    if (granted) return
    granted = true
    view.close()
    await onGranted()
  }

  const view = device.open.webView(clickUrl, onAddress)
  return view
}
