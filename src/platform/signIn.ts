import { engine, later, navigateBack, type Page } from '../engine/stack'
import { toast } from '../ui/feedback'
import { enter } from './entry'
import { session } from './session'
import { socket } from './socket'

/** What the server answers to every accepted sign-in. */
export interface SignedIn {
  token: string
  socket_key: string
}

/** Ends every road of signing in; a moment later `leave` brings the user back to what they came from. */
export function completeSignIn({ token, socket_key }: SignedIn, leave = returnTo(askingPage())): void {
  session.token = token
  session.socketKey = socket_key
  socket.init()
  toast('登录成功', { icon: 'success' })
  later(1000, leave)
}

/** The page that asked for the sign-in, whose own pages lie in one folder. */
const askingPage = () => engine.stack.findLast((page) => !page.path.startsWith('otherPages/pages/login/'))

/**
 * Loads the page that asked for the sign-in anew, also when the user has gone back to it already. Without one, opens
 * the my tab. Stays where the user has gone on meanwhile.
 */
const returnTo = (asking: Page | undefined) => () => {
  if (askingPage() !== asking) return
  if (asking) navigateBack(engine.stack.length - 1 - engine.stack.indexOf(asking), { reload: true })
  else enter({ path: 'pages/my/index', query: {} })
}
