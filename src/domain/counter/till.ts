import { onBeforeUnmount, ref, watch } from 'vue'
import { onShown, useTimers } from '../../engine/page'
import { useAppStore } from '../../platform/socketStatus'
import { socket, type SocketMessage } from '../../platform/socket'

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
 * It asks at once and every 2000 ms, until `stop` or the page's end. It hears messages also while it doesn't ask.
 */
// eslint-disable-next-line @typescript-eslint/no-explicit-any -- each handler names what its till tells
export function useTill(handlers: Partial<Record<TillRequest, (data: any) => unknown>>) {
  const app = useAppStore()
  const timers = useTimers()
  const asking = ref<TillRequest>()

  const hear = ({ code, data, other }: SocketMessage) => {
    const isRecord = typeof data === 'object' && data !== null && Object.keys(data).length > 0
    if (code === 200 && isRecord) handlers[other?.type as TillRequest]?.(data)
  }
  onBeforeUnmount(socket.listen(hear))
  onShown(() => socket.init())

  watch([asking, () => app.socketStatus], ([type, connected], _, onCleanup) => {
    if (!type || !connected) return
    const send = () => socket.send({ platform: 'user', request: { type } })
    send()
    onCleanup(timers.every(askEvery, send))
  })

  return {
    ask: (type: TillRequest) => void (asking.value = type),
    stop: () => void (asking.value = undefined),
  }
}
