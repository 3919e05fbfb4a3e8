/*
 * Turns messages from a socket into push events and changes of the simulated phone. The socket's
 * opening reports the registration id, and its end is tied to the app's. One message may carry
 * several parts, handled in turn: arrived, opened, phone.
 */
import { config, type Config } from '../../base/config'
import { onAppEnd } from '../../engine/stack'
import type { PushEvents } from '../types'
import { socket } from './net'
import { attempt } from './outcome'

interface News {
  arrived?: Record<'title' | 'text' | 'pages' | 'scenes', string>
  opened?: Record<string, unknown>
  /** The phone itself was changed. */
  phone?: Config['phone']
}

/** The sandbox sends notifications, and lets its panel change the phone while the app runs. */
export function startPush(events: PushEvents, registrationId: string): void {
  if (!config.outsideAppsUrl) return
  // Only the leading "http" is replaced, so https becomes wss. "phone" is appended as it is, so
  // the configured address must end with a slash.
  const line = socket(`${config.outsideAppsUrl.replace(/^http/, 'ws')}phone`, {
    open: () => events.connected(registrationId),
    close: () => undefined,
    message(text) {
      const { arrived, opened, phone } = JSON.parse(text) as News
      if (arrived) {
        events.arrived()
        if (globalThis.Notification?.permission === 'granted') {
          // Some phones' browsers refuse it.
          void attempt(async () => {
            const notice = new Notification(arrived.title, { body: arrived.text })
            notice.addEventListener('click', () => events.opened(arrived))
          })
        }
      }
      if (opened) events.opened(opened)
      if (phone) {
        // Set before the event, so that a listener reading the config finds the new phone.
        config.phone = phone
        dispatchEvent(new Event(phone.offline ? 'offline' : 'online'))
      }
    },
  })
  onAppEnd(line.close)
}
