import { onBeforeUnmount } from 'vue'
import { onShown, useTimers } from '../engine/page'
import { socket, type SocketMessage } from './socket'

/** The codes that a till can scan; `_all` is the one code for everything in an order. */
export type TillRequest =
  'coupon_scan_code' | 'voucher_scan_code' | 'card_scan_code' | 'offcode_scan_code' | 'offcode_scan_code_all'

const askEvery = 2000

/**
 * For a page that shows a code at a merchant's counter: hears what the till did with it.
 *
 *   const till = useTill({ coupon_scan_code: (used: { coupon_code: string }) => … })
 *   till.ask('coupon_scan_code')
 *
 * It asks at once and every 2000 ms, until `stop` or the page's end, and hears messages also while it doesn't ask.
 */
// eslint-disable-next-line @typescript-eslint/no-explicit-any -- each handler names what its till tells
export function useTill(handlers: Partial<Record<TillRequest, (data: any) => unknown>>) {
  const timers = useTimers()
  let stop = () => {}

  const hear = (event: Event) => {
    const { code, data, other } = (event as CustomEvent<SocketMessage>).detail
    const isRecord = typeof data === 'object' && data !== null && Object.keys(data).length > 0
    if (code === 200 && isRecord) handlers[other?.type as TillRequest]?.(data)
  }
  socket.addEventListener('callbackFn', hear)
  onBeforeUnmount(() => socket.removeEventListener('callbackFn', hear))
  onShown(() => socket.init())

  return {
    ask(type: TillRequest): void {
      stop()
      const send = () => socket.send({ platform: 'user', request: { type } })
      send()
      stop = timers.every(askEvery, send)
    },
    stop: () => stop(),
  }
}
