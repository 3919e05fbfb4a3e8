import { device } from '../device'
import { readAddress, type Address } from '../engine/address'
import { homePath, isTabPath, reLaunch } from '../engine/stack'
import { session } from '../platform/session'
import { useCommonStore } from '../store/common'
import { ask } from '../ui/feedback'
import { pageList } from './pageList'

let finish: () => void
/** Completed at the end of the launch steps. Pages that check the sign-in wait for it. */
export let launched: Promise<void>

export const hasConsent = () => Boolean(device.storage.get('appAuthStatus'))

/** Where the app goes after consent, when it was opened by an address. */
let wanted: Address | undefined

export async function launch(address: string): Promise<void> {
  launched = new Promise((resolve) => (finish = resolve))
  const target = readAddress(address)
  const standalone = target && 'standalone' in pageList[target.path]
  if (!standalone) {
    const { token, scene } = device.app.launchQuery()
    if (token) await takeToken(token)
    if (scene) useCommonStore().saveInviteCode(decode(scene))
    device.storage.set('systemInfo', device.system())
  }
  wanted = target
  if (standalone || hasConsent()) openWanted()
  else reLaunch('pages/index/app_auth')
  device.app.closeSplash()
  finish()
}

/** The page that the app was opened for, or the home tab. */
export function openWanted(): void {
  const target = wanted
  wanted = undefined
  if (target) reLaunch(target.path, isTabPath(target.path) ? {} : target.query)
  else reLaunch(homePath)
}

/** A link can bring a sign-in along, but doesn't silently replace the one that is here. */
async function takeToken(token: string): Promise<void> {
  if (token === session.token) return
  if (session.token) {
    const change = await ask({ title: '提示', content: '该链接将切换到另一个账号，是否继续？' })
    if (!change) return
  }
  device.storage.remove('socketkey')
  session.token = token
}

function decode(text: string): string {
  try {
    return decodeURIComponent(text)
  } catch {
    return ''
  }
}
