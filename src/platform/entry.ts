import { config } from '../base/config'
import { pageList } from '../base/pageList'
import { device } from '../device'
import type { Address } from '../engine/address'
import { homePath, reLaunch } from '../engine/stack'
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

/** Whether the phone knows anybody: a sign-in that has expired still counts. */
export const knowsSomebody = () =>
  Boolean(session.token || device.storage.get('signedInAs') || device.storage.get('memberNumber'))
