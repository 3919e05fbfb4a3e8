import { config } from '../base/config'
import type { Query } from './address'
import type { StackPath } from './stack'

/*
 * Some of the app's own pages also stand in a frame on another of its pages. They can't move the app around them, so
 * they ask it to. `domain/web/WebFrame.vue` holds the frame and does what they ask.
 */

export type HostRequest =
  { to: 'back' } | { to: 'message'; data: unknown } | { to: 'replace'; path: StackPath; query: Query }

export interface Host {
  /** Closes the page that holds the frame. */
  back(): void
  /** Hands a plain record to the page that holds the frame. */
  message(data: unknown): void
  /** Opens a page in the place of the one that holds the frame. */
  replace(path: StackPath, query?: Query): void
}

/** Whether another page holds this one in a frame, and so decides what its user sees. The tests' runner does, and counts for none. */
export const isGuest = () => window.parent !== window && !('__vitest_worker__' in window)

/** A frame of this name holds one of the app's own pages. */
export const frameName = 'lumiq-page'

/** Whether this page stands in such a frame. Any site can name its own window so and then lead here. */
export const isFramed = () => window.parent !== window && window.name === frameName

/**
 * Only the app itself may hear a request: it can carry a password's cipher. Any site can frame a page and claim to be the
 * app, so its origins come from the settings; the browser delivers to the one that is really there.
 */
function send(request: HostRequest): void {
  for (const origin of new Set([location.origin, ...config.appOrigins]))
    window.parent.postMessage({ lumiq: request }, origin)
}

/** What an outside page may do in a frame. It can't put itself in the app's place. */
export const guestRights = 'allow-scripts allow-forms allow-modals allow-popups allow-downloads'
/** For one that has an origin of its own. On the app's, it could read the sign-in. */
export const ownOriginRights = `${guestRights} allow-same-origin allow-popups-to-escape-sandbox`

export const host: Host = {
  back: () => send({ to: 'back' }),
  message: (data) => send({ to: 'message', data }),
  replace: (path, query = {}) => send({ to: 'replace', path, query }),
}
