import type { Query } from './address'
import type { StackPath } from './stack'

/*
 * Some of the app's own pages also stand in a frame on another of its pages. They can't move the app around them, so
 * they ask it to. `ui/WebFrame.vue` holds the frame and does what they ask.
 */

export type HostRequest =
  { to: 'back' } | { to: 'message'; data: unknown } | { to: 'replace'; path: StackPath; query: Query }

/** A frame of this name holds one of the app's own pages. */
export const frameName = 'lumiq-page'

/** Whether this page stands in such a frame. */
export const isFramed = () => window.name === frameName

/** Only the app itself may hear a request: it can carry a password's cipher. */
const send = (request: HostRequest) => window.parent.postMessage({ lumiq: request }, location.origin)

export const host = {
  /** Closes the page that holds the frame. */
  back: () => send({ to: 'back' }),
  /** Hands a plain record to the page that holds the frame. */
  message: (data: unknown) => send({ to: 'message', data }),
  /** Opens a page in the place of the one that holds the frame. */
  replace: (path: StackPath, query: Query = {}) => send({ to: 'replace', path, query }),
}
