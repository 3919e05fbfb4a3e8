import { device } from '../device'
import { engine, later, navigateBack, type Page } from '../engine/stack'
import { toast } from '../ui/feedback'
import { askingPage } from './answerCodes'
import { enter } from './entry'
import { forgetPages, forgetPerson } from './forget'
import { session } from './session'
import { socket } from './socket'
import { dropStores } from './stores'

declare module '../device/types' {
  interface Stored {
    /** What the last person signed in with. It outlasts a sign-in that expires. */
    signedInAs: string
  }
}

/** What the server answers to every accepted sign-in. */
export interface SignedIn {
  token: string
  socket_key: string
}

/**
 * Ends every road of signing in; a moment later `leave` brings the user back to what they came from. `account` is the
 * mobile number or open id that was used, and none where the person is the same. Somebody else than the last person, whose
 * sign-in merely expired, finds nothing of theirs.
 */
export function completeSignIn(
  { token, socket_key }: SignedIn,
  account?: string,
  leave = returnTo(askingPage()),
): void {
  const before = device.storage.get('signedInAs')
  const isAnother = account && before && account !== before
  if (isAnother) {
    forgetPerson()
    dropStores()
  }
  if (account) device.storage.set('signedInAs', account)
  session.token = token
  session.socketKey = socket_key
  socket.init()
  toast('登录成功', { icon: 'success' })
  later(1000, isAnother ? () => forgetPages('pages/my/index') : leave)
}

/**
 * At the start, before any page or store has shown anybody. A link doesn't say whose its sign-in is, so it counts as
 * another person than the last, and so does whoever signs in next.
 */
export function takeLinkedSignIn(token: string): void {
  if (session.token || device.storage.get('signedInAs')) forgetPerson()
  device.storage.set('signedInAs', 'link')
  session.token = token
  session.socketKey = ''
}

/**
 * Loads the page that asked for the sign-in anew, also when the user has gone back to it already. Without one, opens
 * the my tab. Stays where the user has gone on meanwhile.
 */
const returnTo = (asking: Page | undefined) => () => {
  if (askingPage() !== asking) return
  if (asking) navigateBack(engine.stack.length - 1 - engine.stack.indexOf(asking), { reload: true })
  else enter({ path: 'pages/my/index', query: {} })
}
