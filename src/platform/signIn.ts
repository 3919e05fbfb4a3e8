import { enter } from '../app/launch'
import { engine, later, navigateBack } from '../engine/stack'
import { toast } from '../ui/feedback'
import { session } from './session'
import { socket } from './socket'

/** What the server answers to every accepted sign-in. */
export interface SignedIn {
  token: string
  socket_key: string
}

/** Ends every road of signing in; a moment later `leave` brings the user back to what they came from. */
export function completeSignIn({ token, socket_key }: SignedIn, leave = leaveSignIn): void {
  session.token = token
  session.socketKey = socket_key
  socket.init()
  toast('登录成功', { icon: 'success' })
  later(1000, leave)
}

/**
 * Back past the pages of the sign-in, which lie in one folder, to the page that asked for it; that one loads anew.
 * Without one, to the my tab. Stays where the user has gone on meanwhile.
 */
function leaveSignIn(): void {
  const { stack } = engine
  const asking = stack.findLastIndex((page) => !page.path.startsWith('otherPages/pages/login/'))
  if (asking < 0) enter({ path: 'pages/my/index', query: {} })
  else if (asking < stack.length - 1) navigateBack(stack.length - 1 - asking, { reload: true })
}
