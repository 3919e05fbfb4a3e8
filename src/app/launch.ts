import { watch } from 'vue'
import { device } from '../device'
import type { Address, Query } from '../engine/address'
import { isFramed } from '../engine/host'
import { engine, homePath, later } from '../engine/stack'
import { beginLaunch, enter, hasConsent, isStandalone } from '../platform/entry'
import { session } from '../platform/session'
import { decodeScene, useCommonStore } from '../platform/common'
import { ask } from '../ui/feedback'
import { config } from '../base/config'

export async function launch(target?: Address): Promise<void> {
  const finish = beginLaunch(startServices)
  closeSplashOnceDrawn()
  if (!isStandalone(target)) {
    const { token, scene } = device.app.launchQuery()
    if (token) await takeToken(token)
    if (scene) useCommonStore().saveInviteCode(decodeScene(scene))
    // Measuring the screen would hold up what is being drawn on it.
    later(0, () => device.storage.set('systemInfo', device.system()))
    if (hasConsent()) startServices()
  } else if (isFramed()) await takeHost(target.query)
  enter(target)
  finish()
}

/** The socket and push messages come after the first page: it shares the network with nobody. */
function startServices(): void {
  // Without a connection their code doesn't come, and is asked for again.
  later(1000, () => import('./services').then((module) => module.startServices(), startServices))
}

/**
 * The splash screen gives way to a page, not to an empty frame; unless the page's code doesn't come. The home page closes
 * it itself, when it has something to show.
 */
function closeSplashOnceDrawn(): void {
  const close = () => {
    stop()
    device.app.closeSplash()
  }
  const stop = watch(
    () => engine.top?.mounted && engine.top.path !== homePath,
    (drawn) => drawn && close(),
  )
  later(3000, close)
}

/** A page in a frame has no sign-in, version or phone of its own: the page that holds the frame names them. */
async function takeHost(query: Query): Promise<void> {
  const { token, version, client } = { ...query, ...(query.data as Query) } as Record<string, string | undefined>
  session.token = token ?? ''
  config.phone = { ...config.phone, platform: Number(client) === 3 ? 'ios' : 'android' }
  // The start has asked for the app's own version, which answers first.
  await device.app.version()
  config.version = version ?? config.version
}

/** A link can bring a sign-in along, but doesn't silently replace the one that is here. */
async function takeToken(token: string): Promise<void> {
  if (token === session.token) return
  if (session.token) {
    device.app.closeSplash()
    const change = await ask({ title: '提示', content: '该链接将切换到另一个账号，是否继续？' })
    if (!change) return
  }
  session.token = token
  session.socketKey = ''
}
