import { device } from '../device'
import { isGuest } from '../engine/host'
import { engine, later, navigateBack } from '../engine/stack'
import { ask, toast } from '../ui/feedback'
import { maskMobile } from '../ui/format'
import { askingPage } from './answerCodes'
import { enter, knowsSomebody } from './entry'
import { forgetPages, forgetPerson } from './forget'
import { isLastNumber, isLastPerson, memberOf, rememberPerson, unknown } from './lastPerson'
import { endWaitForSignIn, session } from './session'
import { socket } from './socket'
import { dropStores } from './stores'

/** What the server answers to every accepted sign-in. */
export interface SignedIn {
  token: string
  socket_key: string
}

/**
 * Ends every road of signing in; a moment later `leave` brings the user back to what they came from. `account` is the
 * mobile number or open id that was used, and none where a number was only bound: it can be that of another account.
 * Somebody else than the last person, whose sign-in merely expired, finds nothing of theirs.
 */
export async function completeSignIn(
  { token, socket_key }: SignedIn,
  account?: string,
  leave = returnToAsking(),
): Promise<void> {
  const member = await memberOf(token)
  const isAnother = !(await isLastPerson(account, member))
  const hasOnlyExpired = !isAnother && knowsSomebody()
  if (isAnother) {
    forgetPerson()
    dropStores()
  }
  rememberPerson(account ?? (isAnother ? member.mobile || unknown : undefined), member.sn)
  session.token = token
  session.socketKey = socket_key
  socket.init()
  toast('登录成功', { icon: 'success' })
  later(1000, () => {
    if (isAnother) forgetPages('pages/my/index')
    else leave(hasOnlyExpired)
    endWaitForSignIn()
  })
}

/** Names are their owner's words: a long one would write the question anew. */
const shortName = (nickname: string) => [...nickname.replace(/[^\p{L}\p{N}]/gu, '')].slice(0, 8).join('')

/**
 * Anybody can make a link that signs in, with an account of their own: who then tops up a card tops up theirs. So it says
 * whose account it is, and a page in a frame, where nobody sees what app they are in, takes none.
 */
export async function mayTakeSignIn(account: string, nickname: string): Promise<boolean> {
  if (isGuest()) return false
  device.app.closeSplash()
  const name = shortName(nickname)
  const whose = account + (name && `“${name}”`)
  const content = `该链接将${knowsSomebody() ? '切换到' : '登录'}${whose}，是否继续？`
  return ask({ title: '提示', content, harmful: true })
}

/** The sign-in that a link has brought along: at the start, before any page or store has shown anybody. */
export async function takeLinkedSignIn(token: string): Promise<void> {
  const { sn, mobile, nickname } = await memberOf(token, 10_000)
  if (!sn && !mobile) return toast('链接登录失败，请重新登录')
  if (!sn || !isLastNumber(sn)) {
    if (!(await mayTakeSignIn(`账号 ${maskMobile(mobile)}`, nickname))) return
    if (knowsSomebody()) forgetPerson()
    session.socketKey = ''
  }
  rememberPerson(mobile || sn, sn)
  session.token = token
}

/**
 * Goes back to the page that asked for the sign-in, also when the user has done so already. Without one, opens the my
 * tab. Stays where the user has gone on meanwhile. The page begins anew, unless it `stays` with what was typed and chosen
 * there: what was refused for want of the sign-in then comes by itself.
 */
export function returnToAsking(stays = false): (hasOnlyExpired: boolean) => void {
  const asking = askingPage()
  return (hasOnlyExpired) => {
    if (askingPage() !== asking) return
    if (!asking) return enter({ path: 'pages/my/index', query: {} })
    const pages = engine.stack.length - 1 - engine.stack.indexOf(asking)
    // Whoever is back already looks at it as it is without a sign-in.
    navigateBack(pages, { reload: !(stays || hasOnlyExpired) || pages === 0 })
  }
}
