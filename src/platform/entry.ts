import { config } from '../base/config'
import { pageList } from '../base/pageList'
import { device } from '../device'
import type { Address } from '../engine/address'
import { homePath, reLaunch } from '../engine/stack'
import { ask } from '../ui/feedback'
import { session } from './session'

/** Completed at the end of the launch steps. Pages that check the sign-in wait for it. */
export let onLaunched: Promise<void>

/** Answers with how to say that the launch steps are done. */
export function beginLaunch(): () => void {
  let finish = () => {}
  onLaunched = new Promise((resolve) => (finish = resolve))
  return finish
}

/** WeChat asks for a mini program's. */
export const hasConsent = () => config.isMiniProgram || Boolean(device.storage.get('appAuthStatus'))

/** Opened by its address alone, such as a page inside another site's frame. */
export const isStandalone = (target?: Address): target is Address =>
  target !== undefined && 'standalone' in pageList[target.path]

/** Where the user wanted to go before they were asked for their consent. */
let wanted: Address | undefined

/** Opens the page that an address names, or the home tab, after consent where it is still missing. */
export function enter(target?: Address): void {
  const consentPage = 'pages/index/app_auth'
  wanted = target?.path === consentPage ? undefined : target
  if (hasConsent() || isStandalone(target)) reLaunch(wanted?.path ?? homePath, wanted?.query)
  else reLaunch(consentPage)
}

export function saveAuth(): void {
  device.storage.set('appAuthStatus', true)
  enter(wanted)
}

/** A link can bring a sign-in along, but doesn't silently replace the one that is here, not even an expired one. */
export async function mayTakeSignIn(): Promise<boolean> {
  if (!session.token && !device.storage.get('signedInAs')) return true
  device.app.closeSplash()
  return ask({ title: '提示', content: '该链接将重新登录，可能切换到其他账号，是否继续？' })
}
