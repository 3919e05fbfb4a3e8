import { device } from '../device'
import { onAppEnd } from '../engine/stack'
import { startPush } from '../platform/push'
import { socket } from '../platform/socket'

/** What runs beside the pages. */
export function startServices(): void {
  const connect = (possible: boolean) => {
    if (possible) socket.init()
  }
  connect(true)
  onAppEnd(device.app.onFront(connect))
  onAppEnd(device.network.onChange(connect))
  startPush()
}
